#pragma once

class LevelObject;
class Player;

namespace sword {

// Singing stones stand so close that the blade can reach two, but a stroke rings one: the nearest before her.
bool isMeant(const Player&, const LevelObject&);

}  // namespace sword
