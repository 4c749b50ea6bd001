// icons CONTENT OUT   enlarges the painted icon to the sizes that desktops ask for: OUT/32.png and so on

#include <cstdio>
#include <string>

#include "art/Png.h"

int main(int count, char** words) {
  if (count != 3) return std::fputs("icons CONTENT OUT\n", stderr), 2;
  const std::string out = words[2];
  Image icon;
  std::string error = readPng(out.substr(0, out.rfind('/')) + "/Sprites/icon.png", icon);
  for (int scale = 1; scale <= 8 && error.empty(); scale *= 2)
    error = writePng(icon.enlarged(scale), out + "/" + std::to_string(icon.width * scale) + ".png");
  if (!error.empty()) std::fprintf(stderr, "%s\n", error.c_str());
  return error.empty() ? 0 : 1;
}
