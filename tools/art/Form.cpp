#include "art/Form.h"

#include <algorithm>
#include <cmath>

#include "art/Shapes.h"
#include "art/Slips.h"
#include "art/Text.h"

namespace {

using Curve = std::vector<Form::Point>;

constexpr int farthest = 2048;  // between two points

double distance(const Form::Point& a, const Form::Point& b) { return std::hypot(a.x - b.x, a.y - b.y); }

// Through all points, in steps of half a pixel or less.
Curve smooth(const Curve& points, bool closed) {
  int count = int(points.size());
  auto at = [&](int i) { return points[closed ? (i + count) % count : std::clamp(i, 0, count - 1)]; };
  // Where the curve heads in a point, one pixel long; nowhere in a corner.
  auto heading = [&](int i) {
    double length = at(i).corner ? 0 : distance(at(i - 1), at(i + 1));
    if (length == 0) return Form::Point{};
    return Form::Point{(at(i + 1).x - at(i - 1).x) / length, (at(i + 1).y - at(i - 1).y) / length};
  };
  Curve curve;
  for (int i = 0; i < count - !closed; i++) {
    Form::Point from = at(i), to = at(i + 1), out = heading(i), in = heading(i + 1);
    double length = distance(from, to);
    for (int step = 0, steps = 1 + int(length * 3); step < steps; step++) {
      double t = double(step) / steps, far = t * t * (3 - 2 * t);
      double leaves = t * (1 - t) * (1 - t) * length, comes = t * t * (t - 1) * length;
      curve.push_back({std::lerp(from.x, to.x, far) + out.x * leaves + in.x * comes,
                       std::lerp(from.y, to.y, far) + out.y * leaves + in.y * comes,
                       std::lerp(from.width, to.width, t)});
    }
  }
  curve.push_back(at(closed ? 0 : count - 1));
  return curve;
}

// Its end becomes pointed, like a feather's.
void taper(Curve& limb, double length) {
  double left = 0;
  for (size_t i = limb.size() - 1; i > 0 && left < length; i--) {
    limb[i].width = std::max(1.0, limb[i].width * std::sqrt(left / length));
    left += distance(limb[i], limb[i - 1]);
  }
}

// What is known of every pixel of a form.
class Relief {
 public:
  struct Spot {
    bool inside = false;
    double height = 0;
    double along = 0, off = farthest;  // the nearest place on the curve, and how far it is
    double across = 0;                 // the same for the grain
  };

  Relief(const Curve& curve, int margin) {
    double minX = farthest, minY = farthest, maxX = -farthest, maxY = -farthest;
    for (const Form::Point& point : curve) {
      minX = std::min(minX, point.x - point.width / 2), maxX = std::max(maxX, point.x + point.width / 2);
      minY = std::min(minY, point.y - point.width / 2), maxY = std::max(maxY, point.y + point.width / 2);
    }
    left = int(std::floor(minX)) - margin, top = int(std::floor(minY)) - margin;
    width = int(std::ceil(maxX)) + margin - left, height = int(std::ceil(maxY)) + margin - top;
    spots.resize(size_t(width) * height);
  }

  int left, top, width, height;
  Spot& at(int x, int y) { return spots[size_t(y) * width + x]; }
  bool inside(int x, int y) { return x >= 0 && y >= 0 && x < width && y < height && at(x, y).inside; }

  void fill(const Curve& outline) {
    for (int y = 0; y < height; y++) {
      double level = top + y + 0.5;
      std::vector<double> crossings;
      for (size_t i = 1; i < outline.size(); i++) {
        const Form::Point &a = outline[i - 1], &b = outline[i];
        if ((a.y < level) == (b.y < level)) continue;
        crossings.push_back(std::lerp(a.x, b.x, (level - a.y) / (b.y - a.y)) - left);
      }
      for (int x = 0; x < width; x++) {
        at(x, y).inside = std::ranges::count_if(crossings, [&](double at) { return at < x + 0.5; }) % 2;
      }
    }
  }

  // Where a limb is thinner than two pixels, it is a line without doubled corners.
  void thicken(const Curve& middle) {
    std::vector<std::pair<int, int>> line;
    for (const Form::Point& point : middle) {
      if (point.width >= 2)
        near(point, point.width / 2, [](Spot& spot, double, double) { spot.inside = true; });
      std::pair pixel{int(std::floor(point.x)) - left, int(std::floor(point.y)) - top};
      if (size_t count = line.size(); count > 1 && std::abs(line[count - 2].first - pixel.first) < 2 &&
                                      std::abs(line[count - 2].second - pixel.second) < 2) {
        line.pop_back();
      }
      if (line.empty() || line.back() != pixel) line.push_back(pixel);
    }
    for (auto [x, y] : line) at(x, y).inside = true;
  }

  // Across a limb the distance has a sign and grows as it tapers, so that its furrows run together.
  void measure(const Curve& curve, bool limb) {
    double along = 0, widest = std::ranges::max(curve, {}, &Form::Point::width).width;
    for (size_t i = 1; i < curve.size(); i++) {
      const Form::Point &from = curve[i - 1], &point = curve[i];
      along += distance(from, point);
      double reach = limb ? point.width / 2 + 1 : std::min(width, height) / 2.0;
      near(point, reach, [&](Spot& spot, double x, double y) {
        double off = std::sqrt(x * x + y * y);
        if (off >= spot.off) return;
        spot.off = off;
        double side = (point.x - from.x) * y < (point.y - from.y) * x ? -1 : 1;
        spot.along = along;
        spot.across = limb ? off * side * std::sqrt(widest / point.width) : off;
      });
    }
  }

  // Each pixel rises a little above its neighbours until all are at rest: a circle becomes a ball.
  void inflate(int bevel) {
    double stiffness = 4 + (bevel ? 4.0 / (bevel * bevel) : 0);
    int rounds = 20 + (bevel ? std::min(6 * bevel, std::min(width, height)) : std::min(width, height));
    double haste = 2 / (1 + 5.0 / rounds);
    for (int round = 0; round < 2 * rounds; round++) {
      each([&](Spot& spot, int x, int y) {
        double around = at(x - 1, y).height + at(x + 1, y).height + at(x, y - 1).height + at(x, y + 1).height;
        spot.height += haste * ((around + 4) / stiffness - spot.height);
      });
    }
    for (Spot& spot : spots) spot.height = std::sqrt(std::max(0.0, spot.height));
  }

  // From -1 to 1. The slope is taken over three rows, which hides the steps of the outline.
  double light(int x, int y) {
    double right = 0, down = 0;
    for (int i = -1; i <= 1; i++) {
      right += (at(x - 1, y + i).height - at(x + 1, y + i).height) / 6;
      down += (at(x + i, y - 1).height - at(x + i, y + 1).height) / 6;
    }
    return lightOn(right, down, 1);
  }

  void each(auto visit) {
    for (int y = 0; y < height; y++) {
      for (int x = 0; x < width; x++) {
        if (at(x, y).inside) visit(at(x, y), x, y);
      }
    }
  }

 private:
  void near(const Form::Point& point, double reach, auto visit) {
    int fromX = std::max(0, int(point.x - left - reach)),
        toX = std::min(width - 1, int(point.x - left + reach));
    int fromY = std::max(0, int(point.y - top - reach)),
        toY = std::min(height - 1, int(point.y - top + reach));
    for (int y = fromY; y <= toY; y++) {
      for (int x = fromX; x <= toX; x++) {
        double offX = left + x + 0.5 - point.x, offY = top + y + 0.5 - point.y;
        if (offX * offX + offY * offY < reach * reach) visit(at(x, y), offX, offY);
      }
    }
  }

  std::vector<Spot> spots;
};

// How much light the grain adds or takes: a furrow that comes and goes, and a bright ridge beside it.
double grained(const Form& form, const Relief::Spot& spot) {
  double apart = form.grain, across = spot.across;
  if (form.kind == Form::Limb)
    across += apart * 1.5 * noise(spot.along / apart / 4, across / apart / 1.5, form.seed);
  double strip = std::floor(across / apart), within = across - strip * apart;
  double deep = noise(spot.along / apart / 2.5, strip * 3, form.seed + 1);
  if (deep < 0.25) return 0;
  return within < 0.5 + deep * apart / 4 ? -0.55 : deep * (0.4 - 0.55 * within / apart);
}

// A shade that touches no other pixel of its kind goes: every shade lies in clusters.
void tidy(Picture& picture) {
  const Picture before = picture;
  for (int y = 0; y < picture.height; y++) {
    for (int x = 0; x < picture.width; x++) {
      Ink own = before.ink(x, y), other = Empty;
      int alike = 0;
      for (int i = 0; i < 9; i++) {
        Ink beside = before.ink(x + i % 3 - 1, y + i / 3 - 1);
        alike += beside == own;
        if (i % 2 && beside != Empty) other = beside;
      }
      if (own != Empty && alike == 1 && other != Empty) picture.at(x, y) = other;
    }
  }
}

// Where the pieces of a coat lie, the lowest first. The rows sag where the form bulges.
std::vector<std::pair<int, int>> places(const Form& form, const Curve& curve, Relief& relief) {
  std::vector<std::pair<int, int>> found;
  auto add = [&](int x, int y) {
    if (form.seed) {
      unsigned luck = chance(x, y, form.seed);
      x += int(luck % unsigned(form.stepX / 3 * 2 + 1)) - form.stepX / 3;
      y += int(luck / 64 % unsigned(form.stepY / 3 * 2 + 1)) - form.stepY / 3;
    }
    found.emplace_back(x, y);
  };
  if (form.kind == Form::Limb) {
    double gone = form.stepX;
    for (size_t i = 0; i < curve.size(); i++) {
      if (i) gone += distance(curve[i - 1], curve[i]);
      if (gone < form.stepX) continue;
      gone -= form.stepX;
      add(int(std::floor(curve[i].x)) - relief.left, int(std::floor(curve[i].y)) - relief.top);
    }
    return found;
  }
  for (int y = relief.height - 1, row = 0; y >= 0; y -= form.stepY, row++) {
    int first = (farthest * form.stepX - relief.left + row * (form.stepX / 2)) % form.stepX;
    for (int x = first; x < relief.width; x += form.stepX) {
      int sagged = y + int(relief.at(x, y).height / 5);
      if (relief.inside(x, sagged)) add(x, sagged);
    }
  }
  return found;
}

}  // namespace

Form::Kind Form::called(std::string_view name) {
  return name == "form" ? Closed : name == "limb" ? Limb : None;
}

bool Form::read(std::string_view word) {
  if (word == "mirror") return mirror = true;
  size_t star = word.find('*');
  if (star == word.npos) {
    bool corner = word.ends_with('!');
    word.remove_suffix(corner);
    int x, y, width = points.empty() ? 1 : int(points.back().width);
    if (!numbers(word, ",", {&x, &y}) && !numbers(word, ",,", {&x, &y, &width})) return false;
    points.push_back({double(x), double(y), double(width), corner});
    return std::max({std::abs(x), std::abs(y), width}) < farthest / 2 && width > 0;
  }
  std::string_view name = word.substr(0, star), value = word.substr(star + 1);
  if (name == "coat") return !(coat = value).empty();
  if (name == "every") return numbers(value, ",", {&stepX, &stepY}) || number(value, stepX);
  if (name == "shades") return numbers(value, ",", {&darkest, &lightest});
  if (name == "shade") return number(value, darkest) && number(value, lightest);
  const std::pair<std::string_view, int*> plain[] = {
      {"light", &light}, {"bevel", &bevel}, {"grain", &grain}, {"seed", &seed}, {"taper", &tapered}};
  for (auto [called, into] : plain) {
    if (name == called) return number(value, *into);
  }
  return false;
}

std::string Form::fault() const {
  if (material < 0) return "has no material";
  if (points.size() < (kind == Limb ? 2 : 3)) return "has too few points";
  bool good = darkest >= 0 && darkest <= lightest && lightest <= 5 && std::min(bevel, grain) >= 0 &&
              std::min(stepX, stepY) > 0 && std::max({stepX, stepY, bevel}) < farthest;
  return good ? "" : "has a number out of range";
}

Drawing Form::draw(bool flip, const std::vector<Drawing>& coats) const {
  // An outline runs between the pixels, a limb through their middles.
  Curve all = points;
  for (Point& point : all) {
    if (kind == Limb) point.x += 0.5, point.y += 0.5;
    if (flip) point.x = -point.x;
  }
  for (size_t i = mirror ? all.size() : 0; i-- > 0;) {
    if (Point other = all[i]; std::abs(other.x) > 0.5) other.x = -other.x, all.push_back(other);
  }
  Curve curve = smooth(all, kind == Closed);
  if (kind == Limb) taper(curve, tapered);
  int margin = 2;
  for (const Drawing& one : coats) margin = std::max({margin, one.picture.width + 2, one.picture.height + 2});
  Relief relief(curve, margin);
  if (kind == Limb) {
    relief.thicken(curve);
  } else {
    relief.fill(curve);
  }
  if (grain) relief.measure(curve, kind == Limb);
  if (darkest != lightest || !coats.empty()) relief.inflate(bevel);

  Picture body(relief.width, relief.height);
  relief.each([&](const Relief::Spot& spot, int x, int y) {
    double lightness = relief.light(x, y) + light / 100.0 + (grain ? grained(*this, spot) : 0);
    body.at(x, y) = inkOf(material, std::clamp(shadeIn(lightness), darkest, lightest));
  });
  tidy(body);
  Drawing result = {body, -relief.left, -relief.top};
  if (coats.empty()) return result;
  for (auto [x, y] : places(*this, curve, relief)) {
    if (body.ink(x, y) == Empty && kind == Closed) continue;
    const Drawing& one = coats[chance(x, y, seed + 2) % coats.size()];
    int shade = body.ink(x, y) == Empty ? (darkest + lightest + 1) / 2 : shadeOf(body.ink(x, y));
    result.picture.draw(one.picture.shaded(shade - 3), x - one.x, y - one.y);
  }
  return result;
}
