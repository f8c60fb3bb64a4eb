#pragma once
#include "engine/SceneObject.h"

// A made-up city for measuring: rows of buildings, each of coloured solids, on a plain.
class City {
public:
    static constexpr int kRows = 6, kColumns = 10;
    City();
    void AddHud();  // panels with pictures and texts along the edges

    Handle<SceneObject> camera;
};
