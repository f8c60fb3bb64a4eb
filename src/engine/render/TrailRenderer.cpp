/*
 * Records where its object has been and draws a ribbon through these places. Each late frame adds
 * a point at the front and drops old ones at the back. Bounds and Draw both build the ribbon anew
 * with Points, so they agree within a frame.
 */
#include "engine/render/TrailRenderer.h"

#include <glm/geometric.hpp>

#include "engine/render/DrawList.h"

namespace engine {

BIND(TrailRenderer, lifetime, startWidth, endWidth, color, step, texture, isEmitting)

void TrailRenderer::OnEnable() {
    Renderer::OnEnable();
    Clear();  // otherwise the band would start where the object was disabled
}

void TrailRenderer::OnLateFrame() {
    const Vector3 position = Owner().Position();
    if (isEmitting && (points_.empty() || glm::distance(points_.front().position, position) >= step))
        points_.push_front({position, Clock::GameTime()});
    while (!points_.empty() && points_.back().time + lifetime < Clock::GameTime()) points_.pop_back();
}

std::vector<RibbonPoint> TrailRenderer::Points() const {
    std::vector<RibbonPoint> result;
    if (isEmitting) result.push_back({Owner().Position()});
    // A point's age sets its place along the band: 0.25 s of a lifetime of 0.5 s gives 0.5, and so
    // half the way from startWidth to endWidth.
    for (const Point& point : points_)
        result.push_back({point.position, 0, Color(), static_cast<float>(Clock::GameTime() - point.time) / lifetime});
    for (RibbonPoint& point : result) {
        point.width = Lerp(startWidth, endWidth, point.along);
        point.color = color.At(point.along);
    }
    return result;
}

Mesh::Box TrailRenderer::Bounds() const { return BoundsOf(Points()); }

void TrailRenderer::Draw(DrawList& list, const View& view) {
    const std::vector<RibbonPoint> trail = Points();
    if (trail.size() < 2) return;
    AddRibbon(list.AddShape(*this, texture, GetMaterial(), trail.front().position), trail, view);
}

}  // namespace engine
