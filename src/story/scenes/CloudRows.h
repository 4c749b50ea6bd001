#pragma once

#include <initializer_list>
#include <vector>

class Puppet;

// Rows of clouds that drift to the left for ever, pieces of the same bank behind one another.
class CloudRows {
 public:
  struct Row {
    const char* actor;
    float z;
    float drift;  // an update
    float depth;  // the same wherever they are drawn
  };
  explicit CloudRows(std::initializer_list<Row>);

  void drift();

  std::vector<Puppet*> pieces;

 private:
  std::vector<Row> rows;
};
