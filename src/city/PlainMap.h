#pragma once
#include "engine/render/Texture.h"

// Paints the ways of the city on the ground that it belongs to, and knows where neither ways nor plots are.
class PlainMap : public Component {
public:
    // Whether nothing is built within that distance.
    bool IsFree(Vector2 place, float distance) const;

    struct Way {
        Vector2 from{0}, to{0};
        float width = 1.5f;
        BOUND_RECORD(Way)
    };

    void OnStart() override;

private:
    BOUND(PlainMap)

    struct Plot {
        Vector2 center, half;
    };
    void FindPlots() const;
    float ToWay(Vector2 place) const;  // how far it is to the nearest edge; less than 0 on a way
    float ToPlot(Vector2 place) const;

    std::vector<Way> ways;
    Vector2 center{0}, size{100};  // of the part of the ground that is painted
    mutable std::vector<Plot> plots_;
};
