#include "mapper/Sheets.h"

#include <cstring>
#include <set>
#include <stdexcept>

#include "mapper/Region.h"

namespace {

// Places that the game writes into the ground itself while it runs.
constexpr int Pit = 5068;
const std::set<int> Kept{SlimeTile, TideTile, TideShoreTile, Pit};
// The right end of the second sheet holds large pictures of cracked walls.
bool isKept(int id) {
  int row = (id - 1) / TilesInRow, column = (id - 1) % TilesInRow;
  return Kept.contains(id) || (row >= 82 && column >= 58);
}

// Rows whose tiles neither move nor stand up, in any layer.
bool liesFlat(int row) {
  return !isUpright({row, row + 1}) && (row < MovingBlock.first || row >= MovingBlock.behind);
}

// Marks of a tile's number in a map.
constexpr std::uint32_t Across = 1u << 31, Down = 1u << 30, Diagonal = 1u << 29;
constexpr std::uint32_t Turns[] = {0, Across, Down, Across | Down, Across | Diagonal, Down | Diagonal};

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
std::uint64_t hashOf(Block block, const std::vector<Tile>& pictures) {
  // What lies flat serves all regions.
  std::uint64_t hash = std::uint64_t(liesFlat(block.first) ? 1 : block.first) * 0x9e3779b97f4a7c15u;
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

std::uint32_t TileSet::add(Block block, std::vector<Tile> pictures) {
  std::uint64_t hash = hashOf(block, pictures);
  auto [at, isNew] = known.emplace(hash, std::uint32_t(entries.size() + 1));
  if (isNew) entries.push_back({block, hash, std::move(pictures)});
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
      found = known.emplace(entry.hash, entry.block == MovingBlock ? placeMoving(entry) : placeStill(entry))
                  .first;
    places.push_back(found->second);
  }
  return places;
}

// A block that is full borrows what the others have left, from the end of the sheets backwards.
int Sheets::freePlace(Block block) {
  auto isFree = [&](int id) {
    return !isKept(id) && !taken.contains(id) && (isUpright(block) || liesFlat((id - 1) / TilesInRow));
  };
  int& id = next.emplace(block.first, block.first * TilesInRow + 1).first->second;
  while (id <= block.behind * TilesInRow && !isFree(id)) id++;
  if (id <= block.behind * TilesInRow) return id;
  if (block != FeetBlock && block != AboveFeetBlock)
    for (; spare > TilesInRow; spare--)
      if (liesFlat((spare - 1) / TilesInRow) && isFree(spare)) return spare;
  throw std::runtime_error("rows " + std::to_string(block.first) + " to " + std::to_string(block.behind - 1) +
                           " of the tile sheets are full, and no others can take their tiles");
}

std::uint32_t Sheets::placeStill(const TileSet::Entry& entry) {
  int id = freePlace(entry.block);
  taken.insert(id);
  draw(entry.pictures[0], id);
  for (std::uint32_t how : Turns)
    known.emplace(hashOf(entry.block, {changed(entry.pictures[0], how)}), std::uint32_t(id) | how);
  used[entry.block.first]++;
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
  int number = int(moving.size()), row = MovingBlock.first + number / 5;
  if (row >= MovingBlock.behind) throw std::runtime_error("the rows of moving tiles are full");
  auto [column, length] = Strips[number % 5];
  int id = row * TilesInRow + column + 1;
  for (int i = 0; i < length; i++)
    draw(entry.pictures[size_t(length == 16 ? i % 4 : i * 4 / length)], id + i);
  moving.emplace_back(entry.pictures, id);
  used[MovingBlock.first]++;
  return std::uint32_t(id);
}

Image Sheets::tile(std::uint32_t place) const {
  int id = int(place & 0x1fffffff) - 1, row = id / TilesInRow;
  Tile tile;
  for (int y = 0; y < CellSize; y++)
    for (int x = 0; x < CellSize; x++)
      tile[size_t(y * CellSize + x)] =
          images[row / SheetRows].colour(id % TilesInRow * CellSize + x, row % SheetRows * CellSize + y);
  tile = changed(tile, place & (Across | Down | Diagonal));
  Image image(CellSize, CellSize);
  std::copy(tile.begin(), tile.end(), image.pixels.begin());
  return image;
}

void Sheets::draw(const Tile& tile, int id) {
  int row = (id - 1) / TilesInRow, column = (id - 1) % TilesInRow;
  Image& image = images[row / SheetRows];
  for (int y = 0; y < CellSize; y++)
    std::memcpy(&image.at(column * CellSize, row % SheetRows * CellSize + y), &tile[size_t(y * CellSize)],
                CellSize * sizeof(Colour));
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
  Picture water(CellSize, CellSize);
  std::fill(water.pixels.begin(), water.pixels.end(), art.palette.ink("water:3"));
  Image tide = art.palette.colour(water);
  for (Colour& pixel : tide.pixels) pixel.a = 190;  // what it covers shows through
  Image slime = art.palette.colour(art.drawing("scum").picture.part(1, 1, CellSize, CellSize));
  for (Colour& pixel : slime.pixels) pixel.a = 215;
  images[0].draw(slime, (SlimeTile - 1) % TilesInRow * CellSize, (SlimeTile - 1) / TilesInRow * CellSize);
  const auto drawTide = [&](int id) {
    images[0].draw(tide, (id - 1) % TilesInRow * CellSize, (id - 1) / TilesInRow * CellSize);
  };
  drawTide(TideTile);
  constexpr Colour Foam[] = {{255, 255, 255, 230}, {255, 255, 255, 150}};
  for (int x = 0; x < 2 * CellSize; x++) tide.at(x % CellSize, x / CellSize) = Foam[x / CellSize];
  drawTide(TideShoreTile);
  constexpr int left = 928, top = 352, size = 2 * CellSize;
  images[1].draw(art.palette.colour(art.drawing("pit").picture), (Pit - 1) % TilesInRow * CellSize,
                 (Pit - 1) / TilesInRow % SheetRows * CellSize);
  int number = 0;
  for (const Region& region : regions()) {
    Picture wall = art.drawing(region.face == "blocks" ? "wall.cracked.blocks" : "wall.cracked").picture;
    images[1].draw(art.palette.colour(wall, std::string(region.palette)), left, top + size * number++);
  }
}

std::string Sheets::use() const {
  std::string text;
  std::set<int> told;  // some regions share their rows
  auto add = [&](std::string_view name, Block block) {
    if (!told.insert(block.first).second) return;
    if (block.first < MovingBlock.first && block.behind > SheetRows) {
      name = "lands";
      block.behind -= SheetRows - MovingBlock.first;
    }
    if (auto found = used.find(block.first); found != used.end())
      text += (text.empty() ? "" : ", ") + std::string(name) + " " + std::to_string(found->second) + " of " +
              std::to_string(block == MovingBlock ? 60 : (block.behind - block.first) * TilesInRow);
  };
  for (const Region& region : regions()) add(region.name, {region.firstRow, region.behindRow});
  add("moving", MovingBlock);
  add("feet", FeetBlock);
  add("above feet", AboveFeetBlock);
  return text;
}
