#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "art/Chart.h"
#include "art/Form.h"
#include "art/Formula.h"
#include "art/Palette.h"
#include "art/Picture.h"
#include "art/Shapes.h"
#include "art/Slips.h"

// What replaces a material (or a letter group of a piece: "1", "a", "f", "k", "p", "u") by another one.
// Later entries win. "all" turns everything into one material.
using Dyes = std::vector<std::pair<int, int>>;

// A map of letters, one a pixel.
struct Piece {
  Place place;
  int x = 0, y = 0;                          // the anchor: neck, hip, foot
  int groups[6] = {-1, -1, -1, -1, -1, -1};  // the material of each letter group
  std::vector<std::string> rows;
  int width() const { return int(rows[0].size()); }
  int height() const { return int(rows.size()); }
};

// What would be a flaw in a strip of pictures, unless its line says so.
struct Meant {
  bool cropped = false;  // it reaches beyond its cell, as what rises from the ground
  bool still = false;    // all of its pictures are alike
  bool over = false;     // it lies across cells of others in its sheet
  // Takes "cropped", "still" or "over".
  bool read(std::string_view word);
  void check(const std::vector<Picture>& strip, const std::string& name, const Place& place,
             Slips* flaws) const;
};

// Pictures of one drawing or of many, each at its place: what the game loads as one texture.
struct Sheet {
  struct Cell {
    int frame = 0, x = 0, y = 0;
    bool flip = false, none = false;
  };
  struct Row {
    Place place;
    std::string drawing;  // empty: a bright copy of what lies above
    int x = 0, y = 0;
    int width = 0, height = 0;   // of one cell; 0: as the drawing
    int footX = -1, footY = -1;  // where the drawing's anchor goes
    bool down = false, flip = false, hurt = false;
    bool fills = false;  // made to this size, so that it may end where its cell ends
    Meant meant;
    Dyes dyes;
    std::vector<Cell> cells;  // none: every picture of the drawing
  };
  Place place;
  int width = 0, height = 0;
  std::string region;
  int rim = -1;  // the light that edges everything in it, which else lies in the dark
  std::vector<Row> rows;
};

// All drawings of a folder of texts. content/sprites/README.md tells how they are written.
class Art {
 public:
  // Reads every *.art file in the folder and below it, in the order of their names.
  void load(const std::string& folder);
  void read(std::string_view text, const std::string& file);
  // Joins what was read. To be called once, before anything is drawn.
  void finish();
  Slips slips;
  Palette palette;

  bool has(const std::string& name) const {
    return stacks.contains(name) || pieces.contains(name) || charts.contains(name);
  }
  const Piece* piece(const std::string& name) const;
  // A piece as it is drawn, without an outline.
  Picture picture(const Piece& piece, const Dyes& dyes = {}) const;
  // All pictures of an `anim` or `make`, with their outlines.
  std::vector<Picture> frames(const std::string& name, const Dyes& dyes = {}) const;
  // One picture of an `anim`, a `make` or a single piece, with its outline.
  Drawing drawing(const std::string& name, int frame = 0, const Dyes& dyes = {}) const;
  std::vector<std::string> drawings() const;
  // The names of all sheets, as paths below the folder of built sprites.
  std::vector<std::string> sheets() const;
  // Tells what is cut off and what stands still without saying so.
  Image sheet(const std::string& name, Slips* flaws = nullptr) const;
  // A frame of any size from one drawn piece: its corners stay, its sides and middle are repeated.
  Picture framed(const Piece& piece, int width, int height, const Dyes& dyes = {}) const;
  // Writes small letters and returns where the next one would stand.
  int write(Picture& into, std::string_view text, int x, int y, Ink ink, Ink shadow = Empty) const;
  // "red=teal a=gold": false if a name is unknown.
  bool dye(std::string_view text, const Place& place, Dyes& into);

 private:
  struct Variant {
    bool none = false, flip = false;
    std::string name;  // empty: the layer's own piece
    int x = 0, y = 0;
    int seed = -1;  // of a body
  };
  struct Layer {
    Place place;
    std::string base;
    int x = 0, y = 0;
    std::vector<std::string> tracks;
    Dyes dyes;
    bool flip = false, upside = false, top = false;
    bool nothing = false;  // too small to be drawn
    bool fit = false;      // in the middle of the picture, on the ground, whatever its anchor
    bool centre = false;   // not on the ground but halfway up
    int line = -1;         // the shade of its own outline over what lies below
    int strip = 0;
    int width = 0, height = 0;  // repeated over this size
    int darker = 0;             // by so many shades
    int skip = 0, slope = 0, shear = 0, rise = 0;
    // Round the anchor: quarter turns to the right, the size, and degrees to the left
    int turn = 0, percent = 100, lean = 0;
    enum { Tiled, Framed, Heap, Pile } spread = Tiled;  // how a small piece fills the size
    Picture::Blend blend = Picture::Over;
    int castX = 0, castY = 0;  // where its shadow falls on what lies below
    int rim = -1;              // the material of a second light, on its right edge
    bool cut = false;          // takes its shape out of what lies below
    bool twin = false;         // and once more, flipped
    Shape shape;
    Form form;
    std::vector<Variant> variants;
  };
  struct Stack {
    Place place;
    int width = 0, height = 0, x = 0, y = 0, count = 1;
    bool flip = false, outline = true;
    bool turned = false;  // by the game, which would show gaps between the corners of a thin outline
    Meant meant;
    Dyes dyes;
    std::map<std::string, std::vector<std::pair<int, int>>> tracks;
    std::vector<Layer> layers;
  };
  struct Line {
    Place place;
    std::string text;
  };
  using Lines = std::vector<Line>;
  // Layers that many pictures of different size share.
  struct Recipe {
    Line head;
    Lines lines;
  };

  void readPiece(const Lines& lines);
  void readFrames(const Lines& lines);
  void readFont(const Lines& lines);
  void readChart(const Lines& lines);
  void readStack(const Lines& lines);
  bool readLayer(const Line& line, Stack& stack);
  bool expand(const Line& line, Lines& lines, Values& values, Dyes& dyes, std::set<std::string>& flags);
  bool useRecipe(const Line& line, Stack& stack, int depth);
  bool readLines(const Lines& lines, Stack& stack, const Values& values, int depth);
  void readScenery(const Lines& lines);
  static bool sizeInName(const std::string& name, int& width, int& height, int& count);
  void readSheet(const Lines& lines);
  bool readSheetLines(const Lines& lines, Sheet& sheet, const Values& values, int depth);
  bool readSheetRow(const Line& line, Sheet& sheet, Sheet::Row& cells);
  bool readFlag(const std::string& flag, const Place& place, Layer& layer);
  void readPerson(const Line& line);
  bool anchor(const std::string& word, const Place& place, int& x, int& y);
  void add(const std::string& name, Piece piece);
  void checkLayers();

  Picture frame(const Stack& stack, int number, const Dyes& dyes, bool outline, int depth = 0) const;
  Drawing bare(const std::string& name, int number, const Dyes& dyes, int depth) const;
  void drawLayer(Picture& into, const Layer& layer, const Variant& variant, int x, int y, const Dyes& dyes,
                 int number, int depth, int shadow) const;
  Picture strip(const Layer& layer, const std::string& name, int y, const Dyes& dyes) const;
  Picture repeated(const Layer& layer, const Piece& piece, const Dyes& dyes) const;
  Picture heaped(const Layer& layer, const Piece& piece, const Dyes& dyes) const;
  // The drawing of that name, or its variants 1, 2, 3 ...
  std::vector<Drawing> coats(const std::string& name, const Dyes& dyes, int depth) const;
  std::vector<std::string> middles(const std::string& name) const;

  std::map<std::string, Piece> pieces;
  std::map<std::string, Stack> stacks;
  std::map<std::string, Chart> charts;
  std::map<std::string, Recipe> recipes;
  std::map<std::string, Recipe> rigs;
  Lines people;
  std::map<std::string, std::string> folderRegions;
  std::vector<Lines> sheetLines;
  std::map<std::string, Sheet> drawnSheets;
  std::vector<Lines> waiting;  // makes and anims, read when all recipes are known
  std::map<char, std::vector<std::string>> glyphs;
};
