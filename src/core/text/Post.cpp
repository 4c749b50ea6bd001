/*
 * Runs the postal round from a table of deliveries and a record in Game1::Globals of the one under
 * way. handOut looks up a number, writes the record and says the offer; deliver compares the
 * record with the level she is in and hands the thing over; remind repeats the errand. The table
 * itself never changes: progress lies in the Postal fields alone, so they have to be written
 * together. An express delivery also depends on Postal_DeliveryTimer, which deliver sets to -3000
 * when it is done.
 */
#include "core/text/Post.h"

#include "core/effects/Items.h"
#include "core/text/Say.h"
#include "core/things/LevelObject.h"
#include "core/world/Level.h"

namespace post {

// handOut stores the value in Postal_DeliveryType, and deliver reads it back from there; whatever
// is not Letter is handed over as a package.
enum Things { Letter, Parcel };

struct Delivery {
  // The key by which find looks and which handOut keeps in Postal_State. It has to be unique, as
  // find stops at the first match.
  int number;
  // Compared as a whole with Game1::LevelName, so the ending ".tmx" belongs to it. Two deliveries
  // may share a level and a recipient, as 20 and 22 do; the number alone tells them apart.
  std::string_view level;
  Things thing;
  // Compared with the IDNumber of the "NPC_2" objects in that level. If nobody there has it, the
  // thing still flies to somebody, see recipient.
  int recipient;  // the number of his looks
  // Decides the status that is recorded and the event that goes with the offer. The minutes stand
  // only in the spoken words: there is no field for them here, so a change of the time must be
  // made in the lines as well.
  bool isExpress;
  // Most offers open with an answer to the delivery before, as when number 12 pays for number 11.
  // Entries therefore cannot change places without new words.
  Lines offer;
  // Said without an event, so it starts nothing anew. Number 23 has none: Derada gives it out, and
  // it goes to the post office itself.
  Lines reminder;
  // Filled for the express deliveries 16, 19 and 27 and empty for the rest, which remind never
  // asks for it. A new express delivery needs these lines too.
  Lines again;  // when the clock has run out
};

const std::vector<Delivery>& deliveries() {
  // The values stand in the order of the fields of Delivery. Strings with no comma between them
  // are joined into one spoken line, so a forgotten comma would run two lines together. A colour
  // tag reaches only to the end of its word: "<Y>10 <Y>gold" needs two, and in "<R>Northeast
  // corner" the second word stays plain.
  static const std::vector<Delivery> all{
      {11,
       "orrin-house4.tmx",
       Letter,
       11,
       false,
       {"Postmaster Zerazo: Splendid! We'll start you off with something local, until your legs get used to "
        "it.",
        "Postmaster Zerazo: Run this letter to Geoff. He lives in the <R>Northeast corner of town."},
       {"Postmaster Zerazo: You've still got that letter. I can see it sticking out of your boot.",
        "Postmaster Zerazo: Geoff lives in the <R>Northeast corner of town."},
       {}},
      {12,
       "anchor-house4.tmx",
       Parcel,
       36,
       false,
       {"Postmaster Zerazo: Delivered, and not even chewed on! Here are <Y>10 <Y>gold, and it's <Y>10 more "
        "for "
        "every delivery.",
        "Postmaster Zerazo: That's well above the usual pay. The usual pay was a pat on the back.",
        "Postmaster Zerazo: Next is a parcel for Joanne in the <J>Emerald <J>Jungles.",
        "Postmaster Zerazo: She lives in a small house in the <R>Southwest corner of <J>Anchortown."},
       {"Postmaster Zerazo: Joanne's parcel ought to get there soon. It has begun to smell.",
        "Postmaster Zerazo: Small house, <R>Southwest corner of <J>Anchortown."},
       {}},
      {13,
       "canyon-house2.tmx",
       Letter,
       45,
       false,
       {"Postmaster Zerazo: You're back! I wasn't sure it could be done. I'd already framed your picture.",
        "Postmaster Zerazo: Those jungles are simply overrun with pirates.",
        "Postmaster Zerazo: How do you feel about sand? The next one goes to the <N>Sunkiss <N>Canyons.",
        "Postmaster Zerazo: Deliver this letter to Jacob in <N>Dustwood. He is a cook, if I recall."},
       {"Postmaster Zerazo: Forgot the way? I won't tell the customers.",
        "Postmaster Zerazo: Jacob lives on the <R>West side of <N>Dustwood, the canyon town."},
       {}},
      {14,
       "overworld-19x18-flowerShop.tmx",
       Letter,
       63,
       false,
       {"Postmaster Zerazo: Great work! You look tanned. It suits you better than it does the envelope.",
        "Postmaster Zerazo: The next letter goes to Flo's new flower shop, <R>Northwest of town.",
        "Postmaster Zerazo: She came by and asked for it. Then she came by again. And again.",
        "Postmaster Zerazo: I know she'll be excited to get this. (She sure smelled nice.)"},
       "Postmaster Zerazo: Flo still waits for her letter, in the flower shop <R>Northwest of <M>Zezovuduz.",
       {}},
      {15,
       "overworld-24x18-blueTent.tmx",
       Letter,
       10,
       false,
       {"Postmaster Zerazo: Another success! Did she say anything about me? No? No matter.",
        "Postmaster Zerazo: The next letter is for Thomas, the leader of the carnival.",
        "Postmaster Zerazo: They've pitched their camp somewhere in the <P>Periwinkle <P>Woods. Well hidden, "
        "too.",
        "Postmaster Zerazo: You might have to search the area for him."},
       "Postmaster Zerazo: Thomas must be at the carnival's camp in the <P>Periwinkle <P>Woods. Follow the "
       "music!",
       {}},
      {16,
       "anchor-shop.tmx",
       Parcel,
       35,
       true,
       {"Postmaster Zerazo: Great work! You found a tent in a haunted forest. I can't find my glasses.",
        "Postmaster Zerazo: Now for something special... an express delivery! Very time sensitive.",
        "Postmaster Zerazo: It has to be with Tim in <J>Anchortown within <R>2 <R>minutes.",
        "Postmaster Zerazo: They're eels. If they're late, they spoil, and so does the whole street.",
        "Postmaster Zerazo: Get this package to the shop owner on the houseboat as quick as you can."},
       {"Postmaster Zerazo: Quick, quick! What are you doing here?!",
        "Postmaster Zerazo: Get that parcel to Tim in <J>Anchortown!"},
       {"Postmaster Zerazo: I suspected trouble when I smelled you coming.",
        "Postmaster Zerazo: Don't worry. Eels happen to the best of us.",
        "Postmaster Zerazo: I've got another parcel of them right here.",
        "Postmaster Zerazo: You have 2 minutes to get them to Tim in <J>Anchortown, in the <J>Emerald "
        "<J>Jungles."}},
      {17,
       "witchHut-canyons.tmx",
       Letter,
       42,
       false,
       {"Postmaster Zerazo: It's good to know that I can count on you for express deliveries.",
        "Postmaster Zerazo: This next letter is important witch business. It hums when you shake it.",
        "Postmaster Zerazo: Deliver it to Broomhilda, the witch in the <N>Sunkiss <N>Canyons."},
       {"Postmaster Zerazo: That letter is for Broomhilda, the witch. Please don't open it. I like you with "
        "two "
        "legs.",
        "Postmaster Zerazo: Her hut lies <R>Northeast of <N>Dustwood."},
       {}},
      {18,
       "darklands-house1.tmx",
       Letter,
       49,
       false,
       {"Postmaster Zerazo: Not even a toad! I mean, you're not even a toad. Well done!",
        "Postmaster Zerazo: Next we have Victoria in <P>Monsterton. Have you ever been to that town?",
        "Postmaster Zerazo: I'm not exactly sure where she lives; just ask around town."},
       {"Postmaster Zerazo: Victoria lives in that town in the <P>Periwinkle <P>Woods.",
        "Postmaster Zerazo: That's all I know, and it's more than I wanted to."},
       {}},
      {19,
       "pirateShip-shop.tmx",
       Parcel,
       55,
       true,
       {"Postmaster Zerazo: I hope that last letter was no trouble. You look a little pale.",
        "Postmaster Zerazo: Ready for another express delivery? It's for Jimmy, a pirate in the <J>Emerald "
        "<J>Jungles.",
        "Postmaster Zerazo: Since the pirates disbanded he has been living in the abandoned ship."},
       {"Postmaster Zerazo: You have 3 minutes, and you're spending them on me! I'm touched. Now run!",
        "Postmaster Zerazo: Jimmy lives in the abandoned ship in the <J>Emerald <J>Jungles."},
       {"Postmaster Zerazo: Too late? His mother has thought of that. She sent two.",
        "Postmaster Zerazo: You have 3 minutes to get this package to Jimmy the Pirate in the <J>Emerald "
        "<J>Jungles."}},
      {20,
       "overworld-16x17.tmx",
       Letter,
       58,
       false,
       {"Postmaster Zerazo: Another express delivery done! I was so nervous that I stamped my own hand.",
        "Postmaster Zerazo: Now here's a strange one. It's for somebody called Derada.",
        "Postmaster Zerazo: The address only says 'Town at the Center of the Maze'.",
        "Postmaster Zerazo: You are so good at your job, I'm sure you'll figure it out."},
       {"Postmaster Zerazo: 'Town at the Center of the Maze'. I don't know what it means either.",
        "Postmaster Zerazo: But that is where Derada's letter goes."},
       {}},
      {21,
       "anchor-house6-sandCastle.tmx",
       Letter,
       39,
       false,
       {"Postmaster Zerazo: A whole town in there? <R>Blockburg? I've seen that name, somewhere under my "
        "lunch.",
        "Postmaster Zerazo: While I look for it, here's one for Sharon in the <J>Emerald <J>Jungles.",
        "Postmaster Zerazo: She lives with her son in a house down by the beach."},
       {"Postmaster Zerazo: The letter in your bag belongs to Sharon.",
        "Postmaster Zerazo: She lives by the beach in the <J>Emerald <J>Jungles, with her son."},
       {}},
      {22,
       "overworld-16x17.tmx",
       Parcel,
       58,
       false,
       {"Postmaster Zerazo: You deserve that! But anyway, back to this package of letters for <R>Blockburg.",
        "Postmaster Zerazo: We don't have any kind of records for the villagers. Try delivering them to "
        "Derada again.",
        "Postmaster Zerazo: I'm sure he can figure out who they belong to."},
       "Postmaster Zerazo: Please take that box of letters to Derada, in <R>Blockburg.",
       {}},
      {23,
       "orrin-postOffice.tmx",
       Parcel,
       24,
       false,
       {"Derada: Letters! From outside! A whole box of them!",
        "Derada: This one wishes my aunt a happy thirtieth birthday. She'll be ninety in spring.",
        "Derada: You know, we never stopped writing back. We just had nobody to carry it.",
        "Derada: So here's a box of our letters. It's only sixty years' worth.",
        "Derada: Please take them back to the post office for me."},
       {},
       {}},
      {24,
       "overworld-21x17-wizHouse.tmx",
       Parcel,
       64,
       false,
       {"Postmaster Zerazo: Is that... a box of letters? There's nothing in the world I like more!",
        "Postmaster Zerazo: While you were away, another parcel came in. It's for the Sky Wizard.",
        "Postmaster Zerazo: Gray beard, pointy purple hat - you've probably met him. He lives Northeast of "
        "town."},
       "Postmaster Zerazo: That parcel is for the Sky Wizard. He lives <R>Northeast of town.",
       {}},
      {25,
       "overworld-19x21.tmx",
       Letter,
       43,
       false,
       {"Postmaster Zerazo: Did you see his hat? I'd give a month of stamps for a hat like that.",
        "Postmaster Zerazo: Now, this letter is for a man called Steve, out by the <N>Sunkiss <N>Canyons.",
        "Postmaster Zerazo: Hmm, I don't have a house address for him. You might have to look for him."},
       "Postmaster Zerazo: Steve is out there by the <N>Sunkiss <N>Canyons somewhere. Try shouting 'Steve'.",
       {}},
      {26,
       "trollHouse.tmx",
       Letter,
       78,
       false,
       {"Postmaster Zerazo: From now on I take no more letters without a proper address.",
        "Postmaster Zerazo: This one at least names a bridge. It's just not a bridge I know.",
        "Postmaster Zerazo: Do you know a troll named Gruff that lives under a bridge?"},
       "Postmaster Zerazo: Check all the bridges you know. Gruff must live under one of them.",
       {}},
      {27,
       "overworld-16x19-dojo.tmx",
       Parcel,
       75,
       true,
       {"Postmaster Zerazo: You're so good at this that I can see my floor again. I'd forgotten we had a "
        "carpet.",
        "Postmaster Zerazo: Letters that lay here for years, all gone!",
        "Postmaster Zerazo: Here's one more express delivery, for the dojo in the <N>Sunkiss <N>Canyons.",
        "Postmaster Zerazo: Deliver this package to Vodu in under 2 minutes."},
       "Postmaster Zerazo: Don't waste your time talking! Vodu's dojo! Go!",
       {"Postmaster Zerazo: Late again? Good thing that he always orders two. Here's the other one.",
        "Postmaster Zerazo: You have 2 minutes to get this package to Dojo Vodu in the <N>Sunkiss "
        "<N>Canyons."}},
      {28,
       "darklands-house5.tmx",
       Letter,
       53,
       false,
       {"Postmaster Zerazo: Great delivery! And look, another letter came in. The only one today.",
        "Postmaster Zerazo: It's addressed to Charlotte in <P>Monsterton, the town in <P>Periwinkle "
        "<P>Woods."},
       "Postmaster Zerazo: There's a letter for Charlotte to be taken to <P>Monsterton.",
       {}},
  };
  // Built at the first call and kept until the program ends, so the pointers that find gives out
  // stay valid.
  return all;
}

const Delivery* find(int number) {
  for (const Delivery& delivery : deliveries())
    if (delivery.number == number) return &delivery;
  // Null for a number outside the table; handOut and remind then return before they change or say
  // anything.
  return nullptr;
}

// Whoever has the looks that the address tells; else the last one in the room.
Vector3 recipient() {
  // Walks through the whole level without stopping at a match, so of two people with the same
  // looks the later one is taken. With the looks 40, 58 and 12 in the room, 58 finds the second
  // person, and 99 falls back on the third.
  Vector3 last, addressee;
  bool found = false;
  for (const LevelObject* person : Game1::CurrentLevel->LevelObjects) {
    if (!person->is("NPC_2")) continue;
    last = person->Position;
    if (person->IDNumber != Game1::Globals->Postal_NPCIndex) continue;
    addressee = person->Position;
    found = true;
  }
  return found ? addressee : last;
}

bool isAwaitedHere(int status) {
  const Globaler& record = *Game1::Globals;
  // Both must agree: the right status in another level does not count, nor does the right level
  // once the thing has been delivered.
  return record.Postal_DeliveryStatus == status && record.Postal_DeliveryMap == Game1::LevelName;
}

void send(const Delivery& delivery) {
  std::string_view event = delivery.thing == Letter ? "giveLetter" : "givePackage";
  // Express goes before the kind of thing, so even an express letter would be sent with
  // "givePackage_Timed".
  say(delivery.offer, delivery.isExpress ? "givePackage_Timed" : event);
}

}  // namespace post

// True only in the level of the recipient. A clock that runs out on the way changes nothing here
// until she arrives; a timer of exactly 0 is already too late.
bool post::comesTooLate() { return isAwaitedHere(Express) && Game1::Globals->Postal_DeliveryTimer <= 0; }

// Reaches below zero on purpose of the range: at -1 the delivery is late, yet the clock still
// counts as present. Only at -3000, the value deliver leaves behind, is there none.
bool post::hasClock() { return Game1::Globals->Postal_DeliveryTimer > -3000; }

bool post::deliver() {
  // An ordinary delivery passes by the first test alone, whatever the timer says. An express one
  // must be awaited here and still have time left. This has to be asked before the status changes
  // below, as comesTooLate reads it too.
  if (!isAwaitedHere(Waits) && (!isAwaitedHere(Express) || comesTooLate())) return false;
  Globaler& record = *Game1::Globals;
  // From here on neither test above can pass, so a second call returns false and hands over
  // nothing twice. The type and the looks stay in the record, and the lines below still need them.
  record.Postal_DeliveryStatus = Delivered;
  record.Postal_DeliveryTimer = -3000;
  const ItemList thing = record.Postal_DeliveryType == Letter ? ItemList::Letter : ItemList::Package;
  // Starts at her place and is given the recipient's, raised by Overhead, as its goal.
  spawn<P_GiveNPCItem>(Game1::player->Position, int(thing), recipient() + Vector3{0, Overhead, 0});
  take(thing);
  return true;
}

void post::handOut(int number) {
  const Delivery* delivery = find(number);
  if (!delivery) return;
  Globaler& record = *Game1::Globals;
  // Replaces whatever delivery was recorded before, finished or not. deliver does not clear the
  // number, so remind finds the same entry until the next handOut.
  record.Postal_State = number;
  record.Postal_DeliveryMap = delivery->level;
  record.Postal_DeliveryType = delivery->thing;
  record.Postal_NPCIndex = delivery->recipient;
  record.Postal_DeliveryStatus = delivery->isExpress ? Express : Waits;
  // Said last, when the record is complete, so that whatever the event sets off finds the new
  // delivery in it. The timer is not touched here.
  send(*delivery);
}

void post::remind() {
  const Delivery* delivery = find(Game1::Globals->Postal_State);
  if (!delivery) return;
  // The record stays as it is, since the second attempt has the same level, recipient and status;
  // only the lines and the timed event come again. The status is not asked, and the -3000 of a
  // finished delivery also counts as run out, so this is meant for a delivery that is still open.
  if (delivery->isExpress && Game1::Globals->Postal_DeliveryTimer <= 0)
    say(delivery->again, "givePackage_Timed");
  else
    say(delivery->reminder);
}
