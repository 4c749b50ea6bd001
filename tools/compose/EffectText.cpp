/*
 * Reads effects from text, one line at a time. A line with "effect" opens a new one, "also" adds
 * another file to the latest, and other lines set its loudness or room or add a layer. The words
 * of a layer are looked up in tables that lead to the fields of Layer, so a new numeric setting
 * needs only a row there. Layers may point into the instruments passed in, which must therefore
 * outlive the effects.
 */
#include "art/Slips.h"
#include "compose/Effects.h"

namespace {

const std::map<std::string, Layer::Source> sources = {
    {"sine", Layer::Sine},   {"tri", Layer::Triangle},  {"saw", Layer::Saw},        {"square", Layer::Square},
    {"noise", Layer::Noise}, {"rumble", Layer::Rumble}, {"crackle", Layer::Crackle}};

const std::map<std::string, Layer::Pass> passes = {
    {"low", Layer::Low}, {"high", Layer::High}, {"band", Layer::Band}};

// Where a number goes, the range it must keep as written, and the factor applied afterwards: "pan
// 50" is checked against -100 to 100 and stored as .5.
struct Number {
  double Layer::*into;
  double least = -1e4, most = 1e4, unit = 1;
};

const std::map<std::string, std::vector<Number>> numbers = {
    {"at", {{&Layer::at, 0, 20000}}},
    {"up", {{&Layer::up, 0, 20000}}},
    {"hold", {{&Layer::hold, 0, 20000}}},
    {"down", {{&Layer::down, 1, 20000}}},
    {"vol", {{&Layer::volume, -80, 40}}},
    {"q", {{&Layer::q, .05, 50}}},
    {"pan", {{&Layer::pan, -100, 100, .01}}},
    {"shake", {{&Layer::shake, 0, 100, .01}, {&Layer::shakeHertz, 0, 2000}}},
    {"bend", {{&Layer::bend}, {&Layer::bendHertz, 0, 2000}}},
    {"fm", {{&Layer::growl, 0, 100}, {&Layer::growlRatio, 0, 100}}},
    {"every", {{&Layer::every, 0, 20000}}},
    {"fade", {{&Layer::fade, -60, 60}}},
    {"shift", {{&Layer::shift, -60, 60}}},
    {"loose", {{&Layer::loose, 0, 100, .01}}},
};

// "300>80" or "D5>A5"
Layer::Glide glide(Words& words) {
  Layer::Glide values;
  for (const std::string& part : split(words.next(), '>')) {
    double value = 0;
    // What does not read as a number is taken as the name of a note and turned into Hz.
    if (!number(part, value)) value = hertz(keyOf(part));
    // Keeping values at 1 or above also matters for playing, where a glide divides each value by
    // the one before it. Cuts and grain rates come through here too and share these limits.
    if (value < 1 || value > 20000) throw Fault{part + " is no pitch that can be heard"};
    values.push_back(value);
  }
  return values;
}

Layer readLayer(const std::string& source, const Instruments& instruments, Words& words) {
  Layer layer;
  // The built-in sources are searched first, so an instrument of the same name cannot be reached
  // from here.
  if (auto known = sources.find(source); known != sources.end())
    layer.source = known->second;
  else if (auto found = instruments.find(source); found != instruments.end())
    layer.instrument = &found->second;
  else
    throw Fault{"nothing sounds like " + source};
  while (words.more()) {
    const std::string& word = words.next();
    if (auto found = numbers.find(word); found != numbers.end()) {
      // A word with several fields takes its numbers in table order: "shake 30 5" stores .3 as the
      // depth and 5 as the Hz.
      for (const Number& one : found->second) layer.*one.into = words.number(one.least, one.most) * one.unit;
    } else if (auto pass = passes.find(word); pass != passes.end()) {
      layer.pass = pass->second;
      layer.cut = glide(words);
    } else if (word == "pitch") {
      layer.pitch = glide(words);
    } else if (word == "rate") {
      layer.rate = glide(words);
    } else if (word == "times") {
      layer.times = int(words.number(1, 200));
    } else if (word == "vowel") {
      const std::string& vowel = words.next();
      // These letters must match the table in Throat, whose lookup throws for a vowel it does not
      // have.
      if (vowel.size() != 1 || std::string_view("aeioum").find(vowel[0]) == std::string_view::npos)
        throw Fault{"no vowel " + vowel};
      layer.vowel = vowel[0];
    } else {
      throw Fault{"nobody understands " + word};
    }
  }
  return layer;
}

}  // namespace

std::vector<Effect> readEffects(const std::string& path, const Instruments& instruments, Slips& slips) {
  std::vector<Effect> all;
  readText(path, slips, [&](Words& words) {
    const std::string& word = words.next();
    bool isNew = word == "effect";
    if (!isNew && all.empty()) throw Fault{"this belongs to no effect"};
    if (isNew || word == "also") {
      Effect::File file{words.next(), words.line.place};
      while (!isNew && words.more()) {
        const std::string& change = words.next();
        if (change == "pitch")
          file.shift = words.number(-60, 60);
        else if (change == "long")
          file.stretch = words.number(.1, 10);
        else
          throw Fault{"nobody understands " + change};
      }
      // The effect is added only after its line has been read, so a Fault above leaves `all` as it
      // was. It gets its first file at once, which is why `files[0]` can be used below.
      if (isNew) all.emplace_back();
      all.back().files.push_back(file);
      return;  // the text of the others does not change with it
    }
    Effect& effect = all.back();
    // Every line that belongs to the effect is kept as written, before its words are interpreted.
    effect.text += words.line.text + "\n";
    if (word == "loud") {
      effect.loud = words.number(-60, 0);
    } else if (word == "room") {
      effect.roomShare = words.number(0, 100) / 100;
      effect.roomSeconds = words.positive(10);
    } else {
      effect.layers.push_back(readLayer(word, instruments, words));
    }
  });
  for (const Effect& effect : all)
    if (effect.layers.empty()) slips.add(effect.files[0].place, effect.files[0].cue + " has no layers");
  return all;
}
