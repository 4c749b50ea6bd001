#include "mapper/map/Sheets.h"

#include <cstring>
#include <set>
#include <stdexcept>

#include "mapper/text/Region.h"

namespace {

// In pixels. OpenGL ES 3.0 promises only half of it, but the devices that have it take this much.
constexpr int GreatestHeight = 4096;
constexpr int LastPlace = (SheetRows + GreatestHeight / CellSize) * TilesInRow;
constexpr int FirstMovingRow = 40, MovingRows = 12, FootRow = 58;

// Places that the game writes into the ground itself while it runs.
constexpr int Pit = 5068;
const std::set<int> Kept{TideTile, SlopedTideTile, GutterTile, DryGutterTile, Pit};
// The first row holds the markers, and the right end of the second sheet large pictures of cracked walls.
bool isKept(int id) {
  for (const auto& [clean, slime] : CanalTiles)
    if (id == clean || (id >= slime && id < slime + 5)) return true;
  int row = (id - 1) / TilesInRow, column = (id - 1) % TilesInRow;
  return row == 0 || Kept.contains(id) || (column >= 58 && row >= 82 && row < 82 + 2 * int(regions().size()));
}

bool suits(int id, Role role) {
  const int row = (id - 1) / TilesInRow;
  if (isKept(id)) return false;
  if (row >= FirstMovingRow && row < FirstMovingRow + MovingRows) return role == Role::Moving;
  if (!isUpright(row)) return role == Role::Still || role == Role::Lying;
  if (row % SheetRows == FootRow) return role == Role::Foot;
  if (row % SheetRows == FootRow - 1) return role == Role::AboveFoot;
  return role == Role::Still;
}

// Rows are added below until the image is so high.
void grow(Image& image, int height) {
  image.height = std::max(image.height, height);
  image.pixels.resize(size_t(image.width * image.height));
}

// The sheet that holds a place, and the place's upper left pixel on it.
struct Spot {
  explicit Spot(int id)
      : sheet(id > SheetRows * TilesInRow),
        x((id - 1) % TilesInRow * CellSize),
        y(((id - 1) / TilesInRow - sheet * SheetRows) * CellSize) {}
  int sheet, x, y;
};

Tile changed(const Tile& tile, std::uint32_t how) {
  Tile result;
  constexpr int last = CellSize - 1;
  for (int y = 0; y < CellSize; y++) {
    for (int x = 0; x < CellSize; x++) {
      int fromX = x, fromY = y;
      if (how == (Across | Diagonal)) {  // a quarter turn to the right
        fromX = y;
        fromY = last - x;
      } else if (how == (Down | Diagonal)) {  // to the left
        fromX = last - y;
        fromY = x;
      } else {
        if (how & Across) fromX = last - x;
        if (how & Down) fromY = last - y;
      }
      result[size_t(y * CellSize + x)] = tile[size_t(fromY * CellSize + fromX)];
    }
  }
  return result;
}

// 64 bits tell tiles apart: with a hundred thousand of them, two would share a number once in a billion
// builds.
std::uint64_t hashOf(Role role, const std::vector<Tile>& pictures) {
  std::uint64_t hash = (std::uint64_t(role) + 1) * 0x9e3779b97f4a7c15u;
  for (const Tile& tile : pictures) {
    for (size_t i = 0; i < tile.size(); i += 2) {
      std::uint64_t both;
      std::memcpy(&both, &tile[i], sizeof both);
      hash = (hash ^ both) * 0xff51afd7ed558ccdu;
      hash ^= hash >> 32;
    }
  }
  return hash;
}

// The strips of a row that play slowly enough for water: 408 ms a picture.
constexpr struct { int column, length; } Strips[] = {{24, 4}, {28, 4}, {40, 4}, {32, 8}, {44, 16}};

}  // namespace

void addGlint(std::span<Colour> cell, const Art& art, const std::string& name, int top) {
  const Piece* piece = art.piece(name);
  if (!piece) return;
  const Picture glint = art.picture(*piece);
  for (int row = 0; row < glint.height; row++)
    for (int column = 0; column < CellSize; column++)
      if (Ink ink = glint.ink(column, row); ink != Empty) {
        Colour& pixel = cell[size_t((top + row) * CellSize + column)];
        pixel = laid({255, 255, 255, std::uint8_t(shadeOf(ink) == 5 ? 210 : 120)}, pixel);
      }
}

std::uint32_t TileSet::add(Role role, std::vector<Tile> pictures) {
  std::uint64_t hash = hashOf(role, pictures);
  auto [at, isNew] = known.emplace(hash, std::uint32_t(entries.size() + 1));
  if (isNew) entries.push_back({role, hash, std::move(pictures)});
  return at->second;
}

Sheets::Sheets(const Art& art) {
  for (Image& image : images) image = Image(TilesInRow * CellSize, SheetRows * CellSize);
  drawMarkers(art);
  drawForTheGame(art);
}

std::vector<std::uint32_t> Sheets::place(const TileSet& tiles) {
  std::vector<std::uint32_t> places{0};
  for (const TileSet::Entry& entry : tiles.entries) {
    auto found = known.find(entry.hash);
    if (found == known.end())
      found = known.emplace(entry.hash, entry.role == Role::Moving ? placeMoving(entry) : placeStill(entry))
                  .first;
    places.push_back(found->second);
  }
  return places;
}

int Sheets::freePlace(Role role) {
  int& id = latest[role];
  while (++id <= LastPlace)
    if (suits(id, role) && taken.insert(id).second) return id;
  throw std::runtime_error("the tile sheets are full: " + use());
}

std::uint32_t Sheets::placeStill(const TileSet::Entry& entry) {
  int id = freePlace(entry.role);
  draw(entry.pictures[0], id);
  for (std::uint32_t how : Turns)
    known.emplace(hashOf(entry.role, {changed(entry.pictures[0], how)}), std::uint32_t(id) | how);
  return std::uint32_t(id);
}

std::uint32_t Sheets::placeMoving(const TileSet::Entry& entry) {
  for (const auto& [pictures, id] : moving) {
    for (std::uint32_t how : Turns) {
      bool same = true;
      for (size_t i = 0; same && i < pictures.size(); i++)
        same = changed(pictures[i], how) == entry.pictures[i];
      if (same) return id | how;
    }
  }
  int id, length;
  do {
    if (strips == 5 * MovingRows) throw std::runtime_error("the rows of moving tiles are full");
    id = (FirstMovingRow + strips / 5) * TilesInRow + Strips[strips % 5].column + 1;
    length = Strips[strips++ % 5].length;
  } while (isKept(id));
  for (int i = 0; i < length; i++)
    draw(entry.pictures[size_t(length == 16 ? i % 4 : i * 4 / length)], id + i);
  moving.emplace_back(entry.pictures, id);
  return std::uint32_t(id);
}

Image Sheets::tile(std::uint32_t place) const {
  const Spot spot(int(place & 0x1fffffff));
  Tile tile;
  for (int y = 0; y < CellSize; y++)
    for (int x = 0; x < CellSize; x++)
      tile[size_t(y * CellSize + x)] = images[spot.sheet].colour(spot.x + x, spot.y + y);
  tile = changed(tile, place & (Across | Down | Diagonal));
  Image image(CellSize, CellSize);
  std::copy(tile.begin(), tile.end(), image.pixels.begin());
  return image;
}

void Sheets::draw(const Tile& tile, int id) {
  const Spot spot(id);
  Image& image = images[spot.sheet];
  grow(image, spot.y + CellSize);
  for (int y = 0; y < CellSize; y++)
    std::memcpy(&image.at(spot.x, spot.y + y), &tile[size_t(y * CellSize)], CellSize * sizeof(Colour));
}

// White tiles with the number of what the ground does there: for people who look at the sheet.
void Sheets::drawMarkers(const Art& art) {
  for (int code = 1; code <= 52; code++) {
    Picture marker(CellSize, CellSize);
    art.write(marker, std::to_string(code), code < 10 ? 6 : 3, 4, art.palette.ink("ink:0"));
    Image coloured = art.palette.colour(marker);
    Tile tile;
    for (size_t i = 0; i < tile.size(); i++)
      tile[i] = coloured.pixels[i].a ? coloured.pixels[i] : Colour{255, 255, 255, 255};
    draw(tile, code);
  }
}

// Pictures that code takes out of the sheets: a hole, water that rises, and walls that can be blown up, one
// for each region and twice as large as a tile.
void Sheets::drawForTheGame(const Art& art) {
  Picture flat(CellSize, CellSize);
  std::fill(flat.pixels.begin(), flat.pixels.end(), art.palette.ink("water:3"));
  const Image water = art.palette.colour(flat);
  const auto put = [&](const Image& image, int id) {
    images[Spot(id).sheet].draw(image, Spot(id).x, Spot(id).y);
  };
  const auto putThin = [&](Image image, int alpha, int id, const std::string& glint = "") {
    for (Colour& pixel : image.pixels) pixel.a = std::uint8_t(alpha);  // what it covers shows through
    addGlint(image.pixels, art, glint, 5);
    put(image, id);
  };
  const auto scum = [&](const std::string& name) {
    return art.palette.colour(art.picture(*art.piece("scum" + name)));
  };
  putThin(water, 190, CanalTile);
  putThin(scum(""), 215, SlimeTile);
  const std::string glints[] = {"", "glint.a.", "", "glint.b."};
  for (int look = 1; look < int(std::size(CanalTiles)); look++) {  // these lie in strips that play
    for (int i = 0; i < 4; i++) {
      const int step = (i + look) % 4;  // they don't all glitter at once
      putThin(water, 190, CanalTiles[look].clean + i, glints[look] + std::to_string(step));
      putThin(scum("." + std::to_string(look) + "." + std::to_string(i)), 215, CanalTiles[look].slime + i);
    }
  }
  for (auto [name, id] : {std::pair("pit", Pit),
                          {"shell.tide", TideTile},
                          {"shell.tide.sloped", SlopedTideTile},
                          {"shell.gutter.wet", GutterTile},
                          {"shell.gutter.dry", DryGutterTile}})
    put(art.palette.colour(art.drawing(name).picture), id);
  constexpr int left = 928, top = 352, size = 2 * CellSize;
  grow(images[1], top + size * int(regions().size()));
  int number = 0;
  for (const Region& region : regions()) {
    const std::string own = "wall.cracked." + std::string(region.name);
    const std::string plain = region.face == "blocks" ? "wall.cracked.blocks" : "wall.cracked";
    Picture wall = art.drawing(art.has(own) ? own : plain).picture;
    images[1].draw(art.palette.colour(wall, std::string(region.palette)), left, top + size * number++);
  }
}

Image Sheets::colours() const {
  Image dots(TilesInRow, SheetRows + images[1].height / CellSize);
  for (size_t i = 0; i < dots.pixels.size(); i++) {
    std::unordered_map<std::uint32_t, int> seen;
    int opaque = 0, most = 0;
    Colour commonest;
    for (Colour colour : tile(std::uint32_t(i + 1)).pixels) {
      if (colour.a < 255) continue;
      opaque++;
      const int times = ++seen[std::uint32_t(colour.r << 16 | colour.g << 8 | colour.b)];
      if (times > most) most = times, commonest = colour;
    }
    if (opaque > CellSize * CellSize / 2) dots.pixels[i] = commonest;
  }
  return dots;
}

std::string Sheets::use() const {
  auto share = [&](Role role) {
    int used = 0, all = 0;
    for (int id = 1; id <= LastPlace; id++) {
      if (!suits(id, role)) continue;
      all++;
      used += taken.contains(id);
    }
    return std::to_string(used) + " of " + std::to_string(all);
  };
  return "still " + share(Role::Still) + ", moving " + std::to_string(strips) + " of " +
         std::to_string(5 * MovingRows) + ", feet " + share(Role::Foot) + ", above feet " +
         share(Role::AboveFoot) + "; the second sheet is " + std::to_string(images[1].height) + " high";
}
