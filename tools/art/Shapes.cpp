#include "art/Shapes.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr std::string_view names[] = {"",     "ball", "lump", "dome",  "cone",  "tube",   "pipe",  "box",
                                      "oval", "ring", "rod",  "glow",  "cloud", "blades", "flame", "stream",
                                      "foam", "flag", "bolt", "sweep", "puff",  "rays"};

int lit(double x, double y, double z) { return shadeIn(lightOn(x, y, z)); }

// Across a post: light left of the middle, dark on the right.
int rounded(double across) {
  return across < 0.14   ? 4
         : across < 0.27 ? 5
         : across < 0.46 ? 4
         : across < 0.74 ? 3
         : across < 0.93 ? 2
                         : 1;
}

// A flame is a belly and the tongues that rise out of it, thin out and end as sparks, each once in the eight
// moments. The place counts from the middle of the foot; the heat is 1 in the core and below 0 outside.
double heatOfFlame(double x, double up, int width, int height, int moment) {
  const double half = width / 2.0, belly = std::min(half * 0.85, std::max(height * 0.25, 1.6));
  const double turn = moment / 8.0, aside = std::max(half - belly, half * 0.6);
  // Round below, drawn out to a point above, and bent by a wave that runs up.
  auto tongue = [&](double middle, double foot, double radius, double length) {
    double above = up - foot, bend = std::sin((up / std::min(height, 26) - turn) * 6.283 + middle);
    double off = std::abs(x - middle - bend * std::clamp(above / length, 0.0, 1.0) * belly * 0.36);
    return (above < 0 ? radius - std::hypot(off, above) : radius * (1 - above / length) - off) / belly;
  };
  const bool candle = width < 7;  // has no room for more than one tongue, which leaps
  const double reach = candle ? 1.3 - moment * 3 % 8 * 0.08 : 0.92;
  double heat = tongue(0, belly, belly, (height - belly) * reach) * 1.1;
  if (candle) return heat;
  heat = std::max(heat, (1 - std::hypot(x / (half * 0.92), up / belly - 0.9)) * 1.15);
  const int count = std::clamp(width * height / 90, 3, 8);
  constexpr double lanes[] = {-1, 0.1, 1, -0.4, 0.9, -1, 0, 0.7};
  for (int i = 0; i < count; i++) {
    double age = std::fmod(turn + double(i) / count, 1.0), lane = lanes[i];
    double radius = belly * 0.72 * (1 - age) + 0.45, length = radius * 3.2 + 1;
    double foot = belly + age * (height * (1 - 0.3 * lane * lane) - belly - 2);
    double middle = lane * aside * (0.75 + 0.6 * age - 0.3 * age * age);
    heat = std::max(heat, tongue(middle, foot, radius, std::min(length, height - foot)) * 1.15);
  }
  return heat;
}

}  // namespace

double lightOn(double x, double y, double z) {
  return (-0.48 * x - 0.62 * y + 0.62 * z) / std::max(0.001, std::sqrt(x * x + y * y + z * z));
}

int shadeIn(double light) {
  return light > 0.93 ? 5 : light > 0.68 ? 4 : light > 0.3 ? 3 : light > -0.12 ? 2 : 1;
}

unsigned chance(int x, int y, int salt) {
  unsigned value = unsigned(x) * 374761393u + unsigned(y) * 668265263u + unsigned(salt) * 2246822519u;
  value = (value ^ value >> 13) * 1274126177u;
  return value ^ value >> 16;
}

double noise(double x, double y, int salt) {
  int left = int(std::floor(x)), top = int(std::floor(y));
  auto value = [&](int dx, int dy) { return chance(left + dx, top + dy, salt) % 1000 / 999.0; };
  double u = x - left, v = y - top;
  u = u * u * (3 - 2 * u);
  v = v * v * (3 - 2 * v);
  return (value(0, 0) * (1 - u) + value(1, 0) * u) * (1 - v) + (value(0, 1) * (1 - u) + value(1, 1) * u) * v;
}

Shape::Kind Shape::called(std::string_view name) {
  auto at = std::find(std::begin(names) + 1, std::end(names), name);
  return at == std::end(names) ? None : Kind(at - std::begin(names));
}

Picture Shape::draw() const {
  int w = kind == Rod ? std::abs(width) + thick : width, h = kind == Rod ? std::abs(height) + thick : height;
  Picture picture(w, h);
  auto set = [&](int x, int y, int lightness) {
    if (picture.holds(x, y)) {
      picture.at(x, y) = inkOf(material, shade >= 0 ? shade : std::clamp(lightness, 1, 5));
    }
  };
  if (kind == Rod) {
    int steps = std::max({std::abs(width), std::abs(height), 1});
    bool steep = std::abs(height) > std::abs(width);
    for (int i = 0; i <= steps; i++) {
      int x = int(std::lround(double(width) * i / steps)), y = int(std::lround(double(height) * i / steps));
      if (width < 0) x -= width;
      if (height < 0) y -= height;
      for (int k = 0; k < thick; k++) {
        int lightness = thick == 1 ? 3 : k * 3 < thick ? 4 : k * 3 < thick * 2 ? 3 : 2;
        set(x + (steep ? k : 0), y + (steep ? 0 : k), lightness);
      }
    }
    return picture;
  }
  if (kind == Blades) {
    // Leaves that rise from one root and lean out, the light ones in front.
    int count = std::max(3, w / 3);
    for (int i = 0; i < count; i++) {
      int order = i % 2 ? count - 1 - i / 2 : i / 2;  // the outer ones first
      double side = count > 1 ? 2.0 * order / (count - 1) - 1 : 0;
      double tall = h * (1 - 0.35 * side * side - 0.2 * (chance(order, 0, seed) % 100 / 100.0));
      for (int y = 0; y < int(tall); y++) {
        double up = y / tall;
        double x = w / 2.0 + side * (w / 2.0 - 1) * (0.35 + 0.65 * up * up);
        int lightness = up > 0.8 ? 5 : up > 0.45 ? 4 : up > 0.18 ? 3 : 2;
        if (side > 0.3) lightness--;
        set(int(x), h - 1 - y, lightness);
        if (up < 0.7) set(int(x) + 1, h - 1 - y, lightness - 1);
      }
    }
    return picture;
  }
  if (kind == Bolt) {
    int x = w / 2;
    for (int y = 0; y < h; y++) {
      if (y % 4 == 0) {
        int next = 1 + int(chance(y, seed, 3) % unsigned(std::max(1, w - 2)));
        x += std::clamp(next - x, -5, 5);
      }
      int lean = (chance(y / 4, seed, 4) % 2 ? 1 : -1) * (y % 4) / 2;
      for (int k = -thick; k <= thick; k++) set(x + lean + k, y, std::abs(k) == thick ? 3 : 5);
    }
    return picture;
  }
  double rx = w / 2.0, ry = (kind == Dome ? h : h / 2.0);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      double u = (x + 0.5 - rx) / rx, v = (y + 0.5 - ry) / ry, far = u * u + v * v;
      double across = (x + 0.5) / w, down = (y + 0.5) / h;
      switch (kind) {
        case Ball:
        case Dome:
          if (far <= 1) set(x, y, lit(u, v, std::sqrt(1 - far)));
          break;
        case Lump: {
          // A flat foot, a ragged outline and facets that each look their own way.
          double low = v > 0 ? v * 0.86 : v;
          double edge = 0.84 + 0.32 * noise(std::atan2(v, u) * 2.2 + 9, 1.5, seed + 5);
          double reach = std::pow(std::abs(u), 2.4) + std::pow(std::abs(low), 2.4);
          if (reach > edge) break;
          double size = std::max(4.0, std::min(w, h) / 2.6);
          int bx = 0, by = 0;
          double best = 1e9;
          for (int cy = int(y / size) - 1; cy <= int(y / size) + 1; cy++) {
            for (int cx = int(x / size) - 1; cx <= int(x / size) + 1; cx++) {
              double px = (cx + chance(cx, cy, seed) % 100 / 100.0) * size;
              double py = (cy + chance(cx, cy, seed + 1) % 100 / 100.0) * size;
              double distance = (px - x) * (px - x) + (py - y) * (py - y);
              if (distance < best) best = distance, bx = cx, by = cy;
            }
          }
          double z = std::sqrt(std::max(0.05, 1 - std::min(1.0, reach)));
          double tilt = 0.55;
          set(x, y,
              lit(u + tilt * (chance(bx, by, seed + 2) % 100 / 50.0 - 1),
                  v + tilt * (chance(bx, by, seed + 3) % 100 / 50.0 - 1), z));
          break;
        }
        case Cone: {
          double half = std::max(0.5, w * down / 2);
          double offset = x + 0.5 - rx;
          if (std::abs(offset) <= half) set(x, y, rounded((offset + half) / (2 * half)));
          break;
        }
        case Tube:
          set(x, y, rounded(across));
          break;
        case Pipe:
          set(x, y, rounded(down));
          break;
        case Box:
          if (y < top) {
            set(x, y, y == 0 ? 5 : 4);
          } else {
            set(x, y, y == h - 1 ? 1 : x == w - 1 ? 2 : x == 0 || y == top ? 4 : 3);
          }
          break;
        case Oval:
          if (far <= 1) set(x, y, 3);
          break;
        case Ring: {
          double iu = (x + 0.5 - rx) / std::max(0.1, rx - thick),
                 iv = (y + 0.5 - ry) / std::max(0.1, ry - thick);
          if (far <= 1 && iu * iu + iv * iv > 1) set(x, y, v < -0.3 ? 4 : v > 0.4 ? 2 : 3);
          break;
        }
        case Glow:
        case Rays: {
          if (far >= 1) break;
          // A light fades evenly: in steps it would be a target of rings.
          double strength = 1 - far;
          if (kind == Rays) {
            double ray = std::pow(std::abs(std::cos(4 * std::atan2(v, u))), 1 + 8 * far);
            strength = std::max(strength * ray, 1 - 4 * far);
          }
          picture.at(x, y) = shade >= 0 ? inkOf(material, shade) : inkBetween(material, 5 * strength);
          break;
        }
        case Cloud: {
          // Round heads of several sizes on a soft foot.
          double bump = 0;
          for (int i = -1; i <= int(w / (h * 0.5)) + 1; i++) {
            double middle = (i + 0.5 + 0.5 * (chance(i, 0, seed) % 100 / 100.0 - 0.5)) * h * 0.5;
            double radius = h * (0.3 + 0.32 * (chance(i, 1, seed) % 100 / 100.0));
            double ends = std::min({1.0, middle / (h * 0.8), (w - middle) / (h * 0.8)});
            if (ends <= 0) continue;
            radius *= 0.5 + ends / 2;
            double dx = (x + 0.5 - middle) / radius;
            if (std::abs(dx) < 1) bump = std::max(bump, std::sqrt(1 - dx * dx) * radius + h * 0.3 * ends);
          }
          double below = h - y;
          if (below > bump) break;
          double depth = (bump - below) / h;
          set(x, y, depth < 0.12 ? 5 : depth < 0.34 ? 4 : down > 0.86 ? 2 : 3);
          break;
        }
        case Flame:
          if (double heat = heatOfFlame(x + 0.5 - rx, h - y - 0.5, w, h, seed); heat > 0) {
            set(x, y, heat > 0.7 ? 5 : heat > 0.44 ? 4 : heat > 0.2 ? 3 : 2);
          }
          break;
        case Stream: {
          // Long strands, two pixels wide, that run down one eighth of their length a picture.
          const int strand = x / 2, length = h > 16 ? 32 : 16;
          const int start = strand % 2 * length / 2 + int(chance(strand, 7, 1) % unsigned(length / 2));
          const int at =
              ((y + x % 2 * 2 + start - seed * length / 8) % length + length) % length * 32 / length;
          set(x, y, x == 0 || x == w - 1 ? 2 : at < 9 ? 5 : at < 16 ? 4 : at < 25 ? 3 : 2);
          break;
        }
        case Foam: {
          // Heads that bob in two rows; each throws a little shade under itself, on whoever came before it.
          const int heads = 2 * std::max(2, int(std::lround(w / (h * 0.45))));
          int lightness = std::abs(down - 0.5) < 0.14 && std::min(x, w - 1 - x) > h / 3 ? 5 : 0;
          for (int i = 0; i < heads; i++) {
            auto some = [&](int salt) { return chance(i, salt, 9) % 100 / 100.0; };
            double radius = h * (0.17 + 0.15 * some(1)),
                   bob = std::sin((seed / 8.0 + some(2)) * 6.283) * 0.06;
            double middle = std::clamp((i + 0.2 + 0.6 * some(0)) * w / heads, radius, w - radius);
            double level = h * ((i % 2 ? 0.64 : 0.34) + 0.12 * (some(3) - 0.5) + bob);
            double right = (x + 0.5 - middle) / radius, under = (y + 0.5 - level) / radius;
            double off = std::hypot(right, under);
            if (off < 1) lightness = under > 0.4 && off > 0.76 ? 4 : 5;
          }
          if (lightness) set(x, y, lightness);
          break;
        }
        case Puff: {
          // Seven balls that fly apart, first growing, then fading.
          constexpr double sizes[] = {0.34, 0.5, 0.56, 0.52, 0.42, 0.33, 0.25, 0.18, 0.12, 0.07};
          int moment = std::clamp(seed, 0, 9);
          double away = std::min(0.72, 0.1 + moment * 0.11), best = 0;
          int lightness = 0;
          for (int i = 0; i < 7; i++) {
            double angle = i * 1.05 + 0.3 * (i % 2), reach = i == 6 ? 0 : away * (i % 2 ? 1 : 0.84);
            double size = sizes[moment] * (i % 3 ? 0.85 : 1) * (i == 6 && moment > 3 ? 0 : 1);
            double dx = (u - reach * std::cos(angle)) / std::max(size, 0.01);
            double dy = (v - reach * std::sin(angle)) / std::max(size, 0.01), inside = 1 - dx * dx - dy * dy;
            if (inside > best) best = inside, lightness = lit(dx, dy, std::sqrt(inside)) + 1;
          }
          if (lightness) set(x, y, std::max(lightness, 2));
          break;
        }
        case Sweep: {
          // Its thickest place is right behind the blade; both ends are points on the outer edge.
          constexpr double turn = 2 * 3.14159265, length = turn * 0.33, tip = length * 0.35;
          double behind = std::atan2(v, u) - turn / 8 * (1 - seed);
          behind -= turn * std::floor(behind / turn);
          double wide = behind < length ? thick * std::pow(1 - behind / length, 0.6) / rx : 0;
          if (behind < tip) wide *= std::pow(std::sin(turn / 4 * behind / tip), 0.6);
          double edge = (1 - std::sqrt(far)) / std::max(wide, 0.001);
          if (wide > 0 && edge >= 0 && edge < 1) set(x, y, edge < 0.45 ? 5 : edge < 0.8 ? 4 : 3);
          break;
        }
        case Flag: {
          double wave = std::sin(across * 6 - seed * 3.14159 / 4),
                 lift = across * wave * std::min(3.0, h * 0.14);
          double room = std::min(3.0, h * 0.14), inside = (y - room - lift) / std::max(1.0, h - 2 * room);
          if (inside < 0 || inside >= 1) break;
          double slope = std::cos(across * 6 - seed * 3.14159 / 4);
          set(x, y, slope > 0.5 ? 4 : slope < -0.5 ? 2 : 3);
          break;
        }
        default:
          break;
      }
    }
  }
  return picture;
}
