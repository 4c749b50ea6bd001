#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/things/Breath.h"
#include "framework/Action.h"
#include "framework/Lifetime.h"
#include "framework/Tweener.h"
#include "framework/Values.h"

class Player;
class SpriteBatch;
struct Actor;
struct DrawCall;
struct Puppet_Animation;
struct Texture;

// An actor of a scene. Its name chooses the sheet and the named animations it can play.
class Puppet : public OfLevel {
 public:
  Puppet(std::string_view name, Vector3 at);

  // The next names play when the one before has ended; "hide" and "kill" end the show.
  void play(std::string_view animation, std::string_view next = "none", std::string_view third = "none");
  void Update(GameTime);
  void Draw(SpriteBatch&);
  void DrawLights(SpriteBatch&);

  Vector3 getPosition() const { return {myX, myY, myZ}; }
  void setPosition(Vector3);
  void bounce(float scaleTo = 4.2f, float time = 0.2f, int repeat = 1);
  void jump(int height = 32, float duration = 0.3f, bool playSound = true, bool showDust = false,
            bool resetY = false);
  void jump1(int height = 32, float duration = 0.3f);  // on top of whatever else it does
  void littleJump(int height = 32, float duration = 0.3f);
  void stopBounce();
  void pulseLightingAlpha(float seconds = 1, float alphaTo = 0.5f);

  void listens(int talk);  // one can run into him, and talk to him; 0: he is busy, and left in peace
  void standsFirm();       // nobody walks through this townsperson
  void turnToPlayer();

  bool takesRoom() const { return !Hide && Size != Vector2::Zero; }
  Rectangle GetRectangle() const;
  void onCollision(Axis, Player&);  // she runs into it

  std::string name;
  Texture* Sprite = nullptr;
  Point FrameSize;
  Vector2 Center;
  Vector2 Size;  // across and along the ground
  int DialogNum = 0;
  float Zdepth;
  Point TextureOffset;
  SpriteEffects Se = SpriteEffects::None;
  int Timer = 0, Frame = 0, intFrame = 0, Row = 0;
  float Scale = 4, rotation = 0;
  float tallness = 1;  // beside the scale
  float haste = 1;     // so much quicker are its steps
  bool Hide = false, Alive = true;
  bool isNPC = false;  // can be talked to
  Tweener tweener;
  std::string CurrentAnimation = "none", NextAnimation = "none", ThirdAnimation = "none";
  float myX = 0, myY = 0, myZ = 0;
  float Alpha = 1, lightingAlpha = 1, brightness = 1;
  Action completion;  // runs once at the end of the animation
  int showShadow = 0;
  float shadowOffsetY = 0, shadowAlpha = 0.3f;
  bool IsLight = false, hasLight = false;
  float ForceZdepth = 0;
  float inTheAir = 0;                    // so much nearer than its shadow, which stays on the ground
  bool isLily = false, isLily1 = false;  // with either, steps are heard
  bool collide = false;
  bool passesDoor = false;  // of a room: its dark hides them

 private:
  void endOfAnimation();
  void show(SpriteBatch&, const Texture*, const DrawCall&) const;
  void answerPlayer();

  struct Leap {
    int height;
    float duration;
    float squash;  // seconds; 0: none
    bool sounds, dusty;
    float ground = 0;
  };
  void leapUp(Leap);
  void fallDown();
  void land();

  Leap leap{};
  bool isLeaping = false;
  std::optional<Tweener> heights;  // of the last leap
  Breath breath{Zdepth, name};
  const Actor* actor;
  const Puppet_Animation* playing = nullptr;
};
