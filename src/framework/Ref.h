#pragma once

// The base of things that are many and short: particles and shots. They go with the last Ref to them.
class Counted {
 public:
  Counted() = default;
  Counted(const Counted&) {}
  Counted& operator=(const Counted&) { return *this; }
  virtual ~Counted() = default;

 private:
  template <class T>
  friend struct Ref;
  int refs = 0;
};

// Keeps a thing alive. A constructor must not make one of the thing that it constructs.
template <class T>
struct Ref {
  Ref() = default;
  Ref(T* thing) : held(thing) { hold(); }
  Ref(const Ref& other) : held(other.held) { hold(); }
  Ref(Ref&& other) noexcept : held(other.held) { other.held = nullptr; }
  template <class Kind>
  Ref(const Ref<Kind>& other) : Ref(other.get()) {}
  ~Ref() {
    if (held && --held->refs == 0) delete held;
  }

  Ref& operator=(Ref other) noexcept {
    Counted* mine = held;
    held = other.held;
    other.held = mine;
    return *this;
  }

  T* get() const { return static_cast<T*>(held); }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return held; }
  friend bool operator==(const Ref& a, const Ref& b) { return a.held == b.held; }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }

 private:
  void hold() {
    if (held) ++held->refs;
  }
  Counted* held = nullptr;  // known even where T is only declared
};
