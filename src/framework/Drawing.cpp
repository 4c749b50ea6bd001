/*
 * Records sprites, clears, changes of target and effects as a list of commands, and hands them to
 * a canvas in one go. begin and end enclose a run; closeRun gives its commands their place in the
 * order of playback, sorted by depth if the run asks for it. replay walks that order, gathers
 * sprites that look alike into batches, and empties the lists for the next picture.
 */
#include "framework/Drawing.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <utility>

#include "platform/Window.h"

namespace {

Channels channels(Color colour) {
  auto part = [](int channel) { return float(std::clamp(channel, 0, 255)) / 255; };
  return {part(colour.R), part(colour.G), part(colour.B), part(colour.A)};
}

// The bits of a float, so that as numbers they have its order. What is no number counts as 0.
std::uint32_t sortable(float depth) {
  auto bits = std::bit_cast<std::uint32_t>(depth == depth ? depth + 0.f : 0.f);
  // The bits of a negative float grow as it falls, so they are all flipped; the others get the top
  // bit and so come above: -1 gives 0x407FFFFF, 1 gives 0xBF800000.
  return bits >> 31 ? ~bits : bits | 0x80000000u;
}

}  // namespace

Drawing& Drawing::current() {
  static Drawing drawing;
  return drawing;
}

void Drawing::begin(SpriteSortMode mode, BlendState state, const Matrix& moved) {
  // Has to come while sorted still has its old value, so that a clear or a new target recorded
  // before Begin is not sorted in among the sprites of this run.
  closeRun();
  sorted = mode == SpriteSortMode::FrontToBack;
  blend = state;
  transform = moved;
  open = true;
}

void Drawing::end() {
  closeRun();
  sorted = open = false;
  blend = BlendState::AlphaBlend;
}

// Things of equal depth keep their order, as the key ends in their number.
void Drawing::closeRun() {
  // Each earlier command has its one entry, so this is also the number of the first command
  // without one.
  std::size_t first = order.size();
  for (std::size_t i = first; i < commands.size(); ++i) {
    order.push_back(std::uint64_t(sorted ? sortable(commands[i].depth) : 0) << 32 | i);
  }
  if (sorted) sortFrom(first);
  // An effect ends with its run: an empty paint is added after the sorting, so that it stays
  // behind all the run's sprites.
  if (!hasEffect) return;
  hasEffect = false;
  effects.push_back({});
  add(Kind::Effect);
  order.push_back(commands.size() - 1);
}

// By the upper half of each entry, a few bits at a time from the lowest on: thousands of sprites a frame take
// a fifth of the time that comparing them would.
void Drawing::sortFrom(std::size_t first) {
  constexpr int Bits = 11, Digits = 1 << Bits;
  spare.resize(order.size());
  // Three rounds, at bits 32, 43 and 54, cover the upper half; the last has only 10 bits left.
  for (int shift = 32; shift < 64; shift += Bits) {
    std::uint32_t next[Digits] = {};
    for (std::size_t i = first; i < order.size(); ++i) ++next[order[i] >> shift & (Digits - 1)];
    std::uint32_t place = std::uint32_t(first);
    // Turns counts into first places: with first at 10, counts of 2, 0 and 3 become 10, 12 and 12.
    for (std::uint32_t& count : next) count = std::exchange(place, place + count);
    // Going upwards keeps entries with equal bits in the order of the round before, without which
    // the work on the lower bits would be lost.
    for (std::size_t i = first; i < order.size(); ++i)
      spare[next[order[i] >> shift & (Digits - 1)]++] = order[i];
    std::copy(spare.begin() + long(first), spare.end(), order.begin() + long(first));
  }
}

Drawing::Command& Drawing::add(Kind kind) {
  commands.emplace_back().kind = kind;
  return commands.back();
}

void Drawing::into(RenderTarget2D* target) {
  add(Kind::Target).texture = target;
  farEdge = float(target ? 1280 : std::max({1280, Window::width(), Window::height()}));
}

void Drawing::clear(Color colour) { add(Kind::Clear).colour = channels(colour); }

void Drawing::apply(const Paint& effect) {
  effects.push_back(effect);
  add(Kind::Effect);
  hasEffect = true;
}

// A tint with straight alpha only has to be multiplied by it, as all textures are already.
Channels Drawing::tint(Color colour) const {
  Channels tint = channels(colour);
  if (blend == BlendState::NonPremultiplied)
    tint = {tint.r * tint.a, tint.g * tint.a, tint.b * tint.a, tint.a};
  return tint;
}

void Drawing::sprite(Texture& texture, const DrawCall& call) {
  Channels colour = tint(call.colour);
  if (colour == Channels{} || !call.size.X || !call.size.Y) return;
  float width = call.scale * call.stretch.X, height = call.scale * call.stretch.Y;
  if (int(call.effects) & int(SpriteEffects::FlipHorizontally)) width = -width;
  if (int(call.effects) & int(SpriteEffects::FlipVertically)) height = -height;
  float c = 1, s = 0;
  if (call.rotation != 0) c = std::cos(call.rotation), s = std::sin(call.rotation);
  // Scales and turns about the origin, then moves to a whole pixel, and applies the run's
  // transform last.
  Matrix place = transform * Matrix{width * c, -height * s, std::trunc(call.at.X),
                                    width * s, height * c,  std::trunc(call.at.Y)};

  float left = -call.origin.X, top = -call.origin.Y;
  float right = left + float(call.size.X), bottom = top + float(call.size.Y);
  Vector2 at[] = {place * Vector2{left, top}, place * Vector2{right, top}, place * Vector2{left, bottom},
                  place * Vector2{right, bottom}};
  auto [minX, maxX] = std::minmax({at[0].X, at[1].X, at[2].X, at[3].X});
  auto [minY, maxY] = std::minmax({at[0].Y, at[1].Y, at[2].Y, at[3].Y});
  // Asked this way round, a position that is no number fails the test too and is dropped.
  if (!(maxX >= 0 && maxY >= 0 && minX <= farEdge && minY <= farEdge)) return;

  float u = float(call.cell.X) / float(texture.Width), v = float(call.cell.Y) / float(texture.Height);
  float uEnd = float(call.cell.X + call.cell.Width) / float(texture.Width);
  float vEnd = float(call.cell.Y + call.cell.Height) / float(texture.Height);
  commands.push_back({Kind::Sprite,
                      blend == BlendState::Additive ? Material::Additive : Material::Premultiplied,
                      call.depth,
                      &texture,
                      colour,
                      {{at[0].X, at[0].Y, u, v},
                       {at[1].X, at[1].Y, uEnd, v},
                       {at[2].X, at[2].Y, u, vEnd},
                       {at[3].X, at[3].Y, uEnd, vEnd}}});
}

// Neighbours that only differ in their places are drawn at once.
void Drawing::replay(Canvas& canvas) {
  closeRun();
  Paint paint, effect;
  auto draw = [&] {
    if (!batch.empty()) canvas.quads(paint, batch);
    batch.clear();
  };
  std::size_t nextEffect = 0;
  for (std::uint64_t entry : order) {
    const Command& command = commands[entry & 0xFFFFFFFF];
    if (command.kind == Kind::Sprite) {
      bool special = effect.material != Material::Premultiplied;
      Material material = special ? effect.material : command.material;
      // The light and amount of an effect need no comparing, as an effect command empties the
      // batch itself.
      if (command.texture != paint.texture || command.colour != paint.tint || material != paint.material ||
          batch.size() == Canvas::MostQuads * 4)
        draw();
      if (batch.empty()) {
        paint = effect;
        paint.material = material;
        paint.texture = command.texture;
        paint.tint = command.colour;
      }
      batch.insert(batch.end(), std::begin(command.corners), std::end(command.corners));
      continue;
    }
    // A target, clear or effect applies to what follows, so the sprites before it have to be drawn
    // first.
    draw();
    if (command.kind == Kind::Target) canvas.into(static_cast<RenderTarget2D*>(command.texture));
    if (command.kind == Kind::Clear) canvas.clear(command.colour);
    // The next in line is the right one, since all effect commands have depth 0 and so keep their
    // order when sorted.
    if (command.kind == Kind::Effect) effect = effects[nextEffect++];
  }
  draw();
  commands.clear();
  order.clear();
  effects.clear();
}
