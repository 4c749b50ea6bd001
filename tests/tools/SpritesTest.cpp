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
      "scenery Overworld\nfire-9x7x4 dot still\nlong-2x3x17 dot still\n\n"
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

TEST(FormsAndBlendsGiveThePixelsOfALetteredPiece) {
  const struct {
    const char *what, *layers, *letters;
  } cases[] = {
      {"corners", "form 0,0 red 1,1! 4,1! 4,3! 1,3! shade*3", "......\n.333..\n.333.."},
      {"a half", "form 3,0 red mirror 0,0! -2,0! -2,1! 0,1! shade*2", ".2222."},
      {"thin twins", "limb 3,0 red twin -3,0 -1,2 shade*4", "4....4\n.4..4.\n..44.."},
      {"a coat in the light of its place", "limb 0,0 red 0,0 5,0 shade*2 coat*dot every*4", "322232"},
      {"a shadow only on what is there", "box 0,0 3x1 red shade*4\nbox 0,0 2x1 red shade*1 cast*2,0", "113"},
      {"a glaze", "box 0,0 2x1 red shade*2\nbox 1,0 3x1 cream shade*5 glaze", "24"},
      {"a stain", "box 0,0 2x1 red shade*2\nbox 1,0 3x1 cream shade*4 stain", "2c"},
      {"a cut", "box 0,0 3x1 red shade*2\ndot 1,0 cut", "2.2"}};
  Painter painter;
  for (const auto& [what, layers, letters] : cases) {
    painter.paint(std::string("piece dot 1=red\n4\n\npiece wanted 1=red a=cream\n") + letters +
                  "\n\nmake F/wanted-6x3x1 6x3 noline\nwanted 0,0\n\nmake F/made-6x3x1 6x3 noline cropped\n" +
                  layers);
    expect(painter.good, true, what);
    std::string folder = "out/Animations/F/";
    expect(painter.read(folder + "made-6x3x1.png") == painter.read(folder + "wanted-6x3x1.png"), true, what);
  }
}

TEST(AThingHasOneOutlineOnItsShadow) {
  Painter painter;
  for (const char* layers : {"box 2,1 2x1 red shade*3\nbox 1,1 4x3 shadow under",
                             "box 1,1 4x3 shadow\nbox 2,1 2x1 red shade*3 line"}) {
    painter.paint(std::string("ramp shadow 11112244 11112244 11112244 11112244 11112244 11112244\n\n"
                              "make F/made-6x5x1 6x5\n") +
                  layers +
                  "\n\npiece wanted 1=red a=shadow\n.a##a.\na#33#a\naa##aa\naaaaaa\n.aaaa.\n\n"
                  "make F/wanted-6x5x1 6x5 noline\nwanted 0,0\n");
    expect(painter.good, true, layers);
    std::string folder = "out/Animations/F/";
    expect(painter.read(folder + "made-6x5x1.png") == painter.read(folder + "wanted-6x5x1.png"), true,
           layers);
  }
}

TEST(WhatIsCutOffOrStandsStillOrHidesAnotherMustBeMeant) {
  const struct {
    const char *text, *flaw;
  } cases[] = {{"sheet S 9x9\ncells 3x3 @1,1\ndot 0,0 : 0 0@2,0",
                "a.art:11: S loses 1 pixels at the edge of its cell 1"},
               {"sheet S 9x9\ncells 3x3 @1,1\ndot 0,0 cropped : 0 0@2,0", ""},
               {"sheet S 9x9\ncells 3x3 @1,1\ndot 0,0 : 0 0@1,0", ""},  // only its outline
               {"piece bar 1=red\n3\n3\n3\n3\n\nsheet S 9x9\ncells 3x6 @1,1\nbar 0,0 : 0 0@1,0",
                "a.art:17: bar ends without an outline at the edge of its cell 1"},
               {"make bar 3x6\nbox 2,1 1x4 red\n\nsheet S 9x9\nbar 0,0", "bar ends without an outline"},
               {"make bar 3x6\nbox 2,1 1x4 red\n\nsheet S 9x9\nbar 0,0 cropped", ""},
               {"sheet S 9x9\ndot 0,0 cropped : 0 0", "a.art:10: all pictures of S are alike"},
               {"sheet S 9x9\ndot 0,0 still : 0 0", ""},
               {"sheet S 9x9\ndot 0,0\ndot 2,0", "a.art:11: dot hides a part of what is at 2,0 in S"},
               {"sheet S 9x9\ndot 0,0\ndot 2,0 over", ""},
               {"sheet S 9x9\ndot 0,0\ndot 0,0", ""},  // a layer
               {"make F/a-3x3x1 3x3\ndot 3,0", "a.art:9: F/a-3x3x1 loses 1 pixels"},
               {"make F/a-3x3x1 3x3 cropped\ndot 3,0", ""},
               {"scenery F\na-3x3x2 dot", "a.art:10: all pictures of F/a-3x3x2 are alike"},
               {"scenery F\na-3x3x2 dot still", ""}};
  Painter painter;
  for (const auto& [text, flaw] : cases) {
    std::string said = painter.paint(std::string("piece dot 1=red\n3\n\n") + text);
    expect(painter.good, !*flaw, text);
    expect(said.find(flaw) != said.npos, true, said);
  }
}

TEST(EverySlipInASpriteIsTold) {
  Painter painter;
  std::string said = painter.paint(
      "piece dot 1=red\n33\n333\n33\n3a\n\n"
      "make x 9\ndot 1,1\n\n"
      "make y 9x9\nnobody 1,1\n\n"
      "make z 9x9\ndot here\n\n"
      "nonsense\n\n"
      "sheet S 9x9\ndot 0,0 loudly\n\n"
      "make f 9x9\nform 0,0 red 1,1 5,5 coat*fur\n\n"
      "make dot 9x9\nbox 0,0 9x9 red\n\n"
      "ramp red 000000 000000 000000 000000 000000 000000\n");
  expect(painter.good, false);
  for (const char* slip :
       {"a.art:6: dot, row 2 '333': 3 pixels, but most rows have 2\n",
        "a.art:6: dot, row 4 '3a': the letter a needs a material: a=...\n",
        "a.art:12: a make starts like 'make bush 28x20': a size\n", "a.art:16: nothing is called 'nobody'\n",
        "a.art:19: 'here' is no position like 16,20\n",
        "a.art:21: ", "a.art:24: 'loudly' says nothing about a drawing in a sheet\n",
        "a.art:27: form has too few points\n", "a.art:27: nothing is called 'fur'\n",
        "a.art:29: dot is drawn already", "a.art:32: red has its colours already\n"}) {
    expect(said.find(slip) != said.npos, true, slip);
  }
}
