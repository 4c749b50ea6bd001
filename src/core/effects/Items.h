#pragma once

#include "core/effects/Particle.h"

// The picture of an item that changes hands over somebody's head.
class ItemIcon : public Particle {
 public:
  void Update(GameTime time) override { tweener.Update(time.seconds); }
  void Draw(SpriteBatch&) override;
  void Draw_Shades(SpriteBatch&) override;

 protected:
  enum Sheets { Items, Ingredients };

  ItemIcon(Vector3 at, int frame, int row, float over);
  // Up over her head, while it grows for `seconds`; `then` continues.
  template <class Kind>
  void rise(float seconds, void (Kind::*then)()) {
    appear(seconds).then(static_cast<Kind*>(this), then);
  }
  Tween& appear(float seconds);
  Tween& vanish(float seconds, float delay);  // and dies
  void drawPicture(SpriteBatch&) const;

  float over;      // how far in front of what stands there
  float glow = 1;  // of the light close behind it
};

// What she has found rises, hangs over her and sinks into her.
class P_GetItem final : public ItemIcon {
 public:
  P_GetItem(Vector3 at, int frame, int row);
  void Update(GameTime) override;
  void Draw(SpriteBatch&) override;
  void Draw_Shades(SpriteBatch&) override;

 private:
  void leaves(Vector2 place, float turned);
  void sinks();
  void arrives();
  void drawRays(SpriteBatch&, Color) const;
  void layRays();
  float turn = 0, shine = 1, reach = 1, behind = 0;  // of the rays behind it
  Vector2 aside;                                     // of her, while it comes from where it was
};

// It flies from her to somebody, or from somebody to her, who then has it.
class P_GiveNPCItem final : public ItemIcon {
 public:
  P_GiveNPCItem(Vector3 at, int frame, Vector3 destination);

 private:
  void flies();
  Vector3 destination;
};

class P_GivePlayerItem final : public ItemIcon {
 public:
  P_GivePlayerItem(Vector3 at, int frame, Vector3 destination);

 private:
  void flies();
  void sinks();
  void arrives();
  Vector3 destination;
};

// It is gone.
class P_RemoveItem final : public ItemIcon {
 public:
  P_RemoveItem(Vector3 at, int frame, bool withLight = false);

 private:
  void goes();
  float wait;
};
