/*
 * Plays short sounds and one piece of music at a time, mixed in software into stereo floats.
 * Sounds are decoded whole, once, and kept; music is decoded bit by bit on the sound card's
 * thread. Callers change the voices, the music and its gains under the lock, and the card's
 * callback reads them in mix, which adds up music, voices and the dying remains of music that was
 * cut off. Files are loaded before the lock is taken, so that slow reading does not hold up the
 * sound.
 */
#include "platform/Sound.h"

#include <SDL.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <map>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "platform/Files.h"

#define STB_VORBIS_HEADER_ONLY
#include <stb/stb_vorbis.h>

namespace sound {

struct Clip {
  std::vector<short> samples;
  int channels = 0;
  int frames() const { return channels ? int(samples.size()) / channels : 0; }
};

// Points into the clips that play keeps for good. `at` is the next frame to mix; a voice that has
// reached the end is taken out by mix.
struct Voice {
  const Clip* clip;
  float gain;
  int at = 0;
};

// Read and decoded while it plays: a minute would fill 20 MB.
struct Music {
  std::unique_ptr<stb_vorbis, decltype(&stb_vorbis_close)> decoder{nullptr, stb_vorbis_close};
  int channels = 0;
};

// Everybody who touches these holds the lock: the sound card asks from a thread of its own.
std::mutex lock;
std::vector<Voice> voices;
std::unique_ptr<Music> music;
float musicGain = 0, wantedGain = 0;
bool musicRests = false;
// What was heard last of a piece of music dies away quickly when it is cut off: a jump to nothing clicks.
float heard[2]{}, rest[2]{};

SDL_AudioDeviceID card = 0;

constexpr std::size_t MostVoices = 64;

std::string wrongForm(const std::string& file, int rate) {
  return file + " has " + std::to_string(rate) + " Hz instead of " + std::to_string(Sound::Rate);
}

std::string load(const std::string& file, Clip& clip) {
  std::string error;
  auto bytes = Files::read(file, &error);
  if (!bytes) return file + " cannot be played: " + error;
  int channels = 0, rate = 0;
  short* samples = nullptr;
  int frames = stb_vorbis_decode_memory(reinterpret_cast<const unsigned char*>(bytes->data()),
                                        int(bytes->size()), &channels, &rate, &samples);
  if (frames < 0) return file + " is damaged";
  // At another rate the clip stays empty, and play takes that as nothing to play.
  if (rate == Sound::Rate) {
    clip.samples.assign(samples, samples + std::size_t(frames) * channels);
    clip.channels = channels;
  }
  std::free(samples);
  return rate == Sound::Rate ? "" : wrongForm(file, rate);
}

std::string load(const std::string& file, Music& into) {
  std::FILE* stream = std::fopen(file.c_str(), "rb");
  if (!stream) return file + " cannot be played: " + std::strerror(errno);
  int failure = 0;
  into.decoder.reset(stb_vorbis_open_file(stream, true, &failure, nullptr));  // which closes it
  if (!into.decoder) return file + " is damaged";
  stb_vorbis_info info = stb_vorbis_get_info(into.decoder.get());
  // `part` in mixMusic has room for two channels a frame.
  into.channels = std::min(info.channels, 2);
  return int(info.sample_rate) == Sound::Rate ? "" : wrongForm(file, int(info.sample_rate));
}

// Puts another piece, or none, in the place of the one that plays.
void replaceMusic(std::unique_ptr<Music> next, float gain) {
  {
    std::lock_guard guard(lock);
    // The old piece ends up in `next`, which is destroyed after the lock is let go, so closing its
    // decoder does not hold up the mixing.
    music.swap(next);
    musicGain = wantedGain = gain;
    musicRests = false;
    // Added, since an earlier piece may still be dying away.
    for (int side = 0; side < 2; ++side) rest[side] += std::exchange(heard[side], 0.f);
  }
}

void mixMusic(float* out, int frames) {
  bool startsAgain = false;
  while (frames > 0 && music && !musicRests) {
    float part[2 * 256];
    int got = stb_vorbis_get_samples_float_interleaved(music->decoder.get(), music->channels, part,
                                                       std::min(frames, 256) * music->channels);
    if (got == 0) {
      // Without this, a piece that gives nothing even from its start would keep the loop going for
      // ever.
      if (startsAgain) return;  // there is nothing in it
      startsAgain = true;
      stb_vorbis_seek_start(music->decoder.get());
      continue;
    }
    startsAgain = false;
    for (int i = 0; i < got; ++i) {
      musicGain += (wantedGain - musicGain) * 0.003f;  // there in some 20 ms: steps are heard as a rattle
      // With one channel the factor is 0, and both sides read the same sample; with two, side 1
      // reads the one after.
      for (int side = 0; side < 2; ++side)
        *out++ += heard[side] = part[i * music->channels + side * (music->channels - 1)] * musicGain;
    }
    frames -= got;
  }
}

void mixVoice(Voice& voice, float* out, int frames) {
  const Clip& clip = *voice.clip;
  // A clip of 1000 frames that stands at 800 and is asked for 512 ends at 1000 and gives 200.
  int end = std::min(clip.frames(), voice.at + frames);
  float gain = voice.gain / 32768;
  for (; voice.at < end; ++voice.at)
    for (int side = 0; side < 2; ++side)
      *out++ += clip.samples[std::size_t(voice.at) * clip.channels + (clip.channels > 1 ? side : 0)] * gain;
}

// Drivers that find no card fill the terminal with what the player cannot use.
struct Hush {
  Hush() {
    std::fflush(stderr);
    int nowhere = ::open("/dev/null", O_WRONLY | O_CLOEXEC);
    dup2(nowhere, STDERR_FILENO);
    ::close(nowhere);
  }
  ~Hush() {
    dup2(before, STDERR_FILENO);
    ::close(before);
  }
  // Set before the constructor's body runs, so it keeps the real stderr and not /dev/null.
  int before = dup(STDERR_FILENO);
};

}  // namespace sound

std::string Sound::open() {
  sound::Hush hush;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return SDL_GetError();
  SDL_AudioSpec wanted{};
  wanted.freq = Rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = 512;
  wanted.callback = [](void*, Uint8* out, int bytes) {
    mix(reinterpret_cast<float*>(out), bytes / int(2 * sizeof(float)));
  };
  // With 0 for the allowed changes SDL converts for the card itself, so mix can count on stereo
  // floats at Rate.
  sound::card = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!sound::card) return SDL_GetError();
  // A device opens paused.
  SDL_PauseAudioDevice(sound::card, 0);
  return "";
}

void Sound::rest(bool rests) {
  if (sound::card && rests != (SDL_GetAudioDeviceStatus(sound::card) == SDL_AUDIO_PAUSED))
    SDL_PauseAudioDevice(sound::card, rests);
}

void Sound::close() {
  if (sound::card) SDL_CloseAudioDevice(sound::card);
  sound::card = 0;
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::string Sound::play(const std::string& file, float gain) {
  static std::map<std::string, sound::Clip> clips;
  auto [entry, isNew] = clips.try_emplace(file);
  std::string error = isNew ? sound::load(file, entry->second) : "";
  // A file that failed keeps its empty entry: the first call returns the error, later ones return
  // none and do not read it again.
  if (entry->second.samples.empty()) return error;
  std::lock_guard guard(sound::lock);
  if (sound::voices.size() == sound::MostVoices) sound::voices.erase(sound::voices.begin());
  // A map never moves its entries, so the pointer stays good when more files are added.
  sound::voices.push_back({&entry->second, gain});
  return "";
}

std::string Sound::playMusic(const std::string& file, float gain) {
  auto next = std::make_unique<sound::Music>();
  std::string error = sound::load(file, *next);
  // A piece that cannot be played still ends the one before.
  if (!error.empty()) next = nullptr;
  sound::replaceMusic(std::move(next), gain);
  return error;
}

void Sound::setMusicGain(float gain) {
  std::lock_guard guard(sound::lock);
  sound::wantedGain = gain;
}

void Sound::pauseMusic(bool rests) {
  std::lock_guard guard(sound::lock);
  sound::musicRests = rests;
  if (!rests) return;
  // wantedGain is kept, so mixMusic climbs back to it from 0.
  sound::musicGain = 0;  // it comes back gently
  for (int side = 0; side < 2; ++side) sound::rest[side] += std::exchange(sound::heard[side], 0.f);
}

void Sound::stopMusic() { sound::replaceMusic(nullptr, 0); }

void Sound::mix(float* out, int frames) {
  std::lock_guard guard(sound::lock);
  // Both mixers add to what is there.
  std::fill_n(out, 2 * frames, 0.f);
  sound::mixMusic(out, frames);
  for (sound::Voice& voice : sound::voices) sound::mixVoice(voice, out, frames);
  std::erase_if(sound::voices, [](const sound::Voice& voice) { return voice.at == voice.clip->frames(); });
  for (int i = 0; i < 2 * frames; ++i) {
    float& fading = sound::rest[i % 2];
    out[i] = std::clamp(out[i] + fading, -1.f, 1.f);
    // At this pace 0.5 falls to about 0.25 in 69 frames.
    fading *= 0.99f;
  }
}
