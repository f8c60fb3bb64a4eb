#pragma once
#include "engine/render/Texture.h"

class MainPlainLand;

// Paints the ways of the city on the ground that it belongs to, and knows where neither ways nor plots are.
class PlainMap : public Component {
public:
    static const Handle<PlainMap>& Instance() { return instance_; }

    void Refresh(const MainPlainLand& land);  // something has been built there, or torn down
    // Whether neither a way nor a plot lies within that distance.
    bool IsFree(Vector2 place, float distance) const;

    struct Way {
        Vector2 from{0}, to{0};
        float width = 1.5f;
        BOUND_RECORD(Way)
    };

    void OnCreate() override { instance_ = this; }
    void OnStart() override;

private:
    BOUND(PlainMap)

    struct Plot {
        Handle<MainPlainLand> land;
        Vector2 center, half;
    };
    void FindPlots() const;
    // How far it is to the nearest edge; less than 0 inside.
    float ToWay(Vector2 place) const;
    float ToPlot(Vector2 place, bool isBuilt) const;
    Vector2 PlaceOf(int column, int row) const;  // of a pixel

    std::vector<Way> ways;
    Vector2 center{0}, size{100};  // of the part of the ground that is painted
    mutable std::vector<Plot> plots_;
    Ref<Texture> picture_;
    static inline Handle<PlainMap> instance_;
};
