#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/text/AnswerList.h"
#include "core/text/DialogueLine.h"
#include "core/text/LineTyper.h"
#include "framework/Action.h"
#include "framework/Tweener.h"

class SpriteBatch;
class SpriteFont;

// Grandfather and the two children, who break into the story: black bubbles placed like the hours of a clock.
class Narratorer {
 public:
  static constexpr int Middle = 13;

  // The place is chosen by who speaks unless a clock position is given.
  void AddLine(std::string_view line, int clockPos = -1, std::string_view flag = {},
               std::vector<std::string> questions = {});
  // The action runs when the line has been read.
  void AddLine(std::string_view line, int clockPos, Action next);
  void ClearStuff();
  void Update(GameTime);
  void Draw(SpriteBatch&);
  // How far up a bubble fills the lower left corner of the screen.
  int heightInCorner() const;
  // Scenes turn the page themselves: the next one, or the end of the line.
  void advance();

  std::vector<DialogueLine> DLines;  // the first is on show

 private:
  void begin();
  void close();
  void finish(int choice);
  Rectangle place() const;  // of the open bubble on the screen
  void drawBubble(SpriteBatch&) const;
  void drawFireside(SpriteBatch&) const;

  Tweener tweener;
  float boxScale = 0;  // 0 shut, 1 open
  // Or opening. The size does not tell: a tween that is cancelled still takes a step.
  bool isOpen = false;
  bool CloseBox = false;
  LineTyper typer;
  const SpriteFont* font = nullptr;  // of the line: the language may change while it is on show
  AnswerList answers;
  float firelight = 0;  // in which one sees the three of them, while all else is dark
  int fireTime = 0;     // ms
  int fireRow = 0;      // of its pictures, by who speaks
};
