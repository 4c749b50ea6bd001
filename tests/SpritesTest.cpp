#include "ContentTool.h"
#include "Test.h"

namespace {

// The tool that draws the sheets, run on texts of our own.
class Painter : public ContentTool {
 public:
  Painter() : ContentTool("paint", "sprites", "out") {}

  // What it says.
  std::string paint(const std::string& text) {
    std::ofstream(texts + "/a.art") << ramps << text;
    return run();
  }
  std::string read(const std::string& name) const { return textOf(folder + "/" + name); }

  // From a picture's head.
  Point size(const std::string& name) const {
    std::string png = read("out/" + name + ".png");
    if (png.size() < 24) return {};
    auto number = [&](int at) { return (png[at + 2] & 255) << 8 | (png[at + 3] & 255); };
    return {number(16), number(20)};
  }

 private:
  // Five lines, so that the text of a test starts with the sixth.
  static constexpr const char* ramps =
      "ramp ink 000000 111111 222222 333333 444444 555555\n"
      "ramp red 000000 111111 222222 ff0000 444444 555555\n"
      "ramp cream 000000 111111 222222 333333 444444 555555\n"
      "ramp boots 000000 111111 222222 333333 444444 555555\n"
      "ramp steel 000000 111111 222222 333333 444444 555555\n";
};

}  // namespace

TEST(SheetsAreAsLargeAsTheirNamesSay) {
  Painter painter;
  painter.paint(
      "piece dot 1=red\n3\n\n"
      "scenery Overworld\nfire-9x7x4 dot\nlong-2x3x17 dot\n\n"
      "sheet Enemies/Dot 30x20\ncells 10x10 @5,5\ndot 0,0 : 0 0@1,0\nhurt 10\n");
  expect(painter.good, true);
  expect(painter.size("Animations/Overworld/fire-9x7x4"), Point(36, 7));
  expect(painter.size("Animations/Overworld/long-2x3x17"), Point(30, 6), "fifteen pictures to a row");
  expect(painter.size("Enemies/Dot"), Point(30, 20));
}

TEST(OnlyWhatChangedIsPaintedAgain) {
  Painter painter;
  std::string one = "piece dot 1=red\n3\n\nmake F/a-3x3x1 3x3\ndot 1,1\n",
              two = "\nmake F/b-3x3x1 3x3\ndot 1,1\n";
  expect(painter.paint(one + two), std::string("2 sheets, 2 of them new\n"));
  std::string before = painter.read("out/Animations/F/a-3x3x1.png");
  expect(painter.paint(one + two), std::string(), "nothing to do");
  expect(painter.paint(one + "\nmake F/b-3x3x1 3x3\ndot 0,0\n"), std::string("2 sheets, 1 of them new\n"));
  expect(painter.paint(one), std::string("1 sheets, 0 of them new\n"));
  expect(painter.size("Animations/F/b-3x3x1"), Point(0, 0), "a sheet nobody describes any more is gone");
  expect(painter.read("out/Animations/F/a-3x3x1.png") == before, true, "the same text, the same bytes");
}

TEST(EverySlipInASpriteIsTold) {
  Painter painter;
  std::string said = painter.paint(
      "piece dot 1=red\n33\n333\n33\n3a\n\n"
      "make x 9\ndot 1,1\n\n"
      "make y 9x9\nnobody 1,1\n\n"
      "make z 9x9\ndot here\n\n"
      "nonsense\n\n"
      "sheet S 9x9\ndot 0,0 loudly\n");
  expect(painter.good, false);
  for (const char* slip :
       {"a.art:6: dot, row 2 '333': 3 pixels, but most rows have 2\n",
        "a.art:6: dot, row 4 '3a': the letter a needs a material: a=...\n",
        "a.art:12: a make starts like 'make bush 28x20': a size\n", "a.art:16: nothing is called 'nobody'\n",
        "a.art:19: 'here' is no position like 16,20\n",
        "a.art:21: ", "a.art:24: 'loudly' says nothing about a drawing in a sheet\n"}) {
    expect(said.find(slip) != said.npos, true, slip);
  }
}
