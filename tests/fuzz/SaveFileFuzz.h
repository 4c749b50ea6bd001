/*
 * Holds what a fuzzer of saves needs: a well-filled record to start from, and a check that reads,
 * writes and reads again. A broken promise ends in abort, which a fuzzer notices as a crash.
 */
#pragma once

#include <cstdlib>

#include "state/SaveFile.h"

// A save with something in every list.
inline SaveRecord longGame() {
  // The header repeats the player's health, maximum and gold as text, so these three must be
  // changed in both places.
  SaveRecord save;
  save.header = {true, "5.3.2024  9:07pm", "02:07:45", "24", "23", "512"};
  save.player.Inventory = {ItemList::Guitar, ItemList::Jar_Health};
  save.player.Ingredients = {IngredientList::Apple, IngredientList::Fish10};
  save.player.Items_Count[8] = 7;
  save.player.MaxHealth = 24;
  save.player.Health = 23;
  save.player.Gold = 512;
  save.player.Ability = {"Kestrelmoor2.E_Guitar", "Kestrelmoor2.E_Jar_Health"};
  save.player.InMineCart = true;
  save.globals.MainQuestObjective = Globaler::dark_enterTown;
  save.globals.Learned_Songs = {Globaler::WakeUp, Globaler::GrandpaHint};
  save.globals.Learned_Potions = {ItemList::Jar_Ghost};
  save.globals.OW_Current_X = save.globals.OW_Current_Y = 20;
  save.globals.FoundLevels = {"temple-8.tmx", "mansion-4.tmx"};
  save.globals.FoundOW = {{20, 20}, {21, 20}};
  save.globals.Rose_State = 3;
  save.Forest_Maze_Attempt = "343";
  save.Perma_Objects = {{"temple-8.tmx", "Chest", {100, 0, 200}, 1}};
  save.Perma_Enemies = {{"temple-8.tmx", "VultureBoss", {300, 0, 400}, 0}};
  save.Perma_MineCarts = {{"canyon-1.tmx", "3", {64, 0, 64}, 2}};
  return save;
}

// Whatever the bytes are, nothing happens; and what can be read, can be written and read again.
inline void survive(std::string_view bytes) {
  auto save = parseSave(bytes);
  if (!save) return;
  const std::string again = writeSave(*save);
  auto read = parseSave(again);
  // The two written texts are compared, not the input with the first: damaged input may be tidied
  // up once, but then the text must stay the same. An unreadable result is ruled out first, since
  // read is dereferenced after that.
  if (!read || writeSave(*read) != again) std::abort();
}
