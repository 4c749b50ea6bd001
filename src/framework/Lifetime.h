#pragma once

#include <type_traits>
#include <utility>

// The empty base of all that is made for one level: objects, enemies, puppets, lights, scenery, scenes.
struct OfLevel {};

// Owns the things of a level. Leaving a list destroys nothing: a thing lives until the level after its own
// has ended, so a plain pointer between things of one level is always good.
struct Lifetime {
  // Made by this alone; works inside constructors, too.
  template <class T, class... Args>
  static T* make(Args&&... args) {
    static_assert(std::is_base_of_v<OfLevel, T>, "only what derives from OfLevel belongs to a level");
    T* thing = new T(std::forward<Args>(args)...);
    own(thing, [](void* old) { delete static_cast<T*>(old); });
    return thing;
  }

  // Takes over what a new game replaces (the player, the dialogue box), as its steps may still be running.
  template <class T>
  static void retire(T* thing) {
    if (thing) own(thing, [](void* old) { delete static_cast<T*>(old); });
  }

  // Called by each change of level and each return to the title, before the first thing of the new level is
  // made. Destroys what was made before the last change.
  static void turn();

  // Counts the changes.
  static int level() { return count; }

 private:
  static void own(void* thing, void (*destroy)(void*));
  static inline int count = 0;
};
