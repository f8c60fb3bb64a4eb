#pragma once
#include "engine/render/Sprite.h"

// Name and picture of a castle or of an alliance's building. Both are empty if the tables don't contain it.
struct Landmark {
    static std::optional<Landmark> Of(int nodeType, int cid);  // returns nothing for other kinds of nodes

    std::string name;
    Ref<Sprite> icon;
};
