// The bodies of the single-file libraries that read pictures and sounds.
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#include <stb/stb_image.h>
#include <stb/stb_vorbis.h>
