/*
 * Makes lights by name, animates them and draws them into the light map. ReturnTile sets size and
 * frames from the name, then the presets. On each Update equal opacity bounds lead to playFrames
 * and different ones to breathe, so a light does one or the other. Both only change the state from
 * which Draw picks cell, tint and visibility.
 */
#include "core/world/Light.h"

#include "core/world/Frames.h"
#include "core/world/LevelFile.h"
#include "framework/Content.h"
#include "framework/SpriteBatch.h"
#include "state/Game1.h"

void Light::Update(GameTime time) {
  tweener.Update(time.seconds);
  if (doesRotate) rotation += rotationSpeed;
  if (rotation > 360) rotation = 0;
  if (minOpacity == maxOpacity)
    playFrames(time.ms);
  else if (!locked)
    breathe(time.ms);
}

void Light::playFrames(int ms) {
  animationTimer += ms;
  // At 4 frames a second the timer must pass 250 ms. Without a positive fps the light stands
  // still, and nothing is divided by 0.
  if (fps <= 0 || animationTimer <= 1000 / fps) return;
  animationTimer = 0;
  frames::step(*this);
}

// The names tell which phase it is, not which end is brighter: most lights have the larger value in
// minOpacity and glide between the two; the others jump.
void Light::breathe(int ms) {
  lightTimer += ms;
  // The chance is out of 300 for each update: a flickerPercent of 30 starts a dark spell in one of
  // ten. None starts while another lasts.
  if (Game1::Next(0, 300) < flickerPercent && flickerTimer < 1) flickerTimer = Game1::Next(0, 250);
  if (flickerTimer > 0) flickerTimer -= ms;

  auto arrive = [this](int at, bool isOn) {
    opacity = at;
    fading = 0;
    on = isOn;
    lightTimer = 0;
  };
  // Speeds count per update, not per millisecond. From 200 down to 155 at speed 1 takes 45
  // updates. If maxOpacity is the larger, the second test holds at once and the light jumps.
  if (fading == 1) {
    if (opacity > maxOpacity) opacity -= fadeInSpeed;
    if (opacity <= maxOpacity) arrive(maxOpacity, true);
  } else if (fading == -1) {
    if (opacity < minOpacity) opacity += fadeOutSpeed;
    if (opacity >= minOpacity) arrive(minOpacity, false);
  } else if (lightTimer > (on ? pauseOn : pauseOff)) {
    fading = on ? -1 : 1;
    on = true;
    lightTimer = 0;
  }
}

void Light::Draw(SpriteBatch& batch) {
  if (flickerTimer >= 1) return;
  // A light turned on its side keeps the corner at which it was placed.
  Vector2 turned;
  // Width and height change places, so the middle must move. For 26x30 this adds (8, -8) to (52,
  // 60), giving (60, 52), the middle of 30x26 at scale 4.
  if (rotation == 90 || rotation == 270) turned = Vector2(height / 2 - width / 2, width / 2 - height / 2) * 4;
  Vector2 middle(width / 2, height / 2);
  Color tint = Color(colour.R, colour.G, colour.B) * (opacity / 255);
  if (frameOrder.size() >= 3) tint = Color(colour.R, colour.G, colour.B, toInt(opacity));
  for (int i = 0; i < intensity; ++i)
    batch.Draw(sprite, {.at = position + turned + middle * 4,
                        .cell = frames::cell(*this),
                        .colour = tint,
                        .rotation = frames::rotation(*this),
                        .origin = middle,
                        .scale = 1,
                        .effects = frames::mirroring(*this),
                        .depth = 1,
                        .stretch = {scale, scaleY}});
}

namespace {

// Entries that name no bounds keep them equal, so these lights hold their opacity.
constexpr struct {
  std::string_view name;
  float opacity;
  int minOpacity = 255, maxOpacity = 255;
  float fadeSpeed = 0.5f;
  int pause = 0;
} breathing[] = {
    {"Overworld/houseInteriors/swords-15x15", 1},
    {"circleLight-32x32", 100},
    {"roseyLight-203x203", 54.60002f, 84, 49, 0.2f},
    {"castleWindowLight-24x47", 70.6002f, 84, 49, 0.2f},
    {"fireplaceLight-62x72", 253.4396f, 255, 185, 0.59f},
    {"doorLight-68x47", 239.8697f, 255, 185, 0.59f},
    {"entranceLight-58x54", 249.3096f, 255, 185, 0.59f},
    {"fireLight-32x13", 220.7999f, 255, 185, 1.8f},
    {"light-entrance-55x42", 113, 145, 100, 0.4999999f},
    {"houseLight-48x35", 185, 200, 155, 1},
    {"windowLight-26x30", 84.85031f, 135, 75, 0.59f},
    {"squareDoorLight-52x64", 146.9999f, 180, 141, 0.4000001f, 120},
    {"wastelandDoorLight-46x70", 159.5f, 165, 130},
    {"iceDoor-114x128", 135.5999f, 139, 112, 0.4f},
};

}  // namespace

Light* LightTypes::ReturnTile(std::string_view type) {
  Light* light = Lifetime::make<Light>();
  light->name = type;
  readSheetName(type, light->width, light->height, light->totalFrames);
  for (const auto& preset : breathing)
    if (preset.name == type) {
      light->opacity = preset.opacity;
      light->minOpacity = preset.minOpacity;
      light->maxOpacity = preset.maxOpacity;
      light->fadeInSpeed = light->fadeOutSpeed = preset.fadeSpeed;
      light->pauseOn = light->pauseOff = preset.pause;
    }
  if (type == "torchLight-48x48x9") {
    light->fps = 4;
    light->intensity = 2;
  } else if (type == "windowLight-26x30") {
    light->fps = 4;
    light->rotation = 90;
  }
  light->sprite = Game1::content->Load<Texture>("Sprites/Lights/" + light->name);
  return light;
}
