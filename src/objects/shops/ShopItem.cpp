/*
 * Puts goods on a shop counter and has the keeper offer them in dialogue. Init settles which item
 * is shown, and that number, Row, then serves as picture, as key into the table of offers and as
 * the sign that nothing is left. While she stands below and faces up, Draw adds a price tag and
 * onCollision waits for her button. Both look the offer up afresh through offer(), so the price on
 * the tag and the question asked come from the same entry.
 */
#include <cstdlib>
#include <optional>
#include <string>
#include <string_view>

#include "core/text/Dialoguer.h"
#include "core/text/Say.h"
#include "core/text/TextBox.h"
#include "core/things/LevelObject.h"
#include "core/ui/GUI.h"
#include "core/world/Level.h"
#include "framework/Font.h"
#include "framework/SpriteBatch.h"
#include "objects/characters/Talker.h"

namespace {

// One thing for sale on a counter. She asks for it from below; what is sold never comes back.
class ShopItem final : public LevelObject {
 public:
  explicit ShopItem(Vector3 at) : LevelObject("ShopItem", at, false) {
    Size = {14, 0, 12};
    Center = {16, 18};
    Collidable = TwoDimentional = true;
  }

  void Init() override {
    const std::vector<int>& goods = Game1::Globals->ShopItems;
    // IDNumber counts from 1: with three goods, 2 takes goods[1], while 0 or 4 falls outside the
    // list and is itself used as the item number. The range is tested before indexing, so an empty
    // list is never read.
    Row = IDNumber >= 1 && IDNumber <= int(goods.size()) ? goods[IDNumber - 1] : IDNumber;
  }

  bool isPassedOver() const override { return true; }
  void onCollision(Axis axis, Player& player) override {
    // Contact is reported once along each axis; keeping to Z lets one press of the button ask
    // once.
    if (axis != Axis::Z || isSold() || !isFacedBy(player)) return;
    // Her gold is shown as soon as she faces the item, before she presses anything.
    Game1::Gui->AddGuiTicker(IngredientList::GoldCoin, player.Gold);
    if (!player.uses(player.ShowDialogButton, true)) return;
    if (const Offer* offered = offer()) askFor(*offered);
  }

  void Draw(SpriteBatch& batch) override {
    if (isSold()) return;
    // Row picks the column despite its name: item 3 is cut out at X 96.
    batch.Draw(Game1::masterTileset, {.at = lying(Position) + Vector2{28, -40},
                                      .cell = {32 * Row, 592, 32, 32},
                                      .origin = Center,
                                      .depth = Zdepth + Position.Z + 48});
    const Player& player = *Game1::player;
    if (!isFacedBy(player) || !GetRectangle().Intersects(player.GetRectangle())) return;
    if (const Offer* offered = offer()) drawPrice(batch, offered->price());
  }

 private:
  // An item whose IDNumber is 0 also ends up here from the start, since Init passes that 0 on as
  // Row.
  bool isSold() const { return Row == 0 || Row == int(ItemList::Empty); }

  bool isFacedBy(const Player& player) const {
    // Size.Z is 12, so her X may lie between 4 left of Position and 52 right of it, both ends
    // excluded.
    const float x = player.Position.X - Position.X;
    return player.Direction == facing::Up && x > -4 && x < 4 * Size.Z + 4;
  }

  // On a tag above it, where she doesn't hide it.
  void drawPrice(SpriteBatch& batch, int price) const {
    const std::string digits = std::to_string(price);
    // The digits are drawn at double size, so their measured width counts twice. The 48 more
    // leaves 36 for the coin before them and 12 behind. Digits 20 wide make a tag of 88, which
    // starts 28 - 44 = -16 from the item's place and so is centred over its picture.
    const int width = 2 * toInt(Game1::font0b->MeasureString(digits).X) + 48;
    const Vector2 corner = lying(Position) + Vector2{28 - width / 2, -108};
    // One more than the item's own depth, so the tag lies over it; coin and digits go another 0.1
    // above the tag.
    const float depth = Zdepth + Position.Z + 49;
    drawTag(batch, {toInt(corner.X), toInt(corner.Y), width, 32}, Color::White, depth);
    batch.Draw(Game1::masterTileset,
               {.at = corner + Vector2{12, 6}, .cell = {329, 148, 9, 9}, .scale = 2, .depth = depth + 0.1f});
    batch.DrawString(Game1::font0b, digits,
                     {.at = corner + Vector2{36, 0}, .scale = 2, .depth = depth + 0.1f});
  }

  // Whoever is nearest keeps the shop.
  std::optional<Vector3> keeper() const {
    // At equal distances the earlier one in the level's list stays. With no Talker in the level
    // the result is empty, and askFor passes it on as it is.
    std::optional<Vector3> found;
    for (const LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (dynamic_cast<const Talker*>(thing) &&
          (!found || thing->Position.DistanceTo(Position) < found->DistanceTo(Position)))
        found = thing->Position;
    return found;
  }

  enum Shops { Usual, Pirate, Darklands, DarklandsGhost };
  struct Offer {
    Shops shop;
    ItemList item;
    const char *question, *tag, *before = nullptr;

    // The price is the number behind the four characters of "buy_"; atoi stops at the next
    // underscore, so "buy_350_crystal" gives 350. A tag must keep this form, for without digits
    // there the price would be 0.
    int price() const { return std::atoi(tag + std::string_view("buy_").size()); }
  };

  // What this shop asks for it today.
  const Offer* offer() const {
    // Static, so the pointer handed out stays valid after the call. Each price stands twice, in
    // the question's text and in the tag, and both must be changed together.
    static constexpr Offer Offers[] = {
        {Darklands, ItemList::Jar_Empty,
         "Shop Owner: Would you like to buy that <B>Empty <B>Bottle for <Y>200 <Y>gold?", "buy_200_emptyJar"},
        {Darklands, ItemList::Crystal,
         "Shop Owner: That's a very special item. A small <G>Energy <G>Crystal. Would you like to buy it for "
         "<Y>350 <Y>gold?",
         "buy_350_crystal"},
        {Darklands, ItemList::HeartQ_1,
         "Shop Owner: That <R>Quarter <R>Heart is very rare. It will cost you <Y>350 <Y>gold?",
         "buy_350_heartPiece"},
        {DarklandsGhost, ItemList::Jar_Empty,
         "Shop Owner: Would you like to buy that <B>Empty <B>Bottle for the low price of <Y>100 <Y>gold?",
         "buy_100_emptyJar"},
        {DarklandsGhost, ItemList::Crystal,
         "Shop Owner: But I like you! I'll give you a friend discount. How about <Y>150 <Y>gold?",
         "buy_150_crystal",
         "Shop Owner: That's a very popular item, an <G>Energy <G>Crystal. Very expensive."},
        {DarklandsGhost, ItemList::HeartQ_1,
         "Shop Owner: Not many around here need it though, I'll let it go for <Y>150 <Y>gold?",
         "buy_150_heartPiece",
         "Shop Owner: I don't know if that <R>Quarter <R>Heart will do you any good... in your condition."},
        {Pirate, ItemList::Crystal,
         "Pirate Jimmy: That's a very special item. A small <G>Energy <G>Crystal. Would ye like to buy it "
         "for "
         "<Y>250 <Y>gold?",
         "buy_250_crystal"},
        {Pirate, ItemList::HeartQ_1,
         "Pirate Jimmy: That <R>Quarter <R>Heart for <Y>250 <Y>gold be a good deal I tell ya. Savvy?",
         "buy_250_heartPiece"},
        {Pirate, ItemList::Jar_DoubleDamage,
         "Pirate Jimmy: Would ya like to buy that there <Y>Double <Y>Damage <Y>Potion that I found for "
         "<Y>200 "
         "<Y>gold?",
         "buy_200_doubleDamage"},
        {Usual, ItemList::Crystal,
         "Shop Owner: That's a very special item. A small <G>Energy <G>Crystal. Would you like to buy it for "
         "<Y>250 <Y>gold?",
         "buy_250_crystal"},
        {Usual, ItemList::HeartQ_1,
         "Shop Owner: Would you like to buy that <R>Quarter <R>Heart for <Y>250 <Y>gold?",
         "buy_250_heartPiece"},
        {Usual, ItemList::Jar_Empty,
         "Shop Owner: Would you like to buy that <B>Empty <B>Bottle for <Y>150 <Y>gold?", "buy_150_emptyJar"},
    };
    // The shop is worked out at each call. In the dark lands the bottle's tag therefore goes from
    // 200 to 100 as soon as ghostTimer is above 0, and back when it has run out.
    Shops here = Usual;
    if (Game1::LevelName == "pirateShip-shop.tmx") here = Pirate;
    if (Game1::LevelName == "darklands-house2-shop.tmx")
      here = Game1::player->ghostTimer > 0 ? DarklandsGhost : Darklands;
    // An item that this shop has no entry for, such as Jar_DoubleDamage in the usual one, gives
    // null. It is still drawn, but gets no tag and no question.
    for (const Offer& offer : Offers)
      if (offer.shop == here && int(offer.item) == Row) return &offer;
    return nullptr;
  }

  // The speaker is set before anything is said, and the optional remark goes ahead of the
  // question. Velocity.X is no speed here but a mark: 1 on the item asked about and 0 on the
  // others of its Name, so an earlier question leaves no second mark behind.
  void askFor(const Offer& offer) {
    Game1::Dialoger->speaker = keeper();
    if (offer.before) say(offer.before);
    ask(offer.question, offer.tag);
    // The answer is about this one alone.
    for (LevelObject* thing : Game1::CurrentLevel->LevelObjects)
      if (thing->Name == Name) thing->Velocity.X = thing == this;
  }
};

OBJECT_KIND(ShopItem);

}  // namespace
