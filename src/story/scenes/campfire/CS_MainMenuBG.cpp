/*
 * Shows a drifting sky and sends a flash of four lights over it. The lights wait with Alpha 0
 * until showFlash resets them and starts their tweens, first from a timer and then, once
 * flashAgain has run, over and over.
 */
#include "core/scenes/Puppet.h"
#include "core/ui/GUI.h"
#include "framework/List.h"
#include "state/Game1.h"
#include "story/scenes/campfire/CloudSky.h"

namespace {

// Behind the title: four rows of clouds, and now and then a light that runs over the letters.
class CS_MainMenuBG final : public CloudSky {
 public:
  CS_MainMenuBG() : CloudSky(398, 312) {
    focusCameraOnTarget({640, 348}, 0);
    Game1::Gui->HideHud = true;
    for (Puppet* light : {textLight, radialLight, subtextLight, titleLetterLight}) {
      light->play("idle");
      light->Alpha = 0;
      Game1::LOPuppets.add(light);
    }
    textLight->Scale = 1.1f;
    subtextLight->Scale = titleLetterLight->Scale = 1;
    after(26, &CS_MainMenuBG::showFlash);
    after(35, &CS_MainMenuBG::flashAgain);
  }

  void Update(GameTime time) override {
    tweener.Update(Game1::TimeDelta *
                   time.seconds);  // and once more in the base: all runs at twice its speed
    CloudSky::Update(time);
  }

 private:
  void flashAgain() { tweener.after(12).forever().begins(this, &CS_MainMenuBG::showFlash); }

  // Puts the lights back before it starts new tweens, or textLight would set out from 1060, where
  // the last flash left it. The longest tween is over at 5, so flashes 12 apart don't run into
  // each other.
  void showFlash() {
    textLight->Scale = 1;
    textLight->setPosition({210, 0, 308});
    radialLight->Alpha = radialLight->Scale = radialLight->rotation = 0;
    subtextLight->Alpha = titleLetterLight->Alpha = 0;
    // One reflected repeat runs back to the starting value, so the whole takes twice the seconds
    // given: 1 becomes 2 for textLight, as long as its way across.
    const auto thereAndBack = [&](Puppet* light, float seconds, float delay) -> Tween& {
      return tweener.tween(light, seconds, delay).repeat(1).reflect();
    };
    thereAndBack(titleLetterLight, 1, 0.25f).to(titleLetterLight->Alpha, 0.25f);
    tweener.tween(radialLight, 0.3f, 0.8f)
        .to(radialLight->rotation, MathHelper::PiOver2)
        .ease(Ease::SineInOut);
    thereAndBack(radialLight, 0.25f, 0.8f).to(radialLight->Scale, 6).to(radialLight->Alpha, 0.4f);
    tweener.tween(textLight, 2).to(textLight->myX, 1060).ease(Ease::SineInOut);
    thereAndBack(textLight, 1, 0).to(textLight->Scale, 1.5f).to(textLight->Alpha, 0.65f);
    thereAndBack(subtextLight, 1.5f, 2).to(subtextLight->Alpha, 0.35f);
  }

  static Puppet* light(std::string_view actor, Vector3 at) { return Lifetime::make<Puppet>(actor, at); }
  Puppet* textLight = light("textLight", {256, 0, 300});
  Puppet* radialLight = light("radialLight", {620, 0, 288});
  Puppet* subtextLight = light("subtextLight", {300, 0, 422});
  Puppet* titleLetterLight = light("titleLetterLight", {256, 0, 256});
};

SCENE(CS_MainMenuBG);

}  // namespace
