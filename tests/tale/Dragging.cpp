/*
 * Brings a block to a given spot along straight legs. plan looks for a route whose legs straight
 * finds clear for both the block and her. drag then carries them out one by one: she walks to the
 * handle, takes hold with A and steers until the block is at the end of the leg. A leg that fails
 * gives false, and the next call plans anew from where the block has come to rest.
 */
#include "tale/Deeds.h"

// Blocks that she takes hold of: she pushes one away from her or pulls it after her, straight on.
namespace tale {

namespace dragging {

constexpr float Exact = 4;

struct Pull {
  Vector2 from, to;
  int hold;  // the way she faces meanwhile
};

Rectangle boxAt(Rectangle box, Vector2 middle) {
  return {middle.X - box.Width / 2.f, middle.Y - box.Height / 2.f, box.Width, box.Height};
}

bool isFree(Rectangle box, const Thing* block) {
  for (const Thing* each : level().LevelObjects)
    if (each != block && each->Alive && each->Collidable && each->GetRectangle().Intersects(box))
      return false;
  for (const Rectangle scenery : level().Coll_Anims)
    if (scenery.Intersects(box)) return false;
  for (int x = box.X / 64; x <= (box.X + box.Width) / 64; ++x)
    for (int y = box.Y / 64; y <= (box.Y + box.Height) / 64; ++y)
      if (level().Grid_Collision.at(y, x) != ground::Floor) return false;
  return true;
}

// Where she stands to hold it that way.
Vector2 handle(const Thing* block, Vector2 at, int facing) {
  const Rectangle box = block->GetRectangle(), her = raze().GetRectangle();
  const Vector2 reach{(box.Width + her.Width) / 2.f, (box.Height + her.Height) / 2.f};
  return at - Vector2{ahead(facing).X * reach.X, ahead(facing).Y * reach.Y};
}

std::optional<Pull> straight(const Thing* block, Vector2 from, Vector2 to) {
  // Both ends must be free, and so must one box over the whole stretch between them: a block 64
  // wide that moves 100 to the right needs 164.
  const auto swept = [&](Rectangle box, Vector2 begin, Vector2 end) {
    return isFree(boxAt(box, begin), block) && isFree(boxAt(box, end), block) &&
           isFree(boxAt({0, 0, box.Width + toInt(std::abs(end.X - begin.X)),
                         box.Height + toInt(std::abs(end.Y - begin.Y))},
                        (begin + end) / 2),
                  block);
  };
  if (!swept(block->GetRectangle(), from, to)) return {};
  const int way = facingOf(to - from);
  // Pushing is tried first, then pulling: she faces the way it goes or the opposite one, and needs
  // a clear stretch of her own.
  for (const int hold : {way, opposite(way)})
    if (swept(raze().GetRectangle(), handle(block, from, hold), handle(block, to, hold)))
      return Pull{from, to, hold};
  return {};
}

// Round two corners at most, by the shortest detour.
std::vector<Pull> plan(const Thing* block, Vector2 to) {
  constexpr float Step = 16, Furthest = 480;
  const Vector2 from = middle(block);
  // The detour runs 0, 16, -16, 32, -32 and so on to 480 each side, so the first clear plan has
  // the smallest one.
  for (float aside = 0; aside <= Furthest; aside = aside > 0 ? -aside : Step - aside)
    for (const bool acrossFirst : {true, false}) {
      const float turn = acrossFirst ? from.X + aside : from.Y + aside;
      const Vector2 corners[] = {from, acrossFirst ? Vector2{turn, from.Y} : Vector2{from.X, turn},
                                 acrossFirst ? Vector2{turn, to.Y} : Vector2{to.X, turn}, to};
      std::vector<Pull> pulls;
      bool isClear = true;
      for (int i = 0; i < 3 && isClear; ++i) {
        if (Vector2::Distance(corners[i], corners[i + 1]) < Exact) continue;
        const std::optional<Pull> pull = straight(block, corners[i], corners[i + 1]);
        // Later handles lie beside places the block has yet to reach, so only the first is tested
        // for a walk.
        isClear = pull && (i > 0 || canWalk(near(handle(block, corners[i], pull->hold), 20)));
        if (isClear) pulls.push_back(*pull);
      }
      if (isClear) return pulls;
    }
  return {};
}

}  // namespace dragging

bool drag(Thing* block, Vector2 to) {
  using namespace dragging;
  fightNear(400);
  for (const Pull& pull : plan(block, to)) {
    if (!walk(before(block->GetRectangle(), pull.hold))) return false;
    face(middle(block));
    hold(buttonFor(pull.hold), 8);
    lean(A, true);
    tick(10);
    while (raze().DraggingObject && Vector2::Distance(middle(block), pull.to) > Exact) {
      const Vector2 before = middle(block);
      // She and the block move as one, so her feet aim as far on as the block still has to go.
      steer(feet() + pull.to - before, 2);
      tick(4);
      if (middle(block) == before) break;
    }
    stop();
    lean(A, false);
    tick(10);
    if (Vector2::Distance(middle(block), pull.to) > 2 * Exact) return false;  // it was held up: another way
  }
  // With an empty plan this is true only if the block was there already.
  return Vector2::Distance(middle(block), to) <= 2 * Exact;
}

}  // namespace tale
