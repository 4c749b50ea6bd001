#include "ContentTool.h"
#include "Test.h"

TEST(WrongNamesInTheCodeAreTold) {
  const std::filesystem::path folder = programs() / "proofread-test";
  std::filesystem::create_directory(folder);
  std::ofstream(folder / "Scene.cpp") << R"code(
SCENE(CS_Walk);
void ring(int times, std::string_view cue);
void play(std::string_view animation);
bool setProperty(std::string_view key, std::string_view value) { return key == "hide"; }
void good() {  // "no.tmx"
  ring(2, level == "intro.tmx" ? "hop" : "land"), isPlaying("CS_Walk"), place("Overworld/tree-60x64x1");
  puppet("lily", {1, 0, 2})->play("idleDown", "run" + way), Level::set(*f(1, 2), "hide", "true");
}
void bad() {
  ring(2, level == "intr.tmx" ? "hop" : "lant"), isPlaying("CS_Wal"), place("Overworld/tre-60x64x1");
  puppet("lilly", {1, 0, 2})->play("idleDown", "runAway!"), Level::set(*f(1, 2), "hid", "true");
})code";
  const std::string command = (programs() / "tools/proofread").string() + " " + folder.string() + " " +
                              (programs() / "../../content").string() + " " +
                              (programs() / "../content/Sprites").string() + " 2>" +
                              (folder / "said").string();
  expect(std::system(command.c_str()) != 0, true, "it fails");
  std::string wanted;
  for (const char* slip :
       {"11: there is no level \"intr.tmx\"", "11: there is no cue \"lant\"",
        "11: there is no scene \"CS_Wal\"", "11: there is no sheet \"Overworld/tre-60x64x1\"",
        "12: there is no actor \"lilly\"", "12: there is no animation \"runAway!\"",
        "12: there is no property \"hid\""})
    wanted += (folder / "Scene.cpp:").string() + slip + "\n";
  expect(textOf(folder / "said"), wanted);
  std::filesystem::remove_all(folder);
}
