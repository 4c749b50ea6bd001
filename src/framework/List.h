#pragma once

#include <algorithm>
#include <cstring>
#include <utility>
#include <vector>

// The things that play. It may change in any way while it is walked: what is added has its turn in the same
// walk, and whoever is still in the list is neither skipped nor met twice.
template <class T>
struct List {
  List() = default;
  List(const List& other) : things(other.things) {}
  List& operator=(const List& other) {
    clear();
    things = other.things;
    return *this;
  }

  void add(T thing) { things.push_back(thing); }
  int size() const { return int(things.size()); }
  bool empty() const { return things.empty(); }
  const T& operator[](int index) const { return things.at(index); }

  bool contains(const T& thing) const {
    for (const T& other : things)
      if (other == thing) return true;
    return false;
  }

  // Lets each thing play, stays(thing): where the answer is false, it leaves at once.
  template <class Stays>
  void walk(Stays stays) {
    for (Place place(*this); place.inside(); ++place)
      if (T thing = *place; !stays(thing) && !place.left) erase(place.index);
  }

  // For whatever leaves without dying.
  template <class Test>
  void removeIf(Test test) {
    for (Place place(*this); place.inside(); ++place)
      if (T thing = *place; test(thing) && !place.left) erase(place.index);
  }
  void remove(const T& thing) {
    removeIf([&](const T& other) { return other == thing; });
  }
  void clear() {
    while (!empty()) erase(size() - 1);
  }

  // Where a walk stands: moves along when something before it leaves.
  struct Place {
    explicit Place(const List& list) : list(list), outer(list.walks) { list.walks = this; }
    Place(const Place&) = delete;
    ~Place() { list.walks = outer; }

    bool inside() const { return index < list.size(); }
    T operator*() const { return list.things[index]; }
    void operator++() {
      ++index;
      left = false;
    }
    struct End {};
    bool operator!=(End) const { return inside(); }

    const List& list;
    Place* outer;
    int index = 0;
    bool left = false;  // the thing itself has left meanwhile
  };
  Place begin() const { return Place(*this); }
  typename Place::End end() const { return {}; }

 private:
  void erase(int index) {
    for (Place* place = walks; place; place = place->outer) {
      if (place->index < index) continue;
      if (place->index == index) place->left = true;
      --place->index;
    }
    moveToEnd(index);
    // It goes when the list is in order again, as its end may change the list.
    [[maybe_unused]] T last = std::move(things.back());
    things.pop_back();
  }

  // A Ref is only a pointer, so the rest moves up as bytes: a shower of sparks ends quickly.
  void moveToEnd(int index) {
    if constexpr (sizeof(T) == sizeof(void*)) {
      void *at = &things[index], *end = &things.back();
      void* thing;
      std::memcpy(&thing, at, sizeof thing);
      std::memmove(at, &things[index] + 1, size_t(size() - 1 - index) * sizeof thing);
      std::memcpy(end, &thing, sizeof thing);
    } else {
      std::rotate(things.begin() + index, things.begin() + index + 1, things.end());
    }
  }

  std::vector<T> things;
  mutable Place* walks = nullptr;
};
