#pragma once

class Level;

// Gives scenery what belongs to it: trees their shadows, torches their light and smoke, rocks a core that can
// be blown up.
void decorate(Level&);
