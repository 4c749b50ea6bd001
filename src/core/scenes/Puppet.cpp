/*
 * Plays one actor of a scene: finds its pictures by name, runs its animations and leaps, lets the
 * player talk to it, and draws it with its shadow. play() chooses an animation and resets the
 * look, Update() advances it, and endOfAnimation() starts what was queued behind it. Leaps have a
 * tweener of their own, heights, so that ending a bounce or a pulse does not leave the puppet
 * hanging in the air. A name that no actor bears gives a puppet that stays hidden, and Draw()
 * relies on this when it reads actor.
 */
#include "core/scenes/Puppet.h"

#include <algorithm>

#include "core/player/Doorway.h"
#include "core/player/Player.h"
#include "core/scenes/Actors.h"
#include "core/text/DialogLibrary.h"
#include "core/text/Dialoguer.h"
#include "framework/Input.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

Puppet::Puppet(std::string_view name, Vector3 at)
    : name(name), Zdepth(Game1::RandomFloat(1, 99, 100)), actor(findActor(name)) {
  setPosition(at);
  const bool isTownsperson = name.find("npc") != name.npos;
  if (!actor) {
    Hide = true;
    return;
  }
  FrameSize = actor->FrameSize;
  Center = actor->Center;
  Size = actor->Size;
  showShadow = (actor->traits & Actor::Shadow) != 0;
  isLily = actor->traits & Actor::Lily;
  collide = actor->traits & Actor::Solid;
  IsLight = actor->traits & Actor::Light;
  hasLight = actor->traits & Actor::Glows;
  if (name == "Z") Zdepth = 999;  // over all that stands in the world
  if (name == "lanternGuy") DialogNum = 50;
  if (isTownsperson)
    Sprite = Game1::npcsheet;
  else if (actor->sheet.empty())
    Sprite = Game1::playersprite;
  else
    Sprite = Game1::content->Load<Texture>("Sprites/CutScenes/" + std::string(actor->sheet));
  if (isTownsperson) play("idleDown");
}

void Puppet::setPosition(Vector3 at) {
  myX = at.X;
  myY = at.Y;
  myZ = at.Z;
}

void Puppet::play(std::string_view animation, std::string_view next, std::string_view third) {
  CurrentAnimation = animation;
  // Both return before anything else is touched, so Scale, Se and the queue keep their old values.
  // handOver() reads Se after hiding its puppet.
  if (animation == "hide" || animation == "kill") {
    Hide = true;
    if (animation == "kill") Alive = false;
    return;
  }
  // If no animation has this name, playing stays as it was and the former one starts again from
  // its first frame.
  if (actor)
    for (const Puppet_Animation& known : actor->animations)
      if (known.Name == animation) {
        playing = &known;
        break;
      }
  intFrame = 0;
  // An animation needs at least one entry in FrameOrder.
  Frame = playing ? playing->FrameOrder[0] : 0;
  Row = playing ? playing->Row : 0;
  Hide = !actor;
  // Undoes any other size; whoever wants one sets it after play().
  Scale = 4;
  NextAnimation = next;
  ThirdAnimation = third;
  // Whoever looks to the left is drawn mirrored.
  const bool left = animation.find("Left") != animation.npos;
  Se = left ? SpriteEffects::FlipHorizontally : SpriteEffects::None;
}

void Puppet::Update(GameTime time) {
  Timer += time.ms;
  tweener.Update(time.seconds);
  // Empty until the first leap.
  if (heights) heights->Update(time.seconds);
  breath.Update(time.ms, getPosition());
  // With 12 frames a second the limit is 1000 / 12 = 83 ms, in whole numbers. Timer starts again
  // at 0 without carrying the rest over, so updates of 16 ms show a frame for 96 ms. A haste of 2
  // halves the limit, and an Fps of 0 holds the first frame.
  if (playing && playing->Fps != 0 && float(Timer) * haste > float(1000 / playing->Fps)) {
    Timer = 0;
    // The footstep below goes by the frame that was on show until now, as Frame changes after it.
    ++intFrame;
    // Both feet of a run.
    if ((isLily || isLily1) && !Hide && Row < 3 && playing->FrameOrder.size() > 5 &&
        (Frame == 7 || Frame == 11))
      Game1::playSoundCue("footstep");
    if (intFrame < int(playing->FrameOrder.size()))
      Frame = playing->FrameOrder[intFrame];
    else
      endOfAnimation();
  }
  if (isNPC) answerPlayer();
}

void Puppet::endOfAnimation() {
  // Fires before the queue is read, so if it calls play(), the lines below act on the new
  // animation and its queue.
  fire(completion);
  if (NextAnimation == "hide" || NextAnimation == "kill") {
    Hide = true;
    if (NextAnimation == "kill") Alive = false;
  } else if (NextAnimation != "none") {
    // Copies are needed: play() takes views and writes NextAnimation while it still reads the name
    // it was given. The queue moves up by one, and the third becomes the next.
    const std::string next = NextAnimation, third = ThirdAnimation;
    play(next, third);
  } else if (playing->Repeat) {
    intFrame = 0;
    Frame = playing->FrameOrder[0];
  }
}

void Puppet::answerPlayer() {
  Player& player = *Game1::player;
  const Rectangle box = GetRectangle();
  const auto isNear = [&](int by) {
    return player.GetRectangle().Intersects(
        {box.X - by, box.Y - by, box.Width + 2 * by, box.Height + 2 * by});
  };
  // Without a talk he merely nods.
  if (DialogNum == 0) {
    constexpr int TwoUpdates = 34;
    if (!isNear(32) || !player.looksTowards({myX, 0, myZ})) return;
    // Raised to 34 at least, and a longer wait is not cut short.
    player.SwordSwingWait = std::max(player.SwordSwingWait, TwoUpdates);
    if (Input::A_Button_Pressed()) bounce();  // a nod
    return;
  }
  // Within a scene he keeps his pose, and she must face him and have her controls. Outside one he
  // turns to her within 64 and can be spoken to within 32.
  const bool inScene = Game1::CutSceneController;
  if (inScene) {
    if (!isNear(32) || !player.IsFacing({myX, 0, myZ}, 0.2f) || player.RemovePlayerControls) return;
  } else {
    if (!isNear(64)) {
      // Asked first, so that the pose is not started anew in every update while she is away.
      if (CurrentAnimation != "idleDown") play("idleDown");
      return;
    }
    turnToPlayer();
    if (!isNear(32)) return;
  }
  if (!player.canUse(true)) return;
  player.ShowDialogButtonNum = 2;
  const bool someoneSpeaks = Dialoguer::somebodySpeaks() || player.noDialogBuffer > 0;
  if (someoneSpeaks || !Input::A_Button_Pressed()) return;
  player.standBeside({myX, 0, myZ});
  // In a scene the talk itself reports completion, before its line is run.
  if (inScene) fire(completion);
  DialogLibrary::NPC_RunLine(-1, DialogNum, {toInt(myX), toInt(myZ)});
}

void Puppet::turnToPlayer() {
  const Vector3 player = Game1::player->Position;
  const float angle = Game1::VectorToAngle({player.X - myX, player.Z - myZ});  // 0 is up, clockwise
  // The 360 keeps negative angles above zero, and the 45 centres each quarter on its direction. 30
  // degrees gives 435 / 90 = 4, and 4 % 4 = 0 is up; -90 gives 315 / 90 = 3, left.
  const int quarter = toInt(MathHelper::ToDegrees(angle) + 360 + 45) / 90 % 4;
  constexpr std::string_view Poses[] = {"idleUp", "idleRight", "idleDown", "idleLeft"};
  play(Poses[quarter]);
}

void Puppet::show(SpriteBatch& batch, const Texture* sheet, const DrawCall& call) const {
  if (passesDoor)
    Doorway({myX, myZ}).draw(batch, sheet, call);
  else
    batch.Draw(sheet, call);
}

void Puppet::Draw(SpriteBatch& batch) {
  if (Hide) return;
  // A ForceZdepth of 0 means that none is set, and the place on the ground decides.
  const float depth = IsLight ? 0 : ForceZdepth != 0 ? ForceZdepth : myZ + Zdepth;
  const bool grows = actor->traits & Actor::Grows;
  // For such an actor Scale selects the column and the drawing stays at 4: a Scale of 6 shows
  // column 6.
  const int picture = grows ? toInt(Scale) : Frame;
  const int lit = toInt(255 * brightness);
  const DrawCall body{.at = standing(getPosition()),
                      .cell = {TextureOffset.X + picture * FrameSize.X, TextureOffset.Y + Row * FrameSize.Y,
                               FrameSize.X, FrameSize.Y},
                      .colour = Color{lit, lit, lit} * Alpha,
                      .rotation = rotation,
                      .origin = Center,
                      .scale = grows ? 4 : Scale,
                      .effects = Se,
                      .depth = depth + inTheAir,
                      .stretch = {1, tallness}};
  if (actor->traits & Actor::Towers) {
    DrawCall whole = body;
    // The large cells begin at X 256, so picture 2 is found at 384. The origin moves along, to
    // keep the whole figure on the same spot as the body.
    whole.cell = {256 + picture * 64, Row * 64, 64, 64};
    whole.origin = Center + Vector2{16, 26};
    whole.depth -= 0.1f;
    show(batch, Sprite, whole);
  }
  // Townspeople walk in the pictures in which they stand.
  const bool walks = Sprite == Game1::npcsheet && !CurrentAnimation.starts_with("idle");
  if (walks)
    show(batch, Sprite, body);
  else
    for (const DrawCall& part : breath.parts(body)) show(batch, Sprite, part);
  // showShadow counts from 1 to 5 and picks the entry below it in Shadows; 0 means no shadow.
  if (IsLight || showShadow < 1 || showShadow > 5) return;
  struct Shadow {
    Rectangle cell;
    Vector2 origin;
    float under;
  };
  static constexpr Shadow Shadows[] = {{{672, 360, 18, 8}, {9, 3}, 32},
                                       {{672, 368, 40, 15}, {20, 7}, 1},
                                       {{690, 360, 18, 8}, {9, 3}, 1},
                                       {{736, 288, 32, 16}, {16, 8}, 1},
                                       {{768, 288, 16, 16}, {8, 8}, 1}};
  const Shadow& shadow = Shadows[showShadow - 1];
  const Color colour = showShadow > 2 ? Color::White : Color::Black;
  // Shadow 1 fades with the body's Alpha, while the others keep shadowAlpha.
  show(batch, Game1::masterTileset,
       {.at = lying(getPosition()) + Vector2{0, shadowOffsetY},
        .cell = shadow.cell,
        .colour = colour * (shadowAlpha * (showShadow == 1 ? Alpha : 1)),
        .origin = shadow.origin,
        .depth = depth - shadow.under});
}

void Puppet::DrawLights(SpriteBatch& batch) {
  if (Hide) return;
  batch.Draw(Sprite, {.at = standing(getPosition()),
                      .cell = {TextureOffset.X + Frame * FrameSize.X, TextureOffset.Y + Row * FrameSize.Y,
                               FrameSize.X, FrameSize.Y},
                      .colour = Color::White * lightingAlpha,
                      .rotation = rotation,
                      .origin = Center,
                      .scale = Scale,
                      .effects = Se});
}

void Puppet::bounce(float scaleTo, float time, int repeat) {
  Scale = 4;
  // With a repeat of 1 it swells to scaleTo and returns to 4.
  tweener.tween(this, time).to(Scale, scaleTo).repeat(repeat).reflect();
}

void Puppet::stopBounce() {
  // Ends everything in tweener, a pulse of the light included. A leap runs in heights and goes on.
  tweener.finish();
  tweener.tween(this, 0.1f).to(Scale, 4);
}

void Puppet::jump(int height, float duration, bool playSound, bool showDust, bool resetY) {
  // In the air the reset would pull him to the ground at once, so it waits for a leap from
  // standing.
  if (resetY && !isLeaping) myY = 0;
  tweener.finish();
  if (playSound) Game1::playSoundCue("hop_11");
  // The squash lasts 0.1 seconds less than the leap, and a leap of 0.1 or shorter has none. Dust
  // needs playSound too, as land() returns early without it.
  leapUp({height, duration, duration - 0.1f, playSound, showDust});
}

void Puppet::jump1(int height, float duration) {
  if (Game1::Next(100) > 70) Game1::playSoundCue("slash");
  leapUp({height, duration, 0.2f, false, false});
}

void Puppet::littleJump(int height, float duration) {
  if (isLeaping) return;  // he may be told in every update
  myY = 0;
  tweener.finish();
  leapUp({height, duration, 0, false, false});
}

// Who is still in the air leaps on from there, and comes down where he stood.
void Puppet::leapUp(Leap next) {
  // Without this, the height reached would become the new ground. Leaping again by 40 from 0 while
  // at 30, he rises to 40 and still lands at 0.
  next.ground = isLeaping ? leap.ground : myY;
  leap = next;
  isLeaping = true;
  heights.emplace();  // a tween that is only cancelled takes another step
  const float top = leap.ground + float(leap.height);
  // Half of the duration goes up, and fallDown() takes the other half.
  heights->tween(this, leap.duration / 2).to(myY, top).ease(Ease::SineOut).then(this, &Puppet::fallDown);
}

void Puppet::fallDown() {
  const float half = leap.duration / 2;
  heights->tween(this, half).to(myY, leap.ground).ease(Ease::BounceOut).then(this, &Puppet::land);
}

void Puppet::land() {
  isLeaping = false;
  if (leap.squash > 0) bounce(4.2f, leap.squash, 1);
  if (!leap.sounds) return;
  Game1::playSoundCue("land");
  if (leap.dusty) Game1::makeLandDust(getPosition(), 1);
}

void Puppet::pulseLightingAlpha(float seconds, float alphaTo) {
  tweener.tween(this, seconds).to(lightingAlpha, alphaTo).forever().reflect();
}

void Puppet::listens(int talk) {
  isNPC = collide = true;
  DialogNum = talk;
}

void Puppet::standsFirm() {
  collide = true;
  // Gives a box of 48 by 24 in the world.
  Size = {12, 6};
}

Rectangle Puppet::GetRectangle() const {
  const int across = toInt(Size.X), deep = toInt(Size.Y);
  // Size counts in pixels of the picture, which are 4 units wide in the world. {12, 6} at X 100
  // and Z 200 gives {76, 188, 48, 24}.
  return {toInt(myX) - 2 * across, toInt(myZ) - 2 * deep, 4 * across, 4 * deep};
}

void Puppet::onCollision(Axis axis, Player& player) {
  if (!collide || !takesRoom()) return;
  const float middle = axis == Axis::X ? myX : myZ;
  // Half of his box and half of hers: sizes of 12 and 6 make 36. She is set down exactly that far
  // from his middle, on the side where she already is; right at the middle she goes to the lower
  // side.
  const float reach = 2 * ((axis == Axis::X ? Size.X : Size.Y) + along(player.Size, axis));
  along(player.Position, axis) = along(player.Position, axis) > middle ? middle + reach : middle - reach;
  along(player.Velocity, axis) = 0;
}
