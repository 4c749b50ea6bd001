#pragma once

#include <string>
#include <vector>

#include "framework/Values.h"

class SpriteBatch;

// The answers that slide in from the right when a line asks something.
class AnswerList {
 public:
  void offer(std::vector<std::string> names, Rectangle question);  // clear of the question
  int choose();   // the answer taken in this update, counted from 1; 0: none yet
  void Update();  // slides in and out
  void Draw(SpriteBatch&);
  bool isOut() const { return choiceX < 1; }

  bool choiceMode = false;  // answers are on offer
  Rectangle place;          // on the screen, once they are all in

 private:
  int choices_Selected = 0;
  int choiceX = 0, choiceXMAX = 400;  // how far the list has come in, and how far it will
  std::vector<std::string> choices_Names;
};
