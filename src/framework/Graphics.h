#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/Values.h"
#include "platform/Gpu.h"

// The size of the picture that the player sees, in pixels, at the time it is asked for.
struct PresentationParameters {
  PresentationParameters();
  int BackBufferWidth, BackBufferHeight;
};

// Both are recorded like sprites (see SpriteBatch) and take effect in the order in which they were called.
struct GraphicsDevice {
  static void SetRenderTarget(RenderTarget2D* target);  // none: the window
  static void Clear(Color);
};

// Tells whoever asked when the size of the window has changed.
struct GraphicsDeviceManager {
  using Handler = void (*)();
  std::vector<Handler> DeviceCreated;
  bool IsFullScreen = true;
  int PreferredBackBufferWidth = 640, PreferredBackBufferHeight = 480;
  void ApplyChanges();
};

// A way of drawing that a run of sprites may choose instead of its blending:
//   lightingEffect->Parameters["lightMask"].SetValue(lightsTarget);
//   lightingEffect->CurrentTechnique.Passes[Dark_Level].Apply();
// lasts until the End of the run.
class Effect {
 public:
  explicit Effect(std::string_view path);  // "Effect_Lighting" or "Effect_Saturation"

  // One block of values, whatever name it is asked for.
  struct EffectParameter {
    EffectParameter& operator[](std::string_view) { return *this; }
    void SetValue(RenderTarget2D* target) { renderTarget = target; }
    void SetValue(float amount) { bandWfloat = amount; }
    RenderTarget2D* renderTarget = nullptr;
    float bandWfloat = -1;
  };
  struct Pass {
    void Apply() const;
    const Effect* parentEffect;
    int passNumber = -1;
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
