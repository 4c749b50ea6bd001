#pragma once

#include <string_view>
#include <type_traits>

#include "framework/Lifetime.h"

// Names that stand for functions. They are entered by static objects, in whatever order those come to life,
// and looked up once the game runs.
class Names {
 public:
  struct Entry {
    Entry(Names& names, std::string_view name, void (*function)()) : name(name), function(function) {
      next = names.first;
      names.first = this;
    }
    std::string_view name;
    void (*function)();
    Entry* next;
  };

  // Null if nobody has entered it, which is logged once.
  void (*find(std::string_view name) const)();
  bool has(std::string_view name) const;

 private:
  Entry* first = nullptr;
};

// The functions of one sort: Named<LevelObject*(Vector3)> makes placed things.
template <class Function>
struct Named : Names::Entry {
  Named(const char* name, Function* function) : Entry(all, name, reinterpret_cast<void (*)()>(function)) {}
  static Function* find(std::string_view name) { return reinterpret_cast<Function*>(all.find(name)); }
  static inline constinit Names all;
};

template <class Base, class Class, class... Args>
Base* makeOne(Args... args) {
  if constexpr (std::is_base_of_v<OfLevel, Class>)
    return Lifetime::make<Class>(args...);
  else
    return new Class(args...);
}

// A new thing by the name of its kind: makeKind<Enemy>("Snake", at). Null if there is no such kind.
template <class Base, class... Args>
Base* makeKind(std::string_view name, Args... args) {
  auto* make = Named<Base*(Args...)>::find(name);
  return make ? make(args...) : nullptr;
}

// Lets things of a class be made by its name, from the arguments of the given types.
#define KIND(Base, Class, ...) \
  static const Named<Base*(__VA_ARGS__)> kind##Class(#Class, &makeOne<Base, Class __VA_OPT__(, ) __VA_ARGS__>)
