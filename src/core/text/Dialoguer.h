#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/text/AnswerList.h"
#include "core/text/DialogueLine.h"
#include "core/text/LineTyper.h"
#include "framework/Action.h"

class SpriteBatch;

// The box in which people speak: at the bottom of the screen, or at its top where it would cover her, but
// rather over her feet than over a face. While a line waits in it the world stands still.
class Dialoguer {
 public:
  // "Name: text" in English; the colour is a tag such as "<R>" for the name.
  void AddLine(std::string_view line, std::string_view flag = {}, std::vector<std::string> questions = {},
               std::string_view colour = {});
  // The action runs when the line has been read.
  void AddLine(std::string_view line, Action next);
  void ClearStuff();
  static bool somebodySpeaks();  // here, or from the camp fire
  void Update(GameTime);
  void Draw(SpriteBatch&);
  Rectangle place() const;  // of the box on the screen, once it has slid in
  int heightBelow() const;  // how far up it fills the screen, with the name on it

  std::vector<DialogueLine> DLines;  // the first is on show
  float offsetY = 0;                 // how far the box has slid in
  std::optional<Vector3> speaker;    // where he stands who speaks to her, until he has finished
  AnswerList answers;

 private:
  void begin();
  bool wouldCoverHer() const;
  bool belongsAbove() const;
  bool isOnHerWay() const;
  void finish(int choice);
  void drawBox(SpriteBatch&, Vector2 corner) const;
  void drawButtons(SpriteBatch&, Vector2 corner) const;

  bool isAbove = false;
  int patience = 0;  // how long the box still waits for her to come out from under it, in milliseconds
  LineTyper typer;
};
