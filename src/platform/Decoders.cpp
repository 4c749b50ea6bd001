// The body of the single-file library that reads sounds.
#include <stb/stb_vorbis.h>
