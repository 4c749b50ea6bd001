#include "story/scenes/CloudRows.h"

#include "core/scenes/Puppet.h"

namespace {

float lengthOf(const Puppet& piece) { return float(4 * piece.FrameSize.X - 128); }  // the ends overlap

}  // namespace

CloudRows::CloudRows(std::initializer_list<Row> rows) : rows(rows) {
  for (const Row& row : rows)
    for (int copy = 0; copy < 2; ++copy) {
      Puppet* piece = Lifetime::make<Puppet>(row.actor, Vector3{-64, 0, row.z});
      piece->play("idle");
      if (copy == 1) piece->myX += lengthOf(*piece);
      piece->ForceZdepth = row.depth + 0.01f * float(copy);
      pieces.push_back(piece);
    }
}

void CloudRows::drift() {
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    Puppet& piece = *pieces[i];
    piece.myX -= rows[i / 2].drift;
    if (piece.myX < float(-4 * piece.FrameSize.X)) piece.myX += 2 * lengthOf(piece);  // behind the other
  }
}
