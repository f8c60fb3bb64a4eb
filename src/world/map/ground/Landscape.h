#pragma once
#include "rules/MapRules.h"

// What the land of the world map is like at each place. It follows from the place alone, so every player sees the
// same, and it is only for the eye: the lakes are shallow, and marches go straight through everything.
class Landscape {
public:
    struct Spot {
        // Above 0 it is so, and at 0 is the border. The first two make the four regions.
        float warmth, dryness, woods;
        float light;        // about 1; slopes towards the sun have more
        float aboveWater;   // about the tiles to the shore; below 0 in a lake or the sea
        float besideRiver;  // about the tiles to the middle of one; below 0 on its other side
        float inBlackLand;  // tiles from its border; below 0 outside
    };

    Landscape();  // of the map's present size

    Spot At(Vector2 tile) const;                  // whole numbers are the corners of tiles
    static float Chance(int x, int y, int what);  // 0 to 1, always the same
    static MapRules::Square TilesInView();        // of the main camera; also those beyond the map

private:
    float size_;
    std::optional<MapRules::Square> blackLand_;
};
