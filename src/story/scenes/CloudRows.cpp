#include "story/scenes/CloudRows.h"

#include "core/scenes/Puppet.h"

namespace {

constexpr int Copies = 3;  // two of the shortest would not fill the screen while the next one is on its way

float lengthOf(const Puppet& piece) { return float(4 * piece.FrameSize.X - 128); }  // the ends overlap

}  // namespace

CloudRows::CloudRows(std::initializer_list<Row> rows) : rows(rows) {
  for (const Row& row : rows)
    for (int copy = 0; copy < Copies; ++copy) {
      Puppet* piece = Lifetime::make<Puppet>(row.actor, Vector3{-64, 0, row.z});
      piece->play("idle");
      piece->myX += float(copy) * lengthOf(*piece);
      piece->ForceZdepth = row.depth + 0.01f * float(copy);
      pieces.push_back(piece);
    }
}

void CloudRows::drift() {
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    Puppet& piece = *pieces[i];
    piece.myX -= rows[i / Copies].drift;
    if (piece.myX < float(-4 * piece.FrameSize.X))
      piece.myX += Copies * lengthOf(piece);  // behind the others
  }
}
