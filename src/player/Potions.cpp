/*
 * Starts the drinking of a potion and holds the effects of four of them: two shields and two timed
 * boosts. Each effect sets its state on the player and adds sound and light; both shields share
 * shimmer().
 */
#include "game/Game1.h"
#include "player/Player.h"
#include "projectiles/Projectile.h"

namespace potions {

constexpr int DragonheartTime = 30000, SpeedsterTime = 40000;

void shimmer(Vector3 at) {
  Game1::makeParticleExplosion_Circle(at, Color::White, 20, 4, 0.5f);
  Game1::makeLightOrb(at, 10, 0.5f, 0, 0);
  Game1::makeRadialLight(at, Color::White, 7, 1, 0, 0.1f);
}

}  // namespace potions

// She stands and drinks; the bottle works when it is empty.
void Player::DrinkPotionBase(ItemList potion) {
  Frame = Timer = 0;
  CurrentAnimation = Animations::DrinkPotion;
  PotionType = potion;
}

void Player::MakeOrbShield() {
  shieldOrbs.clear();
  Game1::playSoundCue("blank186");
  potions::shimmer(Position);
  // Eight steps of a quarter of pi make a full circle, so orb 2 stands at a right angle to orb 0.
  // An orb that could not be made is left out.
  for (int i = 0; i < 8; ++i) {
    Ref<Projectile> orb =
        makeKind<Projectile>("B_PlayerOrb", Position, Vector3{}, true, i * MathHelper::PiOver4);
    if (orb) shieldOrbs.push_back(orb);
  }
}

void Player::MakeBubbleShield() {
  shieldAlpha = shieldScale = 0;
  bubbleShieldTimer = 1;
  bubbleShieldCount = 0;
  Game1::playSoundCue("blank182");
  potions::shimmer(Position);
  // The shield grows to 4 and only then starts to swing between 4 and 4.2, without end. Its alpha
  // rises alongside in a tween of its own.
  shieldTweener.tween(this, 0.2f).to(shieldScale, 4).ease(Ease::SineInOut).then(this, [this] {
    shieldTweener.tween(this, 0.5f).to(shieldScale, 4.2f).ease(Ease::SineInOut).reflect().forever();
  });
  shieldTweener.tween(this, 0.2f).to(shieldAlpha, 1).ease(Ease::SineInOut);
}

void Player::MakeDragonheart() {
  // Set, not added: a second one with 12000 left gives 30000, not 42000.
  DragonheartTimer = potions::DragonheartTime;
  Game1::playSoundCue("blank134");
  Game1::makeLightOrb(Position, 10, 0.3f, 0, 4);
  Game1::makeParticleExplosion_Circle(Position + Vector3{0, 16, 0}, Color::Yellow, 8, 5, 0.1f);
}

void Player::MakeSpeedster() {
  SpeedsterTimer = potions::SpeedsterTime;
  Game1::playSoundCue("blank144");
  Game1::makeRadialLight(Position, Color::White, 7, 0.2f, 0, 0.1f);
  Game1::makeLightOrb(Position, 10, 0.1f, 0, 4);
}
