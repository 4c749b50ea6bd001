#pragma once

#include <type_traits>

#include "framework/Lifetime.h"

// A step to run later: Action(this, &CS_Festival::cheer), or Action(this, [this, stone] { ... }) with up to
// three pointers. It names its owner, and if that belongs to a level, the step does nothing once the level
// has been left. Costs no allocation and can be copied like a number.
class Action {
 public:
  Action() = default;

  template <class Owner, class Step>
  Action(Owner* owner, Step step) : owner(owner) {
    static_assert(sizeof step <= sizeof data, "a step can keep three pointers at most");
    static_assert(std::is_trivially_copyable_v<Step>, "a step keeps pointers and numbers only");
    if constexpr (std::is_base_of_v<OfLevel, Owner>) level = Lifetime::level();
    __builtin_clear_padding(&step);
    __builtin_memcpy(data, &step, sizeof step);
    run = [](const Action& action) {
      alignas(Step) unsigned char bytes[sizeof(Step)];
      __builtin_memcpy(bytes, action.data, sizeof bytes);
      Step& step = *reinterpret_cast<Step*>(bytes);
      if constexpr (std::is_member_function_pointer_v<Step>)
        (static_cast<Owner*>(const_cast<void*>(action.owner))->*step)();
      else
        step();
    };
  }

  explicit operator bool() const { return run; }

  void operator()() const {
    if (run && (level == Always || level == Lifetime::level())) run(*this);
  }

  // The same owner and the same step.
  friend bool operator==(const Action& a, const Action& b) {
    return a.run == b.run && a.owner == b.owner && __builtin_memcmp(a.data, b.data, sizeof a.data) == 0;
  }

 private:
  static constexpr int Always = -1;

  void (*run)(const Action&) = nullptr;
  const void* owner = nullptr;
  alignas(void*) unsigned char data[3 * sizeof(void*)]{};
  int level = Always;
};

// Runs a stored step once. It may store the next one in the same place.
inline void fire(Action& slot) {
  Action step = slot;
  step();
  if (slot == step) slot = {};
}
