#pragma once

#include <string>
#include <type_traits>

class Effect;
class SpriteFont;
struct Texture;

// Loads what the game comes with, by path without extension: content->Load<Texture>("Sprites/player").
// Everything is loaded once and stays for the whole run. What is missing or damaged is logged, and a labelled
// picture takes its place.
class ContentManager {
 public:
  void RootDirectory(const std::string&) {}  // the content is found beside the program, whatever is said here
  Texture* LoadTexture2D(const std::string& path);
  SpriteFont* LoadSpriteFont(const std::string& path);  // "font04_12", "fontPS_12", "fontPS_18"
  Effect* LoadEffect(const std::string& path);          // "Effect_Lighting", "Effect_Saturation"
  // Makes one of the pictures ready that have been loaded but not drawn yet, so that the frame which shows it
  // first has less to do. When none is left, what else it will need: false once that is all there. Needs an
  // open window.
  static bool prepareNext();

  template <class T>
  T* Load(const std::string& path) {
    if constexpr (std::is_same_v<T, Texture>)
      return LoadTexture2D(path);
    else if constexpr (std::is_same_v<T, Effect>)
      return LoadEffect(path);
    else
      return nullptr;
  }
};
