#include "art/Palette.h"

#include <algorithm>
#include <charconv>

namespace {

// So many 256ths of the way from one to the other.
Colour between(Colour from, Colour to, int way) {
  const auto mix = [way](int a, int b) { return std::uint8_t(a + (b - a) * way / 256); };
  return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

}  // namespace

int Palette::material(const std::string& name, const Place& place) {
  auto [at, added] = numbers.emplace(name, int(names.size()));
  if (added) {
    names.push_back(name);
    places.push_back(place);
    standard.emplace_back();
  }
  return at->second;
}

int Palette::find(std::string_view name) const {
  auto at = numbers.find(name);
  return at == numbers.end() ? -1 : at->second;
}

void Palette::colours(const std::string& region, const std::string& name, const std::vector<std::string>& six,
                      const Place& place, Slips& slips) {
  if (six.size() != 6) {
    slips.add(place, "a material has six colours, outline to highlight, but " + name + " has " +
                         std::to_string(six.size()));
    return;
  }
  Ramp ramp{true, {}};
  for (int shade = 0; shade < 6; shade++) {
    const std::string& text = six[shade];
    std::uint32_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, 16);
    if (error != std::errc() || end != text.data() + text.size() || (text.size() != 6 && text.size() != 8)) {
      slips.add(place, "'" + text + "' is no colour like e37a33 or, half clear, e37a3380");
      return;
    }
    if (text.size() == 6) value = value << 8 | 0xff;
    ramp.shades[shade] = {std::uint8_t(value >> 24), std::uint8_t(value >> 16), std::uint8_t(value >> 8),
                          std::uint8_t(value)};
  }
  int number = material(name, place);
  Ramp& kept = region.empty() ? standard[number] : regions[region][number];
  if (kept.set) slips.add(place, name + " has its colours already");
  kept = ramp;
}

void Palette::check(Slips& slips) const {
  for (size_t i = 0; i < names.size(); i++) {
    if (!standard[i].set) slips.add(places[i], "no material is called '" + names[i] + "'");
  }
}

Ink Palette::ink(std::string_view text) const {
  size_t colon = text.find(':');
  int number = find(text.substr(0, colon)), shade = 3;
  if (colon != text.npos && !::number(text.substr(colon + 1), shade)) return Empty;
  return number < 0 || shade < 0 || shade > 5 ? Empty : inkOf(number, shade);
}

Image Palette::colour(const Picture& picture, const std::string& region) const {
  auto replaced = regions.find(region);
  std::vector<Ramp> ramps = standard;
  if (replaced != regions.end()) {
    for (const auto& [number, ramp] : replaced->second) ramps[number] = ramp;
  }
  Image image(picture.width, picture.height);
  std::ranges::transform(picture.pixels, image.pixels.begin(), [all = ramps.data()](Ink ink) {
    if (ink == Empty || ink == Hole) return Colour{};
    const Colour* shade = &all[materialOf(ink)].shades[shadeOf(ink)];
    return beyondShade(ink) ? between(shade[0], shade[1], beyondShade(ink)) : *shade;
  });
  return image;
}
