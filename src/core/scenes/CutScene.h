#pragma once

#include <string_view>

#include "framework/Action.h"
#include "framework/Kind.h"
#include "framework/Lifetime.h"
#include "framework/List.h"
#include "framework/Tweener.h"
#include "framework/Values.h"
#include "state/Game1.h"

class LevelObject;
class Light;
class Puppet;
class SpriteBatch;

// The base of all scripted scenes. A scene reads from top to bottom: each step is a member function that
// starts the next one.
class CutScene : public OfLevel {
 public:
  CutScene();
  virtual ~CutScene() = default;

  virtual void Update(GameTime);
  virtual void Draw(SpriteBatch&);
  virtual void OverlayDraw(SpriteBatch&) {}

  void overrideCamera(Vector2 at, float rate = 0.06f);
  void snapCamera(Vector2 at);
  void focusCameraOnTarget(Vector2 at, float seconds, Action then = {});
  void returnCamToLily(float seconds, float delay, Action then = {});
  void removeControlFromPlayer(Puppet& lily, std::string_view animation = "idleDown");
  void giveControlToPlayer(Puppet& lily, int idleDirection, bool focusFirst = false, float seconds = 1,
                           bool updateMap = false);
  void createShockWave(Vector3 at, float delay = 0, int size = 10, int repeat = 0);
  void startWalking(int furtherSteps, float delay);
  // The curtain closes on that point, and opens in another level.
  void simulateDoorEnter(Point at, std::string_view level);
  static void advanceText();  // of the narration: its next page, or its end
  bool aLineBegins();         // in the box, since the last call

  std::string_view Name;  // of its class; none while it is being made
  bool focusCam = false;  // the scene holds the camera
  Tweener tweener;
  bool Running = true;
  List<Puppet*> puppets;
  Vector2 CameraPosition;
  int mapHeight;
  Vector2 mapCenter;

 protected:
  Puppet* puppet(std::string_view name, Vector3 at);  // one that the scene updates and draws
  void hidePlayer();                                  // and all that is shown of her belongings
  void strike(Puppet& victim);                        // a flash, and sparks fly
  static void flashWhite(float seconds = 0.05f, float strength = 1);
  // Letters rise from a sleeper, of this size at first, until he wakes.
  void sleeps(Vector3 at, float size = 0);
  void wakes();
  // The daylight goes, and until it returns the night belongs to what the scene lets shine. Answers the
  // violet of the sky.
  Light& duskFalls(Vector2 middle, float seconds = 0.8f);
  Light& shine(std::string_view sheet, Vector2 middle, float opacity, Color colour = Color::White,
               float scale = 4);
  void dayReturns();
  static Light* lightAt(float x);  // the light of the level that stands there, if any
  // One of the townsfolk, by looks and talk, who belongs to the level from now on.
  static LevelObject& placePerson(int looks, int talk, Vector3 at);
  enum Poses { Ahead, Away, ToTheRight, ToTheLeft = 4 };
  static void pose(LevelObject& person, Poses);
  static void posePlayer(int column, int row);  // as in that cell of her sheet, until PuppetMode ends
  static void turnPerson(LevelObject& person, Vector3 towards);
  static void placeChest(Vector3 at, int contents, bool isOpen);
  static void setWalls(bool up);             // that rise out of the floor
  static void parkCameraRegions(bool park);  // out of the way, as long as the scene holds the camera
  // Somebody runs down to the door of a room, whose far end is there, and is lost in its dark.
  void runsOut(Puppet&, float end, float seconds);
  static bool isSheIn(Rectangle area);
  static bool hasWon();      // her last enemy may still be falling
  static void keepPlayer();  // she has no control, and stays even if she was about to leave

  // Before the level brings it: a horse that she has left there waits elsewhere.
  static void keepHorseOff(Vector2 middle, Vector3 place, float reach = 600);
  // She has no control, and walks where the scene wants her, in the flesh. Her horse makes room.
  static void leadPlayer(Vector3 to, int endDirection);
  static void sendPlayer(Vector3 to, int endDirection);  // and has no hearts to look at
  void releasePlayer();                                  // control, hearts and the camera are hers again
  static void centreView();                              // the camera does not look ahead of her

  template <class Scene>
  void says(std::string_view line, void (Scene::*next)()) {
    saysThen(line, Action(static_cast<Scene*>(this), next));
  }
  void says(std::string_view line) { saysThen(line, {}); }
  template <class Scene>
  void narrates(int clock, std::string_view line, void (Scene::*next)()) {
    narratesThen(clock, line, Action(static_cast<Scene*>(this), next));
  }
  void narrates(int clock, std::string_view line) { narratesThen(clock, line, {}); }
  template <class Scene>
  void after(float seconds, void (Scene::*next)()) {
    tweener.after(seconds).then(static_cast<Scene*>(this), next);
  }
  // True if she is still on her way to where she was led. Then the step is tried again.
  template <class Scene>
  bool awaitsHer(void (Scene::*step)()) {
    if (isOnHerWay()) after(0.1f, step);
    return isOnHerWay();
  }

 private:
  static bool isOnHerWay();
  void waitForRelease();
  void releaseCamera();
  void handOver();
  void saysThen(std::string_view line, Action);
  void narratesThen(int clock, std::string_view line, Action);

  std::size_t linesInBox = 0;
  List<Puppet*> sleepMarks;
  List<Light*> nightLights;
  float releaseDelay = 0;
  Action afterRelease;
  struct {
    Puppet* lily;
    int direction;
    bool updateMap;
  } stands{};  // who gives her place back to the player
};

// Lets a level start the scene by its name.
#define SCENE(Class) KIND(CutScene, Class)

// What such a step answers, if it answers: whether it has begun.
template <class Scene, class Owner, class Result, class... Choice>
bool callStep(Scene& scene, Result (Owner::*step)(Choice...), [[maybe_unused]] int choice) {
  const auto run = [&] {
    if constexpr (sizeof...(Choice) == 0)
      return (scene.*step)();
    else
      return (scene.*step)(choice);
  };
  if constexpr (std::is_same_v<Result, bool>)
    return run();
  else
    return run(), true;
}

// Defines a step that core/scenes/Steps.h declares. It stands below the scene's anonymous namespace.
#define SCENE_STEP(Class, Step)                                      \
  constinit const SceneStep steps::Class::Step([](int choice) {      \
    auto* scene = dynamic_cast<::Class*>(Game1::CutSceneController); \
    return scene && callStep(*scene, &::Class::Step, choice);        \
  })
