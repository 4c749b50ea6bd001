#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/Values.h"

class SpriteGame;
struct RenderTarget2D;

// How large the picture is that the player sees, in pixels, at the time of asking.
struct PresentationParameters {
  PresentationParameters();
  int BackBufferWidth, BackBufferHeight;
};

// Both are recorded, as sprites are, and take effect in the order in which they were called.
struct GraphicsDevice {
  static void SetRenderTarget(RenderTarget2D*);  // none: the window
  static void Clear(Color);
};

// Keeps what the options ask for. The window's size is the player's: he sets it as any other's.
struct GraphicsDeviceManager {
  explicit GraphicsDeviceManager(const SpriteGame&) {}
  bool IsFullScreen = true;
  int PreferredBackBufferWidth = 640, PreferredBackBufferHeight = 480;
  std::vector<void (*)()> DeviceCreated;
  void ApplyChanges();  // switches full screen, and tells those in DeviceCreated
};

// A way of drawing that a run of sprites may choose in place of its blending, until its End:
//   lightingEffect->Parameters["lightMask"].SetValue(lightsTarget);
//   lightingEffect->CurrentTechnique.Passes[Dark_Level].Apply();
class Effect {
 public:
  explicit Effect(std::string_view path);  // "Effect_Lighting" or "Effect_Saturation"
  Effect(const Effect&) = delete;

  // One block of values, whatever name it is asked for.
  struct EffectParameter {
    EffectParameter& operator[](std::string_view) { return *this; }
    void SetValue(RenderTarget2D* target) { renderTarget = target; }
    void SetValue(float amount) { bandWfloat = amount; }
    RenderTarget2D* renderTarget = nullptr;
    float bandWfloat = -1;
  };
  struct Pass {
    void Apply() const;  // nothing outside of Begin and End
    const Effect* parentEffect;
    int passNumber;
  };
  struct PassList {
    Pass operator[](int number) const { return {effect, number}; }
    const Effect* effect;
  };
  struct Technique {
    PassList Passes;
  };

  std::string path;
  EffectParameter Parameters;
  Technique CurrentTechnique;
};
