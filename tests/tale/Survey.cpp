/*
 * Turns the level, as it is or as it is supposed to be, into a grid of spots with a price for
 * standing on each, and finds the cheapest ways over it. A Survey first lays water and devices
 * into its own copy of the ground, prices that, then marks scenery, things and actors, and last
 * adds leaps by ledge and hook, which need the finished prices. Ways spreads out from one spot in
 * order of cost, and its other methods read paths, goals and times from the result.
 */
#include "tale/Survey.h"

#include "core/scenes/CutScene.h"

namespace tale {

namespace survey {

constexpr int HalfWidth = 24, HalfDepth = 16;  // of her box
// Used both to look for places to shoot from and to trace the shot, so that the two agree.
constexpr int HookReach = 368;

// A thing that she can run into is solid, unless it stands here or has a rule in markThing.
// clang-format off
const std::set<std::string_view> Passable{
    "AlchemyPot", "BarrierBridge", "BreakAwayPlatform", "CameraOverrider", "ChickenPUG", "CloneSkeleton",
    "Coin_PU", "FlipRect", "FortyFiveDegree", "GrowPatch", "HealthRegenBox", "HeartQuarter_PU", "InfoItem",
    "MovingPlatform", "PickUpItem", "Portal", "RollingBall", "Sign", "SwitchArrow", "TallGrass", "WishingWell"};
// These get a high price instead of being barred, so a way may still lead through them.
const std::set<std::string_view> Harmful{
    "FloorFireJet", "FloorSaw", "FloorSpikes", "LO_BananaPeel", "SlimeBubble", "SpikeBall", "SpikeLog"};
// clang-format on
// Puzzles that begin when she steps on them.
const std::set<std::string_view> Touchy{"FlipPuzzle", "MirrorPuzzleTile", "StraightOrTurn", "SwitchPressure",
                                        "WastePad"};

// Where her feet are while her box touches it.
Rectangle around(Rectangle box, int more = 0) { return grown(box, HalfWidth + more, HalfDepth + more); }
Rectangle boxOf(Point cell) { return {cell.X * 64, cell.Y * 64, 64, 64}; }

bool canClear(const Thing& thing) {
  if (thing.Name.starts_with("Bombable")) return owns(ItemList::Bombs);
  if (thing.Name == "BurnableGeneric") return owns(ItemList::Torch);
  if (thing.Name == "WoodPost") return raze().SwordLevel > 1;
  if (thing.Name == "PickUpableGeneric") return thing.Row < 3;  // a pot
  // Rows 0, 3, 4 and from 9 on can be cut; the others stay and count as solid.
  const bool isFixed = thing.Row == 1 || thing.Row == 2 || (thing.Row >= 5 && thing.Row <= 8);
  return thing.Name == "CuttableGeneric" && !isFixed;
}

}  // namespace survey

Goal anywhere() {
  // The false is isDry: spots in water will do as well.
  return {[](Vector2) { return true; }, false};
}

Goal near(Vector2 place, float distance) {
  return {[=](Vector2 at) { return Vector2::Distance(at, place) <= distance; }, false};
}

Goal inside(Rectangle area) {
  // Four pixels in from each edge, so that she is clearly within.
  return {[=](Vector2 at) { return covers(grown(area, -4, -4), at); }, false};
}

// Spots from which she faces the box squarely and touches it, or nearly, by up to gap. For a box
// from (64, 64) to (128, 128) and gap 0, (100, 140) holds: she looks up, is 4 pixels off the
// middle line, and 140 is within the reach that ends at 144.
Goal before(Rectangle box, int facing, int gap) {
  const Rectangle reach = survey::around(box, gap);
  return {[=](Vector2 at) {
    if (!covers(reach, at)) return false;
    const Vector2 way = middle(box) - at;
    const int looks = facingOf(way);
    return (facing == Any || looks == facing) && std::abs(looks % 2 ? way.X : way.Y) <= 8 && !covers(box, at);
  }};
}

Rectangle sweepOf(const Thing* slab) {
  enum { Across, Along };
  // Measured from where the slab began, since its present place changes as it travels.
  const Vector2 from = writtenPlace(slab);
  // Number 0 travels only across, 1 only along, any other both ways. A slab 64 wide with number 0
  // and the default distance sweeps 192 by 64.
  const int across = slab->IDNumber == Along ? 0 : toInt(written(slab, "MP_travelDistanceX", 128));
  const int along = slab->IDNumber == Across ? 0 : toInt(written(slab, "MP_travelDistanceY", 128));
  const int side = toInt(4 * slab->Size.X);  // of the whole slab, though it may be fading now
  return {toInt(from.X), toInt(from.Y), side + across, side + along};
}

Survey::Survey(Supposed what)
    : supposed(std::move(what)),
      columns(level().Width * 64 / Step + 1),
      rows(level().Height * 64 / Step + 1),
      prices(columns * rows, Barred),
      ground(level().Grid_Collision) {
  if (Game1::IsWaterLevel) layWater();
  layDevices();
  // Sets prices outright, so it must come after the ground is laid and before anything is marked.
  markGround();
  for (const Rectangle scenery : level().Coll_Anims) markSolid(scenery);
  for (Thing* each : level().LevelObjects)
    if (each->Alive) markThing(*each);
  const auto markActors = [&](const List<Puppet*>& actors) {
    for (const Puppet* each : actors)
      if (each->Alive && each->collide && each->Size != Vector2::Zero) markSolid(each->GetRectangle());
  };
  markActors(Game1::LOPuppets);
  if (Game1::CutSceneController) markActors(Game1::CutSceneController->puppets);
  // With something in her hands she neither hops nor hooks, so leaps stays empty.
  if (raze().PickedUpObject) return;
  // Leaps are checked against the prices at both ends, and hooks against the posts, stoppers and
  // raised walls that markThing has gathered. They come last for that reason.
  for (const Thing* ledge : things("FlipRect")) addHops(*ledge);
  if (owns(ItemList::GrappleHook))
    for (const Thing* post : posts) addHooks(*post);
}

void Survey::layWater() {
  const auto lay = [&](Point cell, int high) {
    // At low water the cell gets what the file says, since the live grid may show the other state.
    ground.set(cell.Y, cell.X, supposed.highWater ? high : writtenGround(cell));
  };
  for (int row = 0; row < level().Height; ++row)
    for (int column = 0; column < level().Width; ++column)
      if (const int tile = level().Grid_4.at(row, column).id; tile == 194 || tile == 199)
        lay({column, row}, ground::DeepWater);
  for (const Thing* bridge : things("BarrierBridge")) {
    // The run is centred on the bridge. With a Size.Y of 1 it has 5 cells, at -128, -64, 0, 64 and
    // 128 pixels from the middle.
    const int way = bridge->Velocity.Z != 0 ? facing::Right : facing::Down, cells = toInt(bridge->Size.Y) + 4;
    for (int i = 0; i < cells; ++i)
      lay(cellOf(middle(bridge) + ahead(way) * float(64 * i + 32 - 32 * cells)), ground::Floor);
  }
}

void Survey::layDevices() {
  for (const Thing* bridge : things("SpinBridge")) {
    // A supposed throw turns the bridge from how it lies now.
    const bool isAcross = (bridge->Row != 0) != supposed.thrown.contains(bridge->IDNumber);
    for (const int way : Facings) {
      Point cell = cellOf(bridge);
      ground.set(cell.Y, cell.X, ground::Platform);
      for (int away = bridge->Velocity.X != 0 ? 3 : 2; away > 0; --away) {
        cell = beside(cell, way);
        // The arms along the bridge bear her and those across it become pits, so both directions
        // are written each time.
        ground.set(cell.Y, cell.X, isAcross == (way % 2 == 0) ? ground::Platform : ground::Pit);
      }
    }
  }
  // Those that have fallen come back.
  for (const Thing* slab : things("BreakAwayPlatform"))
    ground.set(cellOf(slab).Y, cellOf(slab).X, ground::Platform);
  for (const Thing* bridge : things("ExtendABridge")) {
    Point cell = cellOf(bridge->PositionV2());
    if (!supposed.grown.contains({cell.X, cell.Y})) continue;
    // The length is in half cells and is rounded up: 5 halves lay 3 cells.
    for (int halves = 0; halves < toInt(bridge->Velocity.Y); halves += 2) {
      ground.set(cell.Y, cell.X, ground::Floor);
      cell = beside(cell, toInt(bridge->Velocity.X));
    }
  }
  for (const Thing* ladder : things("RopeLadder")) {
    if (ladder->Frame == 0 && !supposed.overcome.contains(ladder->Name)) continue;
    // The few pixels keep a ladder that lies just short of a border in the right cell: 126 would
    // fall into cell 1, 130 falls into cell 2.
    const Point top = cellOf(ladder->PositionV2() + Vector2{4, 4});
    for (const int row : {top.Y, top.Y + 1}) ground.set(row, top.X, ground::Ladder);
  }
}

// The spots strictly inside. None lies on the border, so each has eight neighbours.
template <class Visit>
void Survey::eachSpotIn(Rectangle area, Visit visit) {
  constexpr int FirstRow = 3;  // above it she leaves the screen
  // Bounds are strict on both sides. Were Step 8, an area from 64 to 128 would take spots 9 to 15.
  // An empty area visits nothing.
  const int lastRow = std::min(rows - 2, (area.Bottom() - 1) / Step);
  const int lastColumn = std::min(columns - 2, (area.Right() - 1) / Step);
  for (int row = std::max(FirstRow, area.Y / Step + 1); row <= lastRow; ++row)
    for (int column = std::max(1, area.X / Step + 1); column <= lastColumn; ++column)
      visit(row * columns + column);
}

// Prices only rise here, and a barred spot stays barred. Marks may therefore overlap and come in
// any order.
void Survey::mark(Rectangle feet, Prices price) {
  std::uint8_t* all = prices.data();
  eachSpotIn(feet, [=](int spot) {
    if (price == Barred || (all[spot] != Barred && all[spot] < price)) all[spot] = price;
  });
}

void Survey::markSolid(Rectangle box) {
  mark(survey::around(box), Barred);
  // The ring beyond what is barred can be walked but costs more, which keeps ways off the walls
  // where there is room.
  mark(survey::around(box, 12), Narrow);
}

// It is her feet that count, not her box.
void Survey::markHole(Rectangle box) {
  mark(grown(box, 12, 12), Barred);
  mark(grown(box, 28, 28), Brink);
}

void Survey::markGround() {
  const Rectangle whole{0, 0, level().Width * 64, level().Height * 64};
  // The whole level begins as Brink and its inside is then opened, which leaves a dear margin of
  // 24 pixels at the sides and bottom and 56 at the top.
  eachSpotIn(whole, [&](int spot) { prices[spot] = Brink; });
  eachSpotIn({24, 56, whole.Width - 48, whole.Height - 80}, [&](int spot) { prices[spot] = Open; });
  // Full hands, real or supposed, rule out swimming, and deep water is then a hole like any other.
  const bool swims = raze().HasFlippers && !raze().PickedUpObject && !supposed.carries;
  // While she is on land, rows for which shoreOf answers aren't priced as swimmable; once she is
  // in the water they are.
  const auto leadsOn = [](int row) { return raze().InWater || !Player::shoreOf(Game1::LevelName, row * 64); };
  std::vector<Rectangle> sweeps;
  for (const Thing* slab : things("MovingPlatform")) sweeps.push_back(sweepOf(slab));
  for (int row = 0; row < level().Height; ++row) {
    for (int column = 0; column < level().Width; ++column) {
      const int code = ground.at(row, column);
      if (code == ground::Floor) continue;
      const Rectangle cell = survey::boxOf({column, row});
      const auto sweepsIt = [&](Rectangle sweep) { return covers(sweep, middle(cell)); };
      // The first match counts. Water that she can swim and pits under a slab's sweep must be
      // tested before the line that makes holes of both. Swum cells grow by one pixel because
      // marks leave out their own edge, and spots on the line between two cells would otherwise
      // stay unmarked.
      if (std::ranges::count(Player::Walls, code))
        markSolid(cell);
      else if (code >= ground::TopHalf && code <= ground::BottomLeftQuarter)
        markSolid(Level::wallOf(code, row, column));
      else if (code == ground::DeepWater && swims && leadsOn(row))
        mark(grown(cell, 1, 1), Swum);
      else if (code == ground::Pit && std::ranges::any_of(sweeps, sweepsIt))
        mark(grown(cell, 12, 12), OnSlab);
      else if (code == ground::Pit || code == ground::TrackOverPit || code == ground::DeepWater)
        markHole(cell);
      else if (code == ground::HurtingFloor || code == ground::HurtingPit || code == ground::Lava)
        mark(grown(cell, 12, 12), Harmful);
    }
  }
}

// Nobody gets round it.
bool Survey::fillsItsWay(const Thing& log) const {
  const Vector2 start = writtenPlace(&log);
  const Rectangle box = log.GetRectangle();
  // Probes just past both ends of its long side: for a log 128 wide, 76 pixels either way from its
  // middle. If both spots are barred there is no gap to slip through. This relies on the walls
  // having been marked before.
  const Vector2 aside = ahead(box.Width > box.Height ? facing::Right : facing::Down) *
                        float(std::max(box.Width, box.Height) / 2 + 12);
  const Vector2 at = middle(Rectangle{toInt(start.X), toInt(start.Y), box.Width, box.Height});
  return prices[spotAt(at - aside)] == Barred && prices[spotAt(at + aside)] == Barred;
}

// Whether a gate or wall would be shut under what is supposed, not only whether it is now.
bool Survey::isShut(const Thing& gate) const {
  const bool isWall = gate.Name == "RaisingWall";
  const bool isFlooded = Game1::IsWaterLevel && groundAt(cellOf(&gate)) == ground::DeepWater;
  if (supposed.solved.contains(gate.IDNumber) || isFlooded) return false;
  // Overcoming a lock or a SpawnRectangle is taken to open every gate, but no raising wall.
  if (!isWall && (supposed.overcome.contains("KeyDoor") || supposed.overcome.contains("SpawnRectangle")))
    return false;
  // A supposed throw reverses it: one that is open now and whose number is in thrown counts as
  // shut.
  return (isWall ? gate.Size.Y > 0 : gate.Velocity.Y != 0) != supposed.thrown.contains(gate.IDNumber);
}

void Survey::markThing(Thing& thing) {
  using namespace survey;
  const std::string& kind = thing.Name;
  if (kind == "TallGrass" || &thing == raze().PickedObject) return;
  const Rectangle box = thing.GetRectangle();
  const bool isOvercome = supposed.overcome.contains(kind);
  // Leaves before the hook's stoppers are gathered, so a blasted one no longer stops the hook.
  // Other kinds that are overcome still do.
  if (isOvercome && kind == "BombableGeneric") return;
  // Sorted out for the hook first, apart from the walking below, where a post is marked like any
  // other thing.
  if (kind == "GrappleAnchor")
    posts.push_back(&thing);
  else if ((thing.Collidable || thing.Breakable) && kind != "FloorTilePuzzle" && !Passable.contains(kind))
    hookStoppers.push_back(&thing);

  if (kind == "DoorGate" || kind == "RaisingWall") {
    // An open one leaves no mark at all.
    if (!isShut(thing)) return;
    markSolid(box);
    // Kept for isWalled, since a raised wall doesn't show in the ground.
    if (kind == "RaisingWall") raisedWalls.push_back(&thing);
  } else if (kind == "FloorTilePuzzle") {
    // A tile bears her only while its Row isn't 0 and the first entry of her FloorTilePuzzle is
    // negative.
    const bool bears = thing.Row != 0 && raze().FloorTilePuzzle[0] < 0;
    if (!bears && !isOvercome) markHole(box);
  } else if (kind == "PuzzlePlatform") {
    if (thing.Frame < 2 && !supposed.solved.contains(thing.IDNumber)) markHole(box);
  } else if (kind == "MineCart" && supposed.carts.contains(thing.IDNumber)) {
    // Marked where the cart is supposed to be, not where it stands now.
    const auto [column, row] = supposed.carts.at(thing.IDNumber);
    markSolid(boxOf({column, row}));
  } else if (Touchy.contains(kind)) {
    // Shunned, not barred, so that she can still get to the puzzle on purpose. A pressure plate
    // reacts to her whole box, hence the wider margin; for the others her feet count.
    mark(kind == "SwitchPressure" ? around(box) : grown(box, 20, 20), Shunned);
  } else if (!thing.Collidable || isOvercome || Passable.contains(kind) || thing.Position.Y >= 32) {
    return;
  } else if (kind == "Door") {
    mark(box, Shunned);
  } else if (kind == "SpikeLog" && fillsItsWay(thing)) {
    // Only a log that leaves no gap is solid. One with room beside it falls through to the harmful
    // kinds.
    markSolid(box);
  } else if (survey::Harmful.contains(kind)) {
    mark(around(box), Prices::Harmful);
  } else if (kind == "CollisionRect" && thing.SecondID > 2) {
    return;  // it only slows her
  } else if (kind == "SwitchBasic" && groundAt(cellOf(&thing)) == ground::DeepWater) {
    return;
  } else if (canClear(thing) && !raze().PickedUpObject) {
    // Priced as a detour is, for she can clear it on her way; obstacleAt names it when she gets
    // there. With full hands she can't, and it is solid.
    obstacles.push_back(&thing);
    mark(around(box), kind == "CuttableGeneric" ? Overgrown : Shunned);
    mark(around(box, 12), Narrow);
  } else {
    markSolid(box);
  }
}

void Survey::addHops(const Thing& ledge) {
  const int way = ledge.IDNumber;
  const bool isBig = written(&ledge, "FRbigone") != 0;
  // The length of the hop in pixels. Down is 180 from a big ledge and 120 from a small one; other
  // small ones are 90, big ones 120 up and 135 sideways.
  const float far = 15 * (way == facing::Down ? (isBig ? 12 : 8) : !isBig ? 6 : way == facing::Up ? 8 : 9);
  const Rectangle box = ledge.GetRectangle();
  // The strip to start from runs along the ledge, drawn in at its ends and widened in the
  // direction of the hop.
  eachSpotIn(way % 2 ? grown(box, -28, 16) : grown(box, 24, -20), [&](int spot) {
    const int to = spotAt(placeOf(spot) + ahead(way) * far);
    // Only the two ends must be free; what lies between is jumped over.
    if (prices[spot] != Barred && prices[to] != Barred) leaps.insert({spot, {Hop, way, to, 100}});
  });
}

void Survey::addHooks(const Thing& post) {
  for (const int way : Facings) {
    // Runs from the post back against the way she faces, so it holds the places from which she
    // would shoot towards it.
    eachSpotIn(between(middle(&post), middle(&post) - ahead(way) * survey::HookReach, 36), [&](int spot) {
      if (prices[spot] == Barred || isRimOfSlab(spot)) return;
      // Traced afresh from each spot, since a nearer post may catch the hook first.
      const auto landing = hookLanding(placeOf(spot), way);
      if (!landing || prices[spotAt(*landing)] == Barred || prices[spotAt(*landing)] == OnSlab) return;
      const Vector2 off = middle(&post) - placeOf(spot);
      // Being off the post's line costs 4 for each pixel: at 10 pixels aside the leap costs 240
      // instead of 200, so ways prefer a straight shot.
      leaps.insert({spot, {Hook, way, spotAt(*landing), 200 + 4 * toInt(std::abs(way % 2 ? off.X : off.Y))}});
    });
  }
}

// Where she would come down, or nothing if no post is in reach, the nearest is closer than 128
// pixels, or something is in between.
std::optional<Vector2> Survey::hookLanding(Vector2 from, int facing) const {
  constexpr int HalfHook = 24;
  const Rectangle flight = between(from, from + ahead(facing) * survey::HookReach, HalfHook - 6);
  std::optional<float> nearest;
  for (const Thing* post : posts) {
    if (!post->GetRectangle().Intersects(flight)) continue;
    const Vector2 way = middle(post) - from;
    nearest = std::min(nearest.value_or(1e9f), std::abs(facing % 2 ? way.Y : way.X));
  }
  if (!nearest || *nearest < 128) return {};
  // She stops short of the post's middle, by 48 pixels up or down and 64 sideways. With a post 200
  // above her she moves 152.
  const Vector2 landing = from + ahead(facing) * (*nearest - (facing % 2 ? 48 : 64));
  // Wider than the flight that finds the post, so a shot that would only just scrape past
  // something is turned down.
  const auto stops = [path = between(from, landing, HalfHook + 4)](const Thing* each) {
    return each->GetRectangle().Intersects(path);
  };
  if (isWalled(from, landing) || std::ranges::any_of(hookStoppers, stops)) return {};
  return landing;
}

bool Survey::isWalled(Vector2 from, Vector2 to) const {
  const Rectangle path = between(from, to, 12);
  // Only real walls count. Pits, water and other ground are flown over.
  for (int row = path.Y / 64; row <= path.Bottom() / 64; ++row)
    for (int column = path.X / 64; column <= path.Right() / 64; ++column)
      if (ground.at(row, column) == ground::Wall) return true;
  return std::ranges::any_of(raisedWalls, [&](Thing* wall) { return wall->GetRectangle().Intersects(path); });
}

int Survey::spotAt(Vector2 place) const {
  // Rounds to the nearest spot. Places outside the level come out on the border, which is barred.
  return std::clamp(toInt(place.Y / Step + 0.5f), 0, rows - 1) * columns +
         std::clamp(toInt(place.X / Step + 0.5f), 0, columns - 1);
}

// The nearest free spot less than 56 pixels away, for when she stands where the survey bars her.
// It is -1 if there is none, from which Ways reaches nothing.
int Survey::standingAt(Vector2 place) const {
  int nearest = -1;
  float least = 56;
  for (int down = -3; down <= 3; ++down) {
    for (int right = -3; right <= 3; ++right) {
      const int spot = spotAt(place + Vector2{float(right * Step), float(down * Step)});
      const float distance = Vector2::Distance(placeOf(spot), place);
      if (prices[spot] == Barred || distance >= least) continue;
      nearest = spot;
      least = distance;
    }
  }
  return nearest;
}

bool Survey::meets(const Goal& goal, int spot) const {
  // A goal that asks for a certain water level fails everywhere in a survey that supposes the
  // other one.
  if (goal.highWater && *goal.highWater != supposed.highWater) return false;
  return goal.holds(placeOf(spot)) && !(goal.isDry && isWet(spot)) && !isRimOfSlab(spot);
}

// She can pass there, but not stay.
bool Survey::isRimOfSlab(int spot) const {
  // On the slab's sweep but with a neighbour off it. Such neighbours always exist, as no marked
  // spot lies on the border.
  const auto isOff = [&](int by) { return prices[spot + by] != OnSlab; };
  return prices[spot] == OnSlab && std::ranges::any_of(std::array{-1, 1, -columns, columns}, isOff);
}

Thing* Survey::obstacleAt(Vector2 place) const {
  // Only one that still stands and still collides is given, as she may have cleared others since
  // the survey was made.
  for (Thing* each : obstacles)
    if (covers(survey::around(each->GetRectangle(), -1), place) && isThere(each) && each->Collidable)
      return each;
  return nullptr;
}

void Survey::shun(Vector2 place, int around) {
  eachSpotIn(grown({toInt(place.X), toInt(place.Y), 0, 0}, around, around), [&](int spot) {
    // Sets the price outright, unlike mark. Slab spots keep theirs because isRimOfSlab tells them
    // by it. Only Ways made afterwards take notice.
    if (prices[spot] != Barred && prices[spot] != OnSlab) prices[spot] = Shunned;
  });
}

// Costs are small whole numbers, so a ring of lists does for a queue.
Ways::Ways(const Survey& survey, int from, const Goal* until)
    : survey(survey), costs(survey.prices.size(), Never), cameFrom(survey.prices.size(), -1) {
  // No start means no spots, so first and nearestTo give -1.
  if (from < 0) return;
  // Must be more than the dearest single step, or a cost would wrap round into a list that is due
  // too early. A hook costs up to about 344.
  constexpr int Ring = 512;
  static std::vector<int> waiting[Ring];
  // The lists are shared by all searches, and one that ended early at its goal leaves them filled.
  for (auto& list : waiting) list.clear();
  const std::uint8_t* prices = survey.prices.data();
  int left = 0;
  const auto offer = [&](int spot, int by, int cost) {
    // Only a cheaper offer counts, so a spot can wait in several lists, but never twice at the
    // same cost.
    if (cost >= costs[spot]) return;
    costs[spot] = cost;
    cameFrom[spot] = by;
    waiting[cost % Ring].push_back(spot);
    ++left;
  };
  offer(from, -1, 0);
  for (int cost = 0; left > 0; waiting[cost++ % Ring].clear()) {
    // Offers add to the lists during this loop, so each step must cost more than nothing;
    // otherwise this very list would grow while it is read.
    for (const int spot : waiting[cost % Ring]) {
      --left;
      // An outdated entry: the spot has been reached more cheaply since.
      if (costs[spot] != cost) continue;
      // Spots are therefore in order of rising cost, the start first, and first relies on that.
      spots.push_back(spot);
      if (until && survey.meets(*until, spot)) return;
      for (const int across : {-1, 1})
        if (prices[spot + across]) offer(spot + across, spot, cost + 2 * prices[spot + across]);
      // A slanting step costs 3 prices against 2 for a straight one, close to its true length: 12
      // against 8 at a price of 4. It needs both spots beside it to be free, so ways don't cut
      // corners.
      for (const int along : {spot - survey.columns, spot + survey.columns}) {
        if (!prices[along]) continue;
        offer(along, spot, cost + 2 * prices[along]);
        for (const int across : {-1, 1})
          if (prices[spot + across] && prices[along + across])
            offer(along + across, spot, cost + 3 * prices[along + across]);
      }
      if (survey.leaps.empty()) continue;
      for (auto [leap, end] = survey.leaps.equal_range(spot); leap != end; ++leap)
        offer(leap->second.to, spot, cost + leap->second.cost);
    }
  }
}

// The cheapest spot to get to that meets the goal, which need not be the nearest in a straight
// line.
int Ways::first(const Goal& goal) const {
  const auto found = std::ranges::find_if(spots, [&](int spot) { return survey.meets(goal, spot); });
  return found == spots.end() ? -1 : *found;
}

// Nearest in a straight line among the spots reached, for a place that may itself be out of reach.
int Ways::nearestTo(Vector2 place) const {
  const auto away = [&](int spot) { return Vector2::Distance(survey.placeOf(spot), place); };
  return spots.empty() ? -1 : std::ranges::min(spots, {}, away);
}

// From the start to that spot, both included. It is empty for -1.
std::vector<int> Ways::pathTo(int spot) const {
  std::vector<int> path;
  for (; spot >= 0; spot = cameFrom[spot]) path.push_back(spot);
  std::ranges::reverse(path);
  return path;
}

// The time that the path takes, at 4 pixels an update on land and 1.8 in water: 72 pixels take 18
// updates or about 40. Leaps count by their length as if walked. The spot must be a real one, not
// the -1 of a failed search.
int Ways::updatesTo(int spot) const {
  float updates = 0;
  for (; cameFrom[spot] >= 0; spot = cameFrom[spot])
    updates += Vector2::Distance(survey.placeOf(spot), survey.placeOf(cameFrom[spot])) /
               (survey.isWet(spot) ? 1.8f : 4);
  return toInt(updates);
}

}  // namespace tale
