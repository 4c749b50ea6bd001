#pragma once

#include <map>
#include <string>

// What happens to real players. In every level, anew at each objective, she quits once and continues, and
// then she dies once. The deadly blow is the only thing here that no button does.
namespace tale {

class Disturbance {
 public:
  void update();
  bool isDeadly() const { return isDying; }  // no hearts may be refilled now

  int quits = 0, deaths = 0;

 private:
  enum Next { Quit, Die, Nothing };
  std::map<std::pair<std::string, int>, int> next;  // by level and objective
  int wait = 0;                                     // updates
  bool isBusy = false, isDying = false;
};

}  // namespace tale
