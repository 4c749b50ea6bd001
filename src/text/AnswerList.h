#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/Values.h"

class SpriteBatch;

// The answers that slide in from the right when a line asks something.
class AnswerList {
 public:
  void offer(std::vector<std::string> names);
  void clear();
  std::optional<int> choose();  // the answer taken in this update, counted from 1
  void slide();                 // once an update
  void Draw(SpriteBatch&, int right, int textY);

  bool choiceMode = false;
  int choices_Selected = 0;
  int choiceX = 0, choiceXMAX = 400;  // how far the list has come in, and how far it will
  std::vector<std::string> choices_Names;
};
