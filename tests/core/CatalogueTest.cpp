/*
 * Checks the names in the Catalogue against what they stand for: object types against the registry
 * of enemy factories, lights and animated tiles against the picture files on disk. The name is the
 * message, so a failure tells which entry is wrong.
 */
#include <filesystem>

#include "Test.h"
#include "core/things/Enemy.h"
#include "core/world/Catalogue.h"
#include "framework/Kind.h"
#include "platform/Files.h"

TEST(AllThatTheCatalogueOffersExists) {
  const auto expectSheet = [](const std::string& name) {
    expect(std::filesystem::exists(Files::contentFolder() + "/Sprites/" + name + ".png"), true, name);
  };
  for (std::string_view kind : Catalogue::objecttypes)
    expect(Named<Enemy*(Vector3)>::all.has(kind), true, kind);
  for (std::string_view light : Catalogue::lighttypes) expectSheet("Lights/" + std::string(light));
  for (int group = 0; group < int(Catalogue::groupnames.size()); ++group)
    for (const std::string& sheet : Catalogue::animatedtiles(group)) expectSheet("Animations/" + sheet);
}
