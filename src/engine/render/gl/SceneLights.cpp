/*
 * Chooses the lights that reach a view and packs them into shader values, one set per layer. The
 * constructor picks one sun for the whole view, which decides the direction of the shadows and
 * whether there are some. On() gathers a layer's own sun and its strongest other lights at the
 * first request, then reuses that set.
 */
#include "engine/render/gl/SceneLights.h"

#include <glm/geometric.hpp>

#include "engine/render/Light.h"

namespace engine {

namespace {

constexpr size_t kMaxOthers = 4;  // number of lights that the shaders support in addition to the sun
const Vector3 kToUsualSun = glm::normalize(Vector3(-0.5f, 0.8f, -0.45f));
constexpr Color kUsualSunColor{0.84f, 0.73f, 0.56f, 1};

Vector4 Strength(const Light& light) {
    return Vector4(light.color.r, light.color.g, light.color.b, 0) * light.intensity;
}

const Light* BrightestFromAfar(uint32_t layers) {
    const Light* brightest = nullptr;
    for (const Light* light : Light::All()) {
        if (light->kind != Light::Kind::Directional || !(light->cullingMask & layers)) continue;
        // The first of equally bright lights wins, here and for a single layer, so both searches
        // agree on ties.
        if (!brightest || light->intensity > brightest->intensity) brightest = light;
    }
    return brightest;
}

}  // namespace

SceneLights::SceneLights(const View& view) : view_(view), sun_(BrightestFromAfar(view.layers)), toSun_(kToUsualSun) {
    if (!sun_) return;
    toSun_ = -sun_->Owner().Forward();
    hasShadows_ = sun_->castsShadows;
}

const SceneLights::Set& SceneLights::On(int layer) {
    const auto known = sets_.find(layer);
    // References into a std::map survive later insertions, so a returned set stays valid while
    // other layers are added.
    return known != sets_.end() ? known->second : sets_.emplace(layer, Gather(layer)).first->second;
}

SceneLights::Set SceneLights::Gather(int layer) const {
    const uint32_t mask = 1u << layer;
    const Light* sun = BrightestFromAfar(mask);
    Set set;
    // This also holds if neither exists; shadows then follow the default direction.
    set.isInSun = sun == sun_;
    set.values.Set("_SunDirection", Vector4(sun ? -sun->Owner().Forward() : kToUsualSun, 0));
    if (sun)
        set.values.Set("_SunColor", Strength(*sun));
    else if (Light::All().empty())
        set.values.Set("_SunColor", kUsualSunColor);

    // Sorts all lights except the sun by their strength at the camera's position. If there are too many, the weakest
    // are left out.
    std::vector<std::pair<float, const Light*>> others;
    for (const Light* light : Light::All()) {
        if (light == sun || !(light->cullingMask & mask)) continue;
        const float distance = glm::length(light->Owner().Position() - view_.position);
        // A point light weakens beyond its range: range 10 at distance 40 gives 0.25, so intensity
        // 2 gets the key -0.5. The negative sign puts the strongest first.
        const float reach = light->kind == Light::Kind::Point ? light->range / std::max(distance, light->range) : 1;
        others.emplace_back(-light->intensity * reach, light);
    }
    std::ranges::sort(others);
    std::vector<Vector4> places(kMaxOthers, Vector4(0, 1, 0, 0)), colors(kMaxOthers, Vector4(0));
    for (size_t i = 0; i < std::min(others.size(), kMaxOthers); ++i) {
        // Point lights get a place relative to the camera and 1 / range in w, other kinds the
        // direction towards the light and 0.
        const Light& light = *others[i].second;
        places[i] = light.kind == Light::Kind::Point
                        ? Vector4(light.Owner().Position() - view_.position, 1 / std::max(light.range, 0.001f))
                        : Vector4(-light.Owner().Forward(), 0);
        colors[i] = Strength(light);
    }
    set.hasOthers = !others.empty();
    set.values.Set("_LightPlaces", places);
    set.values.Set("_LightColors", colors);
    return set;
}

}  // namespace engine
