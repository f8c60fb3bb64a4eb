#pragma once

class MainPlainLand;

// Paints the ways of the city on the ground below it, and knows where there are neither ways nor blocks.
class PlainMap : public Component {
public:
    static const Handle<PlainMap>& Instance() { return instance_; }

    // Repaints the ground of this land after something was built or torn down on it.
    void Refresh(const MainPlainLand& land);
    // Returns whether neither a way nor a block lies within `distance` of `place`.
    bool IsFree(Vector2 place, float distance) const;

    struct Way {
        Vector2 from{0}, to{0};
        float width = 1.5f;
        BOUND_RECORD(Way)
    };

    void OnCreate() override;
    void OnStart() override;

private:
    BOUND(PlainMap)

    struct Plot {
        Handle<MainPlainLand> land;
        Vector2 center, half;
        bool isBuilt = false;
    };
    void FindPlots() const;
    // ToWay and ToPlot return the distance to the edge of the nearest way or block; below 0 inside it. With
    // `onlyBuilt`, blocks without a building don't count.
    static float ToWay(Vector2 place, const std::vector<Way>& ways);
    float ToPlot(Vector2 place, bool onlyBuilt) const;
    Vector2 PlaceOf(int column, int row) const;  // returns the place on the ground that a pixel shows

    std::vector<Way> ways;
    std::vector<Way> trails;    // trodden paths without paving
    std::vector<Way> walls;     // the ground below walls: it isn't painted, but no plants grow there
    std::vector<Vector2> road;  // the bends of one more way, from its beginning to its end
    float roadWidth = 3;
    Vector2 center{0}, size{100};  // centre and size of the part of the ground that is painted
    mutable std::vector<Plot> plots_;
    Ref<Texture> picture_;
    static inline Handle<PlainMap> instance_;
};
