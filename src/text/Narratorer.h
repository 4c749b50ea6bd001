#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/Action.h"
#include "framework/Tweener.h"
#include "framework/Values.h"
#include "text/AnswerList.h"
#include "text/DialogueLine.h"
#include "text/LineTyper.h"

class SpriteBatch;

// Grandfather and the two children, who break into the story: black bubbles placed like the hours of a clock.
class Narratorer {
 public:
  static constexpr int Middle = 13;

  // The place is chosen by who speaks unless a clock position is given.
  void AddLine(std::string_view line, int clockPos = -1, std::string_view flag = {},
               std::vector<std::string> questions = {});
  void AddLine(std::string_view line, int clockPos, Action next);
  void ClearStuff();
  void Update(GameTime);
  void Draw(SpriteBatch&);
  // Scenes turn the page themselves: the next one, or the end of the line.
  void advance(Tweener&);

  std::vector<DialogueLine> DLines;
  std::vector<Color> nameColours;
  std::vector<int> clockPositions;
  float boxScale = 0;
  bool CloseBox = false;

 private:
  void begin(const DialogueLine&);
  void finish(int choice);

  Tweener tweener;
  LineTyper typer;
  AnswerList answers;
};
