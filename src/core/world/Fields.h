#pragma once

#include <initializer_list>
#include <string_view>
#include <variant>

#include "core/world/LevelFile.h"
#include "framework/Parse.h"

// Which members a level file may set by name.
struct Field {
  std::string_view key;
  std::variant<int*, float*, bool*> member;
};

// The value has the right form: the file was checked before.
inline bool setField(const Placement::Property& property, std::initializer_list<Field> fields) {
  for (const Field& field : fields)
    if (field.key == property.key)
      return std::visit([&](auto* member) { return parse(property.value, *member); }, field.member);
  return false;
}
