#pragma once

#include "mapper/draft/Draft.h"

// Ground that looks free is free: something must be seen of all that stops her.
void checkUnseen(Draft& draft);
