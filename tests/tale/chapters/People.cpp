/*
 * Builds nine chapters of favours, and the deeds and end conditions that they are made of.
 * Conditions such as since, knows and isSoldOut are closures that read the story anew at each
 * call, and talkTo, speakAt and tradeWith likewise return deeds to be run later. Several deeds do
 * a single step and return, such as buying one ware or planting one tree, so they count on being
 * run again until their errand's condition holds. Each list goes through chapter, which notes her
 * hearts and crystals at the start and compares them at the end.
 */
#include "core/text/Post.h"
#include "core/ui/TradePopup.h"
#include "tale/Tale.h"

// Whoever wants something of her. That she can find, fish, pick, brew and earn what they ask for, other
// errands show; here she is handed what she lacks.
namespace tale {

namespace people {

// Holds from the given state onwards, so a quest that has already moved past it still counts. The
// pointer to member lets one function serve any int field of the story.
Until since(int Globaler::*quest, int state) {
  return [=] { return story().*quest >= state; };
}
Until knows(Globaler::Songs song) {
  return [=] { return std::ranges::count(story().Learned_Songs, song) > 0; };
}
Until knows(ItemList potion) {
  return [=] { return std::ranges::count(story().Learned_Potions, potion) > 0; };
}

// Gives nothing if she has the potion already, so a deed that is run again doesn't pile them up.
void beHanded(ItemList potion) {
  if (!has(potion)) raze().GiveItem(potion, false);
}
// Gives one at a time until the counter is high enough. The item must be the one that raises this
// counter, or the loop would never end.
void beHanded(ItemList thing, int Player::*owned, int needed) {
  while (raze().*owned < needed) raze().GiveItem(thing, false);
}
// Gives only what is missing, in one go: with 37 apples and 100 needed she gets 63.
void beHanded(IngredientList kind, int needed) {
  if (count(kind) < needed) raze().GiveIngredient(kind, needed - count(kind), false);
}
// Tops her gold up to the amount and never takes any away: with 120 and 150 needed she gets 30.
void beHandedGold(int needed) {
  if (raze().Gold < needed) raze().ChangeGoldAmount(needed - raze().Gold);
}

// The person is looked up when the deed runs, not when the list of errands is built.
std::function<void()> talkTo(int looks) {
  return [=] { use(person(looks)); };
}
std::function<void()> speakAt(int counter) {
  return [=] { use(sign(counter)); };
}
// A ghost is only heard by another.
void speakAsGhost(int looks) {
  // Drinks only when the ghost timer has run out, so speaking again while it still runs costs no
  // second potion.
  if (raze().ghostTimer < 1) beHanded(ItemList::Jar_Ghost), drink(ItemList::Jar_Ghost);
  use(person(looks));
}
// She has to be near before the tune is played, so the order matters.
void wake(Puppet* sleeper) {
  comeNear(sleeper, 150);
  play(Globaler::WakeUp);
}

// She is handed whatever the trade asks for.
std::function<void()> tradeWith(int looks) {
  return [=] {
    use(person(looks));
    while (somebodySpeaks()) press(A);
    // Looked at only when the talk is over. Each row pairs an ingredient with the amount asked
    // for; no more than three are read, and none once the popup is closed.
    const TradePopup& offer = *Game1::TradingPopup;
    for (int row = 0; row < 3 && offer.IsOpen; ++row) beHanded(offer.youGive[row], offer.youNeed[row]);
  };
}

// One thing after the other. She is handed the gold.
void buy() {
  watch();
  for (Thing* ware : things("ShopItem")) {
    // Row 0 and Empty both mean that there is nothing to buy at this place.
    if (ware->Row == 0 || ware->Row == int(ItemList::Empty)) continue;
    // Topped up again before each ware, so what the last one cost doesn't matter.
    beHandedGold(350);
    return void(use(ware, facing::Up));
  }
}
// Counters are numbered from 1 and belong together in threes: isSoldOut(4) looks at the entries 3,
// 4 and 5 of ShopItems, which must all be Empty. The list must reach at least that far.
Until isSoldOut(int firstCounter) {
  return [=] {
    const auto first = story().ShopItems.begin() + firstCounter - 1;
    return std::count(first, first + 3, int(ItemList::Empty)) == 3;
  };
}

void carryPost() {
  const Globaler& post = story();
  // A state under 11 counts as delivered too, so she goes to the counter both when she has no
  // letter to carry yet and when the last one is done with.
  const bool isDelivered = post.Postal_State < 11 || post.Postal_DeliveryStatus >= post::CameTooLate;
  const std::string& address = post.Postal_DeliveryMap;
  if (isDelivered || address == "orrin-postOffice.tmx") return travelTo("orrin-postOffice"), speakAt(62)();
  // Level names go without the file's ending: "orrin-postOffice.tmx" becomes "orrin-postOffice".
  // An address without a dot is kept whole, as substr then runs to the end.
  travelTo(address.substr(0, address.find('.')));
  talkTo(post.Postal_NPCIndex)();
}

void dig() {
  const Thing* treasure = thing("BuriedTreasure");
  // Once the treasure is no longer buried, a further call opens the chest that it left.
  if (!treasure) return openChests();
  // Made smaller by 4, so that she doesn't dig at the very edge.
  const Rectangle soil = grown(treasure->GetRectangle(), -4, -4);
  // The point 32 below her must lie on the soil, not the spot where she stands. If the soil spans
  // Y 204 to 252, she has to stop between 172 and 220.
  reach({[=](Vector2 at) { return covers(soil, at + Vector2{0, 32}); }});
  equip(ItemList::Shovel);
  press(B);
  tick(100);
}

// Beside her pot the button would brew. She leaves it if nobody stands in her way.
// The last one costs 150 gold, which she is handed.
void takeLesson() {
  watch();
  beHandedGold(150);
  Thing* witch = person(25);
  // Within 150 of the pot this call only walks off towards the door; speaking to the witch is left
  // to the next one.
  if (Vector2::Distance(middle(witch), middle(thing("AlchemyPot"))) > 150) return void(use(witch));
  walk(near(middle(thing("Door")), 120));
  tick(60);
}

// The stones lie in the order of the face, which has three in each row. First come those from the far side,
// and none before the last one is in its place.
void joinFace() {
  watch();
  constexpr Vector2 Middle{856, 1968};
  constexpr float Apart = 92;
  constexpr int FirstRow = 5;
  // The picture's row tells a stone's place, and the place its column and line. Place 2 is row 7,
  // in the right column of the top line, so it goes to (856 + 92, 1968 - 92) = (948, 1876). Place
  // 7 goes to (856, 2060). If drag returns false, the call ends there, and the next begins again
  // with place 2.
  for (const int place : {2, 3, 4, 5, 1, 0, 8, 7, 6})
    for (Thing* stone : things("DragableGeneric"))
      if (stone->Row == FirstRow + place &&
          !drag(stone, Middle + Vector2{float(place % 3 - 1), float(place / 3 - 1)} * Apart))
        return tick(60);
  tick(60);
}

void plantTrees() {
  for (const char* land :
       {"overworld-19x18", "overworld-20x17", "overworld-18x19", "overworld-21x21", "overworld-22x19"}) {
    // Asked by the level's name, so she needn't travel to a land where the child is planted
    // already. The first land without one ends the call; if there is none, nothing happens.
    if (isRemembered(land, "TreeLordBaby")) continue;
    travelTo(land);
    return void(use(thing("TreeLordBaby")));
  }
}

void carryHenOut() {
  watch();
  // One call picks a hen up and a later one carries it, so each starts by looking at what she has
  // in her hands.
  if (!raze().PickedUpObject) return void(use(thing("ChickenPUG")));
  const Vector2 door = middle(thing("Door"));
  // Y grows downwards, so this is a spot 60 above the door. From there she walks straight down
  // through it, and puts the hen down only after that.
  walk(near(door - Vector2{0, 60}, 16));
  face(door);
  hold(Down, 20);
  putDown();
}

// Spots from which a straight shot along one axis hits. The smaller of the two offsets must be
// under 12, and the distance between the limits. For a target at (500, 300) and limits of 340 and
// 500, (495, 700) will do, but (460, 700) is 40 off the line.
Goal inLineWith(Vector2 target, float nearest, float furthest) {
  return {[=](Vector2 at) {
    const Vector2 way = target - at;
    return std::min(std::abs(way.X), std::abs(way.Y)) < 12 && way.Length() > nearest &&
           way.Length() < furthest;
  }};
}

// It vanishes when she comes near, and is somewhere else then; or it stands where no arrow reaches it.
void huntTroll() {
  const Thing* troll = thing("HunterTroll");
  if (troll) {
    const Vector2 at = middle(troll);
    // She shoots only if the walk got her to such a spot. Coming no closer than 340 keeps him from
    // vanishing.
    if (walk(inLineWith(at, 340, 500), Pace::Hasty)) return shoot(feet(), facingOf(at - feet()));
  }
  // Reached both when no troll is here and when no spot in line with him could be walked to.
  // Moving between lands gives him the chance to turn up elsewhere.
  forageIn({"overworld-20x21", "overworld-21x21", "jungles-22x21", "jungles-22x22"});
}

void pullHorseOut() {
  expectLesson(Globaler::CallHorse);
  watch();
  const Enemy* horse = foe("Horse");
  if (!horse) return;
  const Vector2 at = middle(horse->GetRectangle());
  equip(ItemList::GrappleHook);
  // A nearest distance of 0 still rules out standing exactly on the horse, where the hook would
  // have no direction.
  if (walk(inLineWith(at, 0, 300))) throwHook(facingOf(at - feet()));
}

// She keeps off whoever is nearest to him. He can't be spoken to while he plays.
void protectBard() {
  watch();
  Thing* place = sign(165);
  if (!place) return;
  // Tried first at each call, but only if a way to the place is open; the enemies are dealt with
  // either way.
  if (canWalk(before(place->GetRectangle(), Any, 48))) use(place);
  const Puppet* bard = actor("bard");
  Enemy* nearest = nullptr;
  // Measured from the bard, not from her: it is his nearest enemy that matters.
  const auto away = [=](const Enemy* each) {
    return Vector2::Distance(each->PositionV2(), {bard->myX, bard->myZ});
  };
  // Those that are dead or can't attack are left out. The first that fits is taken without
  // comparing, as nearest is still null then, and at equal distance the earlier one stays.
  for (Enemy* each : level().Enemies)
    if (each->Alive && each->CanAttack() && (!nearest || away(each) < away(nearest))) nearest = each;
  if (nearest) attack(nearest);
}

void pullSwordOut() {
  reach(before(thing("SwordInStone")->GetRectangle(), facing::Down));
  hold(Down, 10);
  // Stops as soon as the sword has level 3. The limit of 100 pulls makes the call end even if it
  // hasn't come out.
  for (int pulls = 0; pulls < 100 && raze().SwordLevel < 3; ++pulls) press(A), tick(3);
}

// Quarters of hearts and of crystals.
int prizes() {
  const Player& her = raze();
  // Two points of MaxHealth make a heart and ten of MaxEnergy a crystal, so both are turned into
  // quarters. With MaxHealth 6, one quarter heart, MaxEnergy 30 and two quarter crystals this
  // gives 12 + 1 + 12 + 2 = 27. A fourth quarter that becomes a whole heart still counts as one
  // more: 6 * 2 + 3 = 15, then 8 * 2 + 0 = 16.
  return her.MaxHealth * 2 + her.QuarterHearts + toInt(her.MaxEnergy) / 10 * 4 + her.QuarterCrystals;
}

// In the end she must have got as many as these people give. One more may have lain on her way.
Chapter chapter(std::string name, int given, std::vector<Errand> errands) {
  // Static, so the closures can use it after this function has returned. All chapters share it, so
  // they must be played one after the other and not in turns.
  static int before = 0;
  errands.insert(errands.begin(), {"set out", "", [] { before = prizes(); }, [] { return before > 0; }});
  errands.push_back({"have all prizes", "", [] { tick(60); }, [=] { return prizes() - before >= given; }});
  return {std::move(name), std::move(errands)};
}

}  // namespace people

std::vector<Chapter> favours() {
  using namespace people;
  using G = Globaler;
  // The number after a chapter's name is how many quarters it must bring. Songs and recipes bring
  // none, so their last check asks only that she has no fewer than before. carryPost and
  // plantTrees stand with an empty place because they travel by themselves.
  return {
      chapter("post", 1,
              {{"carry the post", "", carryPost, since(&G::Postal_State, 30)},
               {"be given the falcon", "", watch, ItemList::Falcon}}),
      chapter("heartland", 11,
              {{"buy all in the square", "overworld-20x20", buy, isSoldOut(1)},
               {"bring apples to the chipmunks", "chipmunkKing",
                [] { beHanded(IngredientList::Apple, 100), use(sign(175)); }, since(&G::Chipmunk_State, 2)},
               {"light Geoff's four pots", "orrin-house4", [] { solve("FirePot"), openChests(); },
                since(&G::OrrinHouse4Chest, 2)},
               {"hear what a ghost longs for", "overworld-20x18", [] { speakAsGhost(88); },
                since(&G::ghostRejuvPotionState, 1)},
               {"bring it back to life", "overworld-20x18",
                [] { beHanded(ItemList::Jar_Resurrection), speakAsGhost(88); },
                since(&G::ghostRejuvPotionState, 2)},
               {"trade with Yelna", "overworld-20x17", tradeWith(12), since(&G::FishTrader_State, 10)},
               {"trade with Stan", "overworld-19x18", tradeWith(51), since(&G::Stan_State, 10)},
               {"save the bees", "overworld-19x17", [] { stepInto(thing("SpawnDialogRect")), fight(); },
                since(&G::QueenBee_State, 1)},
               {"bring back their honeycombs", "overworld-19x17",
                [] {
                  tick(150);  // she flies back to her throne
                  beHanded(ItemList::Honeycomb, &Player::Count_Honeycombs, 10);
                  use(actor("queenBee"));
                },
                since(&G::QueenBee_State, 2)},
               {"meet the Tree Lord", "overworld-19x16", speakAt(151), since(&G::TreeLord_State, 1)},
               {"plant his children", "", plantTrees, since(&G::TreeLord_State, 10)},
               {"be blessed", "overworld-19x16", speakAt(151), since(&G::TreeLord_State, 11)}}),
      chapter("digging", 3,
              {{"see the stones of a face", "jungles-23x19", talkTo(29), since(&G::ArchJungle_State, 1)},
               {"put them together", "jungles-23x19", joinFace, ItemList::Shovel},
               {"feed the lighthouse keeper", "jungles-25x20", tradeWith(22), since(&G::Lighthouse_State, 2)},
               {"hear his secret", "jungles-25x20", talkTo(22), since(&G::Lighthouse_State, 3)},
               {"dig between five trees", "overworld-21x20", dig, since(&G::Lighthouse_State, 5)},
               {"wake Rumple", "orrin-tavern", [] { wake(actor("npc72")); }, since(&G::sleepyManState, 1)},
               {"dig where he never did", "overworld-21x19", dig, since(&G::sleepyManState, 3)},
               {"hear the ghost in the tomb", "orchid-tomb-3", [] { speakAsGhost(90); },
                since(&G::darklandsGhostTreasureState, 1)},
               {"dig in its yard", "overworld-24x17", dig, since(&G::darklandsGhostTreasureState, 3)}}),
      chapter("coast", 6,
              {{"buy all of Tim's", "anchor-shop", buy, isSoldOut(4)},
               {"bring shells to a kid", "jungles-24x22", tradeWith(17), since(&G::SandCastle_State, 8)},
               {"hear what he builds", "jungles-24x22", talkTo(17), since(&G::SandCastle_State, 9)},
               {"buy all of Jimmy's", "pirateShip-shop", buy, isSoldOut(13)},
               {"see the castle built", "jungles-24x22", watch, since(&G::SandCastle_State, 10)},
               {"go in", "anchor-house6-sandCastle", talkTo(17), since(&G::SandCastle_State, 11)},
               {"open its chest", "anchor-house6-sandCastle", openChests,
                [] { return isRemembered("anchor-house6-sandCastle", "Chest_Small"); }},
               {"hear of Rose's necklace", "jungles-22x22", talkTo(21), since(&G::Rose_State, 1)},
               {"fish it out", "jungles-22x22", fish,
                [] { return has(ItemList::HeartNecklace) || story().Rose_State > 1; }},
               {"bring it back", "jungles-22x22", talkTo(21), since(&G::Rose_State, 10)},
               {"hear of a troll", "jungles-21x22", talkTo(72), since(&G::trollHunterState, 1)},
               {"shoot it from afar", "", huntTroll, since(&G::trollHunterState, 2)},
               {"tell the hunter", "jungles-21x22", [] { use(actor("npc73")); }, ItemList::TriBow},
               {"be lifted into the sky", "jungles-25x19", [] { stepInto(thing("SpawnDialogRect")); },
                since(&G::ufoState, 1)},
               {"beat who lives there", "", fight, since(&G::ufoState, 3)}}),
      chapter("canyons", 4,
              {{"wake the mermaid", "overworld-20x22", [] { wake(actor("mermaid")); },
                since(&G::sleepyMermaidState, 1)},
               {"buy all in Dustwood", "overworld-16x22", buy, isSoldOut(7)},
               {"give a beggar all that she asks for", "overworld-16x22",
                [] { beHandedGold(250), use(actor("beggar")); }, since(&G::beggarState, 5)},
               {"bring the archeologist his bones", "overworld-17x19",
                [] { beHanded(ItemList::CanyonBone, &Player::Count_CanyonBones, 20), talkTo(29)(); },
                since(&G::Archaeologist_State, 2)},
               {"have all combat scrolls read", "overworld-16x19-dojo",
                [] { beHanded(ItemList::CombatScroll, &Player::Count_CombatScrolls, 1), talkTo(75)(); },
                since(&G::RaveRevi_Darav, 10)}}),
      chapter("woods", 5,
              {{"meet Farmer Conny", "overworld-23x17",
                [] {
                  // Getting within 60 of this spot is all that she does; nobody is spoken to, and
                  // the farmer's state tells whether they have met.
                  reach(near({1184, 1100}, 60));
                },
                since(&G::SpiderFarmer_State, 1)},
               {"clear his farm of spiders", "overworld-23x17", fight, since(&G::SpiderFarmer_State, 2)},
               {"be thanked", "overworld-23x17", talkTo(67), since(&G::SpiderFarmer_State, 3)},
               {"carry his hens out", "overworld-23x17-farm", carryHenOut, since(&G::SpiderFarmer_State, 4)},
               {"hear what ails a zombie", "darklands-house4", speakAt(166), since(&G::sickZombieState, 1)},
               {"warm him up", "darklands-house4", [] { beHanded(ItemList::Jar_Fire), use(sign(166)); },
                since(&G::sickZombieState, 2)},
               {"buy all in Monsterton", "darklands-house2-shop", buy, isSoldOut(10)},
               {"bring gems to Benjamin", "overworld-25x17",
                [] { beHanded(ItemList::Ingred_Gem, &Player::Count_Gems, 10), speakAsGhost(89); },
                since(&G::Benjamin_State, 10)}}),
      chapter("maze", 3,
              {{"pull the king's sword out of its stone", "overworld-22x16", pullSwordOut,
                [] { return raze().SwordLevel == 3; }},
               {"have it forged anew", "labyrinth-forge",
                [] { beHanded(ItemList::Ingred_Gem, &Player::Count_Gems, 50), use(sign(92)); },
                [] { return raze().HasSwordBeams; }},
               {"buy all in Blockburg", "overworld-16x17", buy, isSoldOut(16)},
               {"clear its sewer", "overworld-16x17-sewer", fight, since(&G::labSlimeState, 1)},
               {"be thanked", "overworld-16x17", [] { reach(near(middleOfLevel(), 300)); },
                since(&G::labSlimeState, 2)}}),
      chapter(
          "songs", 0,
          {{"ask the bard in the tavern", "orrin-tavern",
            [] { expectLesson(Globaler::GrandpaHint), use(actor("bard")); }, knows(Globaler::GrandpaHint)},
           {"hear of another's horse", "jungles-23x22", talkTo(48), since(&G::HorseInMud_State, 1)},
           {"pull it out of the mud", "jungles-23x22", pullHorseOut, knows(Globaler::CallHorse)},
           {"help him to remember", "overworld-20x16",
            [] { expectLesson(Globaler::SummonBalloon), protectBard(); }, knows(Globaler::SummonBalloon)}}),
      chapter(
          "recipes", 0,
          {{"take all lessons", "witchHut", takeLesson, since(&G::Witch_State, 10)},
           {"ask the witch of the jungle", "jungles-22x21", talkTo(41), knows(ItemList::Jar_Resurrection)},
           {"ask Theresa", "overworld-24x18-redTent", tradeWith(56), knows(ItemList::Jar_ArmorOrbs)},
           {"ask the Sky Wizard", "overworld-21x17-wizHouse", talkTo(64), knows(ItemList::Jar_Speedster)},
           {"bring a cook his post", "", carryPost, knows(ItemList::Jar_ReduceCost)},
           {"ask Broomhilda", "witchHut-canyons", talkTo(42), knows(ItemList::Jar_Fire)},
           {"ask the witch of the maze", "overworld-17x17", talkTo(62), knows(ItemList::Jar_BubbleShield)},
           {"know them all", "", watch, [] { return story().Learned_Potions.size() == 10; }}})};
}

}  // namespace tale
