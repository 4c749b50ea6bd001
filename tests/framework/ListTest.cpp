/*
 * Changes a list in the middle of a walk and checks who was met and who is left. Every row is
 * played twice, with a plain for loop and with List::walk, and both have to give the same. Things
 * are plain letters, and meet does the row's mischief right after a letter was written down.
 */
#include <string>

#include "Test.h"
#include "framework/List.h"

// Each walk writes whom it meets. 'x' wants to leave, and what else happens is up to the row.
TEST(ListsMayChangeWhileTheyAreWalked) {
  const struct {
    const char* about;
    void (*meet)(List<char>& list, char thing);
    const char *met, *left;
  } rows[] = {
      {"who wants to leave does", [](List<char>&, char) {}, "abxcxd", "abcd"},
      {"who joins has a turn",
       [](List<char>& list, char thing) {
         // Newcomers go to the end and are reached by the walk that is under way.
         if (thing == 'a') list.add('n'), list.add('x');
       },
       "abxcxdnx", "abcdn"},
      {"who came before leaves: nobody is skipped",
       [](List<char>& list, char thing) {
         // Everything after a moves up by one place, and a bare index would now jump over the x.
         if (thing == 'c') list.remove('a');
       },
       "abxcxd", "bcd"},
      {"who comes later leaves: no turn",
       [](List<char>& list, char thing) {
         if (thing == 'a') list.remove('c');
       },
       "abxxd", "abd"},
      {"removed at its own turn: once is enough",
       [](List<char>& list, char thing) {
         // This takes out both x, so the second one is never met. The false that walk gets
         // afterwards must not take anything else.
         if (thing == 'x') list.remove('x');
       },
       "abxcd", "abcd"},
      {"all leave",
       [](List<char>& list, char thing) {
         if (thing == 'b') list.clear();
       },
       "ab", ""},
  };
  for (const auto& row : rows) {
    for (bool plain : {false, true}) {
      List<char> list;
      for (char thing : std::string("abxcxd")) list.add(thing);
      std::string met, left;
      if (plain) {
        for (char thing : list) met += thing, row.meet(list, thing);
        // A plain loop cannot answer that x wants to leave, so all x are removed afterwards.
        list.remove('x');
      } else {
        list.walk([&](char thing) {
          met += thing;
          row.meet(list, thing);
          return thing != 'x';
        });
      }
      for (char thing : list) left += thing;
      expect(met, row.met, row.about);
      expect(left, row.left, row.about);
    }
  }
}
