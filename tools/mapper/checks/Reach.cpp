/*
 * Works out where the heroine can stand to use things, pass doors, cross edges and jump, and
 * answers in the numbered parts of a Footing. Nothing here changes the footing or reports a slip:
 * the callers get sets of parts, jumps or Footing::None and draw their own conclusions. The
 * functions turn an object's box and properties into points or strips and ask the footing which
 * parts lie there. jumpsAt chooses between hook and hop, and doorstepOf and partInside find where
 * she arrives.
 */
#include "mapper/checks/Reach.h"

namespace {

constexpr int Grain = Footing::Grain, HalfWidth = Footing::HalfWidth, HalfDepth = Footing::HalfDepth;

// In pixels. Less than her half width inside a wall, the game pushes her out of it.
constexpr int Leeway = 6, WalksIn = 8;
constexpr int ShortestCast = 20, LongestCast = 64, LongestHook = 92;

// The places at which her box touches this one, or nearly.
Box touching(Box box) { return box.grown(HalfWidth + Grain, HalfDepth + Grain); }

// One pixel wider than the box on both sides, and just deep enough for her middle when she stands
// against its lower side.
Box below(Box box) { return {box.left - 1, box.bottom, box.right + 1, box.bottom + HalfDepth + Grain}; }

// A side is the same as a direction of the game, which counts from 1.
Side sideOf(int direction) { return Side((direction + 3) & 3); }

// A point of the box's side that she meets on her way towards it, so far from that side's middle.
std::pair<int, int> faceOf(Box box, Side towards, int aside) {
  // Going north she meets the lower side, going east the left one.
  if (towards == North || towards == South)
    return {box.middleX() + aside, towards == North ? box.bottom : box.top};
  return {towards == West ? box.right : box.left, box.middleY() + aside};
}

std::set<Jump> pullsTo(Box post, const Footing& footing) {
  constexpr int Short[] = {8, 12, 10, 12};  // how far before it she may be set down, by her direction
  std::set<Jump> jumps;
  for (Side towards : {North, East, South, West}) {
    const auto [right, down] = Steps[towards];
    for (int aside = -Leeway; aside <= Leeway; aside += Grain) {
      const auto [x, y] = faceOf(post, towards, aside);
      const int landX = x - right * Short[towards], landY = y - down * Short[towards];
      // A landing place without footing is kept only for a pull straight at the middle that ends
      // over a pit. The jump then has None as its goal.
      const int to = footing.partAt(landX, landY);
      // Who only grazes the post has herself to blame.
      if (to == Footing::None && (aside != 0 || footing.groundAt(landX, landY) != Footing::Pit)) continue;
      // Steps back from the post, so the first thing that stops the hook ends the search: nothing
      // farther away can reach past it.
      for (int far = Grain; far <= LongestHook; far += Grain) {
        const int fromX = x - right * far, fromY = y - down * far;
        if (footing.stopsHook(fromX, fromY)) break;
        // She must start beyond the landing place. Going east to a face at 200 she lands at 188,
        // so she starts to the left of 188 and no farther off than 108.
        if (far <= Short[towards] || footing.groundAt(fromX, fromY) != Footing::Dry) continue;
        const int from = footing.partAt(fromX, fromY);
        // A pull within one part gains nothing. The many starting points in the same part fall
        // together in the set.
        if (from != to && !footing.isTrestle(fromX, fromY)) jumps.insert({from, to, towards, true});
      }
    }
  }
  return jumps;
}

std::set<Jump> hopsFrom(const Placed& ledge, const Footing& footing) {
  // First row for small ledges, second for big ones, each by direction: a small one to the south
  // carries her 28 pixels, a big one 42.
  constexpr int Lengths[2][4] = {{21, 21, 28, 21}, {28, 31, 42, 31}};
  const Side towards = sideOf(numberOf(ledge, "IDNumber", 1));
  const std::string* big = find(ledge.properties, "FRbigone");
  const int length = Lengths[big && (*big == "True" || *big == "true")][towards];
  const auto [right, down] = Steps[towards];
  // She touches it, with her whole width, and the ground lets her no further.
  const Box places = boxOf(ledge).grown(right ? HalfWidth : -HalfWidth, right ? -HalfDepth : HalfDepth);
  std::set<Jump> jumps;
  // Tries every pixel at which she can touch the ledge. Only those count where a step of Grain
  // onwards leaves her part, so that she is really at its edge.
  for (int y = places.top; y <= places.bottom; y++) {
    for (int x = places.left; x <= places.right; x++) {
      const int from = footing.partAt(x, y), to = footing.partAt(x + right * length, y + down * length);
      if (from != Footing::None && to != Footing::None &&
          footing.partAt(x + right * Grain, y + down * Grain) != from)
        jumps.insert({from, to, towards, false});
    }
  }
  return jumps;
}

// So far from an edge, and so far along it.
int partFromEdge(const Footing& footing, Side edge, int in, int along) {
  if (edge == North || edge == South) return footing.partAt(along, edge == North ? in : footing.height - in);
  return footing.partAt(edge == West ? in : footing.width - in, along);
}

// The upper edge lies half a cell inside the level.
int insetOf(Side edge) { return edge == North ? CellSize / 2 : 0; }

// Whether she gets to the door's back on either side of where it takes her.
bool letsHerPast(Box door, Box taken, Side faces, int part, const Footing& footing) {
  // Gathers the parts in a thin strip along the door's back, to the left and right of the box that
  // takes her, or above and below it for a door facing sideways. She gets past if her own part is
  // among them.
  std::set<int> beside;
  if (faces == North || faces == South) {
    const int back = faces == South ? door.top : door.bottom - Grain;
    beside = footing.partsIn({door.left - HalfWidth, back, taken.left, back + Grain});
    beside.merge(footing.partsIn({taken.right, back, door.right + HalfWidth, back + Grain}));
  } else {
    const int back = faces == East ? door.left : door.right - Grain;
    beside = footing.partsIn({back, door.top - HalfDepth, back + Grain, taken.top});
    beside.merge(footing.partsIn({back, taken.bottom, back + Grain, door.bottom + HalfDepth}));
  }
  return beside.contains(part);
}

}  // namespace

bool isChest(const Placed& thing) { return thing.name == "Chest" || thing.name == "Chest_Small"; }

std::vector<Box> banksOf(const Placed& spot) {
  // Each strip is as wide as the spot, because the line flies straight. It begins 20 pixels from
  // the middle and ends 64 beyond the box.
  const Box box = boxOf(spot), far = box.grown(LongestCast, LongestCast);
  return {{far.left, box.top, box.middleX() - ShortestCast, box.bottom},
          {box.middleX() + ShortestCast, box.top, far.right, box.bottom},
          {box.left, far.top, box.right, box.middleY() - ShortestCast},
          {box.left, box.middleY() + ShortestCast, box.right, far.bottom}};
}

// No value means that she needn't reach the object; a value with empty parts means that she should
// but can't, and otherwise says why.
std::optional<Use> useOf(const Placed& object, const Footing& footing) {
  const Box box = boxOf(object);
  const std::string& name = object.name;
  Use use;
  if (isChest(object) || name == "FrogStatue") {
    use = {footing.partsIn(below(box)), "has no free place below it"};
  } else if (name == "NPC" || name == "NPC_2") {
    if (numberOf(object, name == "NPC" ? "talkP1" : "NPC2talkP1") <= 0) return {};  // has nothing to say
    use = {footing.partsIn(box.grown(HalfWidth + 7, HalfDepth + 7)), "can't be faced"};
  } else if (name == "Sign" || name == "ShopItem" || name == "WishingWell") {
    use = {footing.partsIn(box.grown(HalfWidth - 1, HalfDepth - 1)), "can't be faced"};
  } else if (name == "BuriedTreasure") {
    // The hole is half a cell below her.
    use = {footing.partsIn({box.left, box.top - 8, box.right, box.bottom - 8}), "has no place to dig from"};
  } else if (name == "FishingSpot") {
    use.otherwise = "must lie in deep water, in a line with a bank at most 4 cells away";
    // Off deep water no bank is even looked for, so parts stays empty and the one message covers
    // both failures.
    if (footing.groundAt(box.middleX(), box.middleY()) == Footing::Water)
      for (Box bank : banksOf(object)) use.parts.merge(footing.partsIn(bank));
  } else if (name == "PickUpItem" || name == "PickUp_Random" || name == "HeartQuarter_PU" ||
             name == "PickUpableGeneric" || name == "AlchemyPot" || name == "BalloonStand" ||
             name == "Portal") {
    use = {footing.partsIn(touching(box)), "has no free place beside it"};
  } else {
    return {};
  }
  // She can't use things while swimming, so parts of water are dropped last, for all kinds alike.
  // This may leave none.
  std::erase_if(use.parts, [&](int part) { return footing.parts[size_t(part)] == Footing::Water; });
  return use;
}

Doorstep doorstepOf(const Placed& door, const Footing& footing) {
  constexpr int FromAbove = 4, Pad = 7;
  if (door.name == "MineGate") return {footing.partAt(int(door.x), int(door.y)), true};
  const Box box = boxOf(door);
  const int type = numberOf(door, "VelocityY");
  const Side faces = sideOf(numberOf(door, "VelocityX", 1));
  int x = box.middleX(), y = type == Pad ? box.bottom : box.middleY();
  if (type != FromAbove && type != Pad) {
    x = faces == East ? box.right + WalksIn : faces == West ? box.left - WalksIn : x;
    // Through a side door she stands halfway between the middle and the bottom: with a box from
    // 100 to 132 that is 124.
    y = faces == South ? box.bottom + WalksIn : faces == North ? box.top - WalksIn : (y + box.bottom) / 2;
  }
  const int part = footing.partAt(x, y);
  // Smaller than the door's box, so touching its rim is not enough to go out.
  const Box taken = box.grown(-5, -2);
  return {part, type == FromAbove || footing.partsIn(taken).contains(part),
          type != FromAbove && type != Pad && letsHerPast(box, taken, faces, part, footing)};
}

int partAtEdge(const Footing& footing, Side edge, int along) {
  return partFromEdge(footing, edge, insetOf(edge), along);
}

int partInside(const Footing& footing, Side edge, int along) {
  // Tries the exact place first, then pairs ever farther to both sides, up to 6 pixels off. Both
  // the edge and the point inside it must have footing at the same place along it.
  for (int off = 0; off <= Leeway; off += Grain)
    for (int at : {along - off, along + off})
      if (int part = partFromEdge(footing, edge, insetOf(edge) + WalksIn, at);
          part != Footing::None && partAtEdge(footing, edge, at) != Footing::None)
        return part;
  return Footing::None;
}

std::set<Jump> jumpsAt(const Placed& object, const Footing& footing) {
  if (object.name == "FlipRect") return hopsFrom(object, footing);
  return object.name == "GrappleAnchor" || isChest(object) ? pullsTo(boxOf(object), footing)
                                                           : std::set<Jump>();
}
