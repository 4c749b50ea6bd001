#pragma once

struct Canvas;

// A driver makes its code for a way of drawing only when that is first used, which can take several frames'
// time. So each way is tried once on a scrap of a picture, while the splash is shown.
namespace Rehearsal {

void begin(Canvas&);
bool next();  // false if nothing was left to try

}  // namespace Rehearsal
