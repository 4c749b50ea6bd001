#include "mapper/draft/View.h"

#include <cmath>
#include <map>

namespace {

constexpr Colour Shade{22, 30, 70, 84};

// Who stands for the things that have sheets of their own, and where from their place.
constexpr struct {
  std::string_view kind, drawing;
  int x = 0, y = 2;
} StandIns[] = {{"PickUpableGeneric", "pot"},
                {"CuttableGeneric", "bush"},
                {"TallGrass", "grass.tall"},
                {"Chest_Small", "chest"},
                {"Chest", "chest"},
                {"ChickenPUG", "hen.1"},
                {"NPC_2", "n.farmer.walk.d"},
                {"WishingWell", "Overworld/well-36x40x1", 32, 46},
                {"Wolf", "wolf.1"},
                {"Rat", "rat.1"},
                {"Ratt", "rat.1"},
                {"Snail", "thistle.1"}};
// These cannot be seen in the game either.
constexpr std::string_view Unseen[] = {
    "LevelProperties", "CollisionRect",   "Sign",           "Door",           "CantLeaveBox",
    "ShopItem",        "SpawnDialogRect", "SpawnRectangle", "CameraOverrider"};

class View {
 public:
  View(const Draft& draft, const Sheets& sheets, const Art& art, const Tables& tables)
      : draft(draft), map(draft.map), sheets(sheets), art(art), tables(tables) {}

  Image draw() {
    for (int layer = 0; layer < 5; layer++) addTiles(layer);
    addScenery();
    for (const Placed& thing : map.objects) addObject(thing);
    for (const Placed& thing : map.enemies) addObject(thing);
    std::stable_sort(items.begin(), items.end(),
                     [](const Item& a, const Item& b) { return a.depth < b.depth; });
    Image image(map.codes.width * CellSize, map.codes.height * CellSize, {0, 0, 0, 255});
    for (const Item& item : items) image.draw(item.image, item.x, item.y);
    light(image);
    return image;
  }

 private:
  struct Item {
    double depth;
    Image image;
    int x, y;
  };

  void addTiles(int layer) {
    const auto& tiles = map.layers[layer];
    for (int y = 0; y < tiles.height; y++) {
      for (int x = 0; x < tiles.width; x++) {
        if (!tiles.at(x, y)) continue;
        int row = int((tiles.at(x, y) & 0x1fffffff) - 1) / TilesInRow;
        double depth = layer + 1;
        if (layer == 3) depth = isUpright(row) ? y * 64 + 40 + (58 - row % SheetRows) * 64 : 3.1;
        if (layer == 4) depth = tiles.height * 64 + 300;
        items.push_back({depth, sheets.tile(tiles.at(x, y)), x * CellSize, y * CellSize});
      }
    }
  }

  // Frame by frame from the left, 15 in a row.
  Image frameOf(const std::string& name, int frame) {
    auto [known, isNew] = pictures.try_emplace(name);
    if (isNew) known->second = art.sheet("Animations/" + name);
    SheetSize size;
    readSheetSize(name, size);
    Image image(size.width, size.height);
    image.draw(known->second, -(frame % 15) * size.width, -(frame / 15) * size.height);
    return image;
  }

  void add(const std::string& name, double x, double y, double depth, int dim = 0, int frame = 0) {
    Image image = frameOf(name, frame);
    for (Colour& pixel : image.pixels)
      for (auto* channel : {&pixel.r, &pixel.g, &pixel.b})
        *channel = std::uint8_t(*channel * (255 - dim) / 255);
    items.push_back({depth, std::move(image), int(x), int(y)});
  }

  void addScenery() {
    struct Tree {
      std::string_view name, shadow;
      int x, y;
    };
    constexpr Tree trees[] = {
        {"Overworld/tree-60x64x1", "Overworld/treeShadow-56x30x1", 2, 45},
        {"jungles/tree-42x42x1", "jungles/treeShadow-42x32x1", 0, 18},
        {"canyonlands/canyonTree-58x64x1", "canyonlands/canyonTreeShadow-54x40x1", 2, 35},
        {"canyonlands/canyonTree2-58x64x1", "canyonlands/canyonTreeShadow-54x40x1", 2, 35}};
    for (const Placed& thing : map.scenery) {
      Preset preset = tables.preset(thing.name);
      if (thing.name == "Overworld/bigTree-75x90x1") {
        add("Overworld/bigTreeShadow-100x44x1", thing.x - 12, thing.y + 66, 1.8);
        add("Overworld/bigTreeBase-56x22x1", thing.x + 9, thing.y + 68, 4);
        add("Overworld/bigTreeTop-75x73x1", thing.x, thing.y, (thing.y + preset.pivotY) * 4 - 40);
        continue;
      }
      for (const Tree& tree : trees)
        if (thing.name == tree.name) add(std::string(tree.shadow), thing.x + tree.x, thing.y + tree.y, 1.8);
      auto value = [&](const char* key, double otherwise) {
        if (const std::string* found = find(thing.properties, key)) number(*found, otherwise);
        return otherwise;
      };
      std::string low = thing.name;
      for (char& letter : low) letter = char(std::tolower(letter));
      double depth = thing.y * 4 + value("centerY", preset.pivotY) * 4 + value("addzdepth", preset.depth);
      if (low.find("shadow") != low.npos || low.find("carpet") != low.npos) depth = 1.9;
      add(thing.name, thing.x, thing.y, depth, int(value("dim", 0)), int(value("startFrame", 0)));
    }
  }

  void addObject(const Placed& thing) {
    if (std::find(std::begin(Unseen), std::end(Unseen), thing.name) != std::end(Unseen)) return;
    std::string name;
    int x = int(thing.x), y = int(thing.y);
    for (const auto& each : StandIns)
      if (thing.name == each.kind) name = each.drawing, x += each.x, y += each.y;
    if (!art.has(name)) {
      items.push_back({y * 4., Image(8, 8, {255, 0, 255, 150}), x - 4, y - 4});
      return;
    }
    Drawing drawing = art.drawing(name);
    Image shadow(drawing.picture.width, std::max(4, drawing.picture.width / 4));
    for (int b = 0; b < shadow.height; b++)
      for (int a = 0; a < shadow.width; a++)
        if (std::hypot((a + .5) / shadow.width - .5, (b + .5) / shadow.height - .5) <= .45)
          shadow.at(a, b) = Shade;
    items.push_back({3.5, shadow, x - drawing.x + 1, y - shadow.height / 2});
    items.push_back({y * 4., art.palette.colour(drawing.picture, std::string(draft.text.region->palette)),
                     x - drawing.x, y - drawing.y});
  }

  // Lights add up to a map that brightens the picture; in a dark level they lift the veil over it.
  void light(Image& image) {
    std::vector<Placed> lights = map.lights;
    for (const Placed& thing : map.scenery)
      if (thing.name == "HouseDecor/torch-14x24x8" || thing.name == "canyonlands/torch-16x17x4")
        lights.push_back({"wasteTorch-158x158", thing.x - 71, thing.y - 71, {{"opacity", "100"}}});
    if (lights.empty()) return;
    std::vector<std::array<double, 3>> lit(image.pixels.size());
    for (const Placed& thing : lights) {
      SheetSize size;
      if (!readSheetSize(thing.name, size)) continue;
      auto value = [&](const char* key, double otherwise) {
        if (const std::string* found = find(thing.properties, key)) number(*found, otherwise);
        return otherwise;
      };
      Image sheet = art.sheet("Lights/" + thing.name);
      double scale = value("scale", 4) / 4, strength = value("opacity", 200) / 255 / 255 / 255;
      double middleX = thing.x + size.width / 2., middleY = thing.y + size.height / 2.;
      double tint[] = {value("colorR", 255), value("colorG", 255), value("colorB", 255)};
      for (int y = 0; y < image.height; y++) {
        for (int x = 0; x < image.width; x++) {
          int fromX = int(std::floor((x + .5 - middleX) / scale + size.width / 2.));
          int fromY = int(std::floor((y + .5 - middleY) / scale + size.height / 2.));
          if (fromX < 0 || fromX >= size.width) continue;
          Colour glow = sheet.colour(fromX, fromY);
          std::uint8_t channels[] = {glow.r, glow.g, glow.b};
          for (size_t i = 0; i < 3; i++)
            lit[size_t(y * image.width + x)][i] += channels[i] * glow.a / 255. * strength * tint[i];
        }
      }
    }
    double veil = draft.text.dark.value_or(0);
    for (size_t i = 0; i < image.pixels.size(); i++) {
      Colour& pixel = image.pixels[i];
      std::uint8_t* channels[] = {&pixel.r, &pixel.g, &pixel.b};
      for (size_t c = 0; c < 3; c++) {
        double each = std::min(lit[i][c], 1.);
        double factor = veil > 0 ? std::lerp(1 - veil, 1.12, std::min(2 * each, 1.)) : 1 + each;
        *channels[c] = std::uint8_t(std::min(255., *channels[c] * factor));
      }
    }
  }

  const Draft& draft;
  const TileMap& map;
  const Sheets& sheets;
  const Art& art;
  const Tables& tables;
  std::map<std::string, Image> pictures;
  std::vector<Item> items;
};

}  // namespace

Image viewOf(const Draft& draft, const Sheets& sheets, const Art& art, const Tables& tables) {
  return View(draft, sheets, art, tables).draw();
}

void tintParts(Image& view, const Footing& footing) {
  constexpr Colour Tints[] = {{255, 0, 0, 255},     {255, 255, 0, 255}, {255, 0, 255, 255},
                              {255, 255, 255, 255}, {0, 255, 255, 255}, {255, 128, 0, 255},
                              {0, 0, 0, 255}};
  for (int y = 0; y < view.height; y++)
    for (int x = y % 2; x < view.width; x += 2)
      if (footing.groundAt(x, y) == Footing::Dry)
        view.pixels[size_t(y * view.width + x)] = Tints[size_t(footing.partAt(x, y)) % std::size(Tints)];
}
