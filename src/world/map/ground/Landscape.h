#pragma once
#include "rules/MapRules.h"

// Describes the land of the world map at each place. It depends on the place alone, so every player sees the same. It
// is only for the eye: the lakes are shallow, and marches go straight through everything.
class Landscape {
public:
    struct Spot {
        // Above 0 the place is warm, dry or wooded. Warmth and dryness together define the four regions.
        float warmth, dryness, woods;
        float light;  // brightness, about 1; slopes towards the sun have more
        // Heights from 0 to 1: here, a short way further up the screen, and towards the sun
        float height, heightBehind, heightSunward;
        float aboveWater;   // approximate distance to the shore in tiles; below 0 in a lake or the sea
        float besideRiver;  // approximate distance to the middle of a river in tiles; below 0 on its other side
        float besidePath;   // approximate distance to the middle of a path in tiles; below 0 on its other side
        float inBlackLand;  // distance to the black land's border in tiles; below 0 outside
    };

    // What a place looks like on a map of the whole kingdom. The coast has larger bays there than on the ground.
    struct FarSpot {
        float warmth, dryness;  // as in Spot, but with fewer small patches
        // Distances in tiles: to the coast, to the middle of a river, and to the black land's border. Below 0 in the
        // sea, on the river's other side, and outside the black land.
        float fromCoast, besideRiver, inBlackLand;
    };

    Landscape();  // prepares the description of the map in its current size

    Spot At(Vector2 tile) const;  // describes a place; whole numbers are the corners of tiles
    FarSpot FromAfar(Vector2 tile) const;
    static float BesidePath(Vector2 tile);  // as in Spot
    // Returns the tiles in the main camera's view, which may lie beyond the map's edge.
    static MapRules::Square TilesInView();

private:
    float InBlackLand(Vector2 tile) const;

    float size_;
    std::optional<MapRules::Square> blackLand_;
};
