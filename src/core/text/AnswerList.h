#pragma once

#include <string>
#include <vector>

#include "framework/Values.h"

class SpriteBatch;

// The answers that slide in from the right when a line asks something.
class AnswerList {
 public:
  void offer(std::vector<std::string> names);
  int choose();   // the answer taken in this update, counted from 1; 0: none yet
  void Update();  // slides in and out
  void Draw(SpriteBatch&);
  bool isOut() const { return choiceX < 1; }

  bool choiceMode = false;  // answers are on offer

 private:
  int choices_Selected = 0;
  int choiceX = 0, choiceXMAX = 400;  // how far the list has come in, and how far it will
  int top = 0;
  std::vector<std::string> choices_Names;
};
