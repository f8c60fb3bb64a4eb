#pragma once
#include <deque>

#include "engine/Curve.h"
#include "engine/render/Renderer.h"
#include "engine/render/Ribbon.h"

namespace engine {

// Leaves a band behind its object that fades after a while.
class TrailRenderer : public Renderer {
public:
    float lifetime = 0.5f;                  // seconds after which a point of the band disappears
    float startWidth = 0.3f, endWidth = 0;  // widths at the object and at the end of the band
    ColorGradient color;                    // from the object to the end of the band
    float step = 0.1f;                      // how far the object moves between two points of the band
    Ref<Texture> texture;
    bool isEmitting = true;

    void Clear() { points_.clear(); }

    Mesh::Box Bounds() const override;
    void Draw(DrawList& list, const View& view) override;
    void OnEnable() override;
    void OnLateFrame() override;

private:
    BOUND(TrailRenderer)
    struct Point {
        Vector3 position;
        double time;
    };
    std::vector<RibbonPoint> Points() const;

    std::deque<Point> points_;  // past positions of the object, the newest first
};

}  // namespace engine
