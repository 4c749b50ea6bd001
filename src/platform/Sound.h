#pragma once

#include <string>

// Plays effects and one piece of music at a time. Without a sound card all goes on the same, in silence.
// Files are OGG at 44100 Hz. What a call returns is why there is nothing to hear.
struct Sound {
  static constexpr int Rate = 44100;

  static std::string open();  // the sound card
  static void close();
  static void rest(bool);  // everything falls silent, and later goes on where it was

  // Gains may exceed 1: a menu's click is to be heard over everything. An effect keeps the one it began with.
  static std::string play(const std::string& file, float gain);

  // From the start, again and again, in place of what played before.
  static std::string playMusic(const std::string& file, float gain);
  static void setMusicGain(float);
  static void pauseMusic(bool);
  static void stopMusic();

  // The next part of everything that plays, left and right in turn: what the sound card asks for.
  static void mix(float* out, int frames);
};
