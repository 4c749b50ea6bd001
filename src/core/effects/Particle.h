#pragma once

#include "framework/Ref.h"
#include "framework/Tweener.h"
#include "framework/Values.h"

class SpriteBatch;

// The base of all short-lived effects. Whoever makes one adds it to Game1::Particles (see `spawn`).
class Particle : public Counted {
 public:
  // The small things that fly about. A spark points to where it flies, and tapers as it fades.
  enum class Speck { Mote, Drop, Dust, Spark };
  // What flies out of a burst of that colour: sand is dusty, what is dark or green drips, all else shines.
  static Speck speckOf(Color);

  Particle();
  explicit Particle(float depth);                               // takes no chance for it
  Particle(Vector3 at, Vector3 velocity, Vector3 size, Color);  // a speck
  virtual ~Particle() = default;

  virtual void Update(GameTime) {}
  virtual void Draw(SpriteBatch&) {}
  virtual void Draw_Lights(SpriteBatch&) {}
  virtual void Draw_Shades(SpriteBatch&) {}  // black keeps the lights off what it covers
  virtual void Die() {}

  // Most effects end as soon as they leave the view.
  virtual bool livesOffScreen() const { return false; }
  // What still moves while the game is over.
  virtual bool playsAtGameOver() const { return false; }

  Rectangle GetRectangle() const;
  void scaleThis(float scaleTo, float time, bool fadeOut, int repeat, float delay);
  void warble();  // it swells and shrinks for ever

  Vector3 Position, StartPosition, Velocity;
  Vector3 Size;
  Color Colour;
  SpriteEffects Se = SpriteEffects::None;
  float Alpha = 1;
  float Zdepth;
  float Rotation = 0, RotationSpeed = 0;
  int Health = 0, Row = 0, Frame = 0;
  float Timer = 0, Scale = 4;
  bool Alive = true, Stopped = false, DrawMe = true;
  Tweener tweener;

 protected:
  // Adds to Timer; past the limit it starts anew and the next frame shows.
  bool frameIsOver(int ms, int limit);
  // From 1 to 2, by chance, so that the specks of one burst keep their order.
  static float ownDepth();
  // One step of something thrown, until it lies on the ground.
  void fall(bool bounces);
  // A cell of the shared sheet, or a speck as wide as Size, in Colour. It stands where the effect is, if
  // nothing else is said.
  void drawCell(SpriteBatch&, Rectangle cell, Vector2 origin, float depth) const;
  void drawSpeck(SpriteBatch&, Speck, Vector3 at) const;
  void drawSpeck(SpriteBatch& batch, Speck speck) const { drawSpeck(batch, speck, Position); }
};
