/*
 * Checks that pictures and fonts still give something usable when files are missing or spoilt, and
 * that text is measured by the letter and not by the byte. The picture test writes its own content
 * folder and names it in the environment before the ContentManager is made.
 */
#include <cstdlib>
#include <filesystem>
#include <string>

#include "Logged.h"
#include "Test.h"
#include "framework/Content.h"
#include "framework/Font.h"
#include "framework/Graphics.h"
#include "platform/Files.h"
#include "platform/Gpu.h"
#include "platform/Window.h"

namespace contentTest {

TEST(MissingAndDamagedPicturesAreToldOnceAndShownByName) {
  std::string folder = std::filesystem::temp_directory_path() / "content-XXXXXX", error;
  mkdtemp(folder.data());
  setenv("KESTRELMOOR_CONTENT", folder.c_str(), 1);
  Picture good(40, 20);
  good.save(folder + "/good.png", error);
  std::string bytes = Files::read(folder + "/good.png").value_or("");
  // Half the bytes keep the start of the file, where a PNG has its size, so the width is still 40;
  // the garbage has none and gets 256.
  Files::replaceWhole(folder + "/cut.png", bytes.substr(0, bytes.size() / 2));
  Files::replaceWhole(folder + "/garbage.png", "no picture at all");

  // Has to come before the first Logged, or the complaint about fonts would be counted with a
  // picture's.
  SpriteFont("font04_12").MeasureString("the fonts are missing, too, and have been told now");
  ContentManager content;
  Window::open("test", Window::OffScreen);
  const struct {
    const char* path;
    int width;
    bool complains;
  } rows[] = {{"good", 40, false}, {"cut", 40, true}, {"garbage", 256, true}, {"missing", 256, true}};
  for (const auto& row : rows) {
    Logged logged;
    Texture* texture = content.Load<Texture>(row.path);
    texture->load();
    // The second request has to give the same object, and loading that again mustn't add a second
    // line to the log.
    expect(content.Load<Texture>(row.path) == texture, true, row.path);
    texture->load();
    expect(texture->Width, row.width, row.path);
    expect(texture->handle != 0, true, row.path);
    int lines = 0;
    for (char c : logged.text()) lines += c == '\n';
    expect(lines, row.complains ? 1 : 0, row.path);
  }
  Window::close();
  std::filesystem::remove_all(folder);
}

TEST(TextIsMeasuredAsItIsDrawn) {
  SpriteFont small("font04_12"), normal("fontPS_12"), large("fontPS_18"), other("anything");
  // Counts between lines only: three lines of height 16 make 30 + 30 + 16 = 76, and the longest,
  // of 3 letters, is 48 wide.
  for (SpriteFont* font : {&small, &normal, &large, &other}) font->LineSpacing = 30;
  const struct {
    const char* about;
    SpriteFont* font;
    const char* text;
    Vector2 size;
  } rows[] = {
      {"nothing", &normal, "", {0, 0}},
      {"16 pixels a letter", &normal, "Raze", {64, 16}},
      {"24 pixels a letter", &large, "Raze", {96, 24}},
      {"an unknown font", &other, "Raze", {64, 16}},
      {"letters of their own width", &small, "iA", {14, 16}},
      {"accents are one letter", &normal, "Élan ça", {112, 16}},
      {"Japanese", &normal, "牙A", {32, 16}},
      {"Japanese, large", &large, "牙A", {48, 24}},
      {"the longest line", &normal, "a\r\nabc\nab", {48, 76}},
      {"bytes that are no text", &normal, "\xFF\xC3", {32, 16}},
  };
  for (const auto& row : rows) {
    Vector2 size = row.font->MeasureString(row.text);
    expectNear(size.X, row.size.X, row.about);
    expectNear(size.Y, row.size.Y, row.about);
  }
  // Everything that the game says in its six languages can be written.
  for (SpriteFont* font : {&small, &normal, &large}) {
    // The box is what a letter without a picture of its own gets.
    font->layOut(
        "ÀÂÄÇÉÈÊËÎÏÔŒÙÛÜŸßÑ¿¡ÃÕàâäçéèêëîïôœùûüÿñãõªº«\u00A0»–「あア漢」…—",
        [&](const Glyph& glyph, Vector2, int) { expect(&glyph != &Typeface::box(), true, font->fontName); });
  }
}

}  // namespace contentTest
