#include "engine/Layers.h"

// The layers into which the game sorts its objects, besides those of the engine. Templates and ray casts use these
// names.
[[maybe_unused]] static const bool areNamed = [] {
    int layer = 8;
    for (const char* name : {"Entities", "Unit", "Terrain"}) Layers::SetName(layer++, name);
    return true;
}();
