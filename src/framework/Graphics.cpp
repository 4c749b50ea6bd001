/*
 * Passes changes of target, clears and effects on to the one Drawing, which records them among the
 * sprites.
 */
#include "framework/Graphics.h"

#include <algorithm>

#include "framework/Drawing.h"
#include "platform/Window.h"

PresentationParameters::PresentationParameters()
    : BackBufferWidth(Window::width()), BackBufferHeight(Window::height()) {}

void GraphicsDevice::SetRenderTarget(RenderTarget2D* target) { Drawing::current().into(target); }

void GraphicsDevice::Clear(Color colour) { Drawing::current().clear(colour); }

void GraphicsDeviceManager::ApplyChanges() {
  Window::setFullScreen(IsFullScreen);
  for (auto tell : DeviceCreated) tell();
}

// The technique points back to this object, which is why an Effect cannot be copied.
Effect::Effect(std::string_view path) : path(path), CurrentTechnique{{this}} {}

// Copies the values as they are now, so a later SetValue does not change what is recorded.
// Lighting without a mask does nothing, and its amount of -1, if never set, counts as 0.
void Effect::Pass::Apply() const {
  if (!Drawing::current().isOpen()) return;
  const EffectParameter& values = parentEffect->Parameters;
  if (parentEffect->path == "Effect_Lighting" && values.renderTarget)
    Drawing::current().apply({.material = Material::Lighting,
                              .lightMask = values.renderTarget,
                              .lightPass = passNumber,
                              .amount = std::max(values.bandWfloat, 0.f)});
  if (parentEffect->path == "Effect_Saturation")
    Drawing::current().apply({.material = Material::Saturation, .amount = values.bandWfloat});
}
