#include "mapper/map/TileMap.h"

#include "art/Text.h"

namespace {

void quote(std::string& out, std::string_view text) {
  out += '"';
  for (char letter : text) {
    if (letter == '&')
      out += "&amp;";
    else if (letter == '<')
      out += "&lt;";
    else if (letter == '"')
      out += "&quot;";
    else
      out += letter;
  }
  out += '"';
}

// The game needs none of this. The Tiled editor shows the tiles by it, and would number them anew without.
void writeSheet(std::string& out, const std::string& name, int first) {
  out += "<tileset firstgid=\"" + std::to_string(first) + "\" name=\"" + name +
         "\" tilewidth=\"16\" tileheight=\"16\"><image source=\"../Sprites/Tilesets/" + name +
         ".png\"/></tileset>\n";
}

template <class T>
void writeLayer(std::string& out, const std::string& name, const Plane<T>& plane) {
  out += "<layer name=\"" + name + "\" width=\"" + std::to_string(plane.width) + "\" height=\"" +
         std::to_string(plane.height) + "\"><data>";
  for (T value : plane.values) {
    out += "<tile gid=\"";
    out += std::to_string(value);
    out += "\"/>";
  }
  out += "</data></layer>\n";
}

void writeGroup(std::string& out, const std::string& name, const std::vector<Placed>& things) {
  out += "<objectgroup name=\"" + name + "\">\n";
  for (const Placed& thing : things) {
    out += " <object name=";
    quote(out, thing.name);
    out += " x=\"" + shortNumber(thing.x) + "\" y=\"" + shortNumber(thing.y) + "\">";
    if (!thing.properties.empty()) {
      out += "<properties>";
      for (const auto& [key, value] : thing.properties) {
        out += "<property name=";
        quote(out, key);
        out += " value=";
        quote(out, value);
        out += "/>";
      }
      out += "</properties>";
    }
    out += "</object>\n";
  }
  out += "</objectgroup>\n";
}

}  // namespace

// The game tells the parts apart by their order.
std::string TileMap::xml() const {
  std::string size =
      "width=\"" + std::to_string(codes.width) + "\" height=\"" + std::to_string(codes.height) + "\"";
  std::string out =
      "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<map version=\"1.0\" orientation=\"orthogonal\" " + size +
      " tilewidth=\"16\" tileheight=\"16\">\n";
  writeSheet(out, "tileset1", 1);
  writeSheet(out, "tileset2", 3601);
  out += "<tileset firstgid=\"100001\" name=\"spare1\"/><tileset firstgid=\"100002\" name=\"spare2\"/>\n";
  for (int i = 0; i < 5; i++) writeLayer(out, "L" + std::to_string(i + 1), layers[i]);
  writeLayer(out, "Collision", codes);
  writeGroup(out, "Animations", scenery);
  writeGroup(out, "Lights", lights);
  writeGroup(out, "Objects", objects);
  writeGroup(out, "Enemies", enemies);
  return out + "</map>\n";
}
