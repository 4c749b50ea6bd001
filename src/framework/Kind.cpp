/*
 * Looks names up by walking a linked list from the newest entry, so of two entries with one name
 * the later wins.
 */
#include "framework/Kind.h"

#include <set>
#include <string>

#include "framework/Log.h"

bool Names::has(std::string_view name) const {
  for (Entry* entry = first; entry; entry = entry->next)
    if (name == entry->name) return true;
  return false;
}

void (*Names::find(std::string_view name) const)() {
  for (Entry* entry = first; entry; entry = entry->next)
    if (name == entry->name) return entry->function;
  // Shared by all lists: a name missed in one is not logged again for another.
  static std::set<std::string, std::less<>> missed;
  if (missed.emplace(name).second) Logger::LogWarn("nothing is called " + std::string(name));
  return nullptr;
}
