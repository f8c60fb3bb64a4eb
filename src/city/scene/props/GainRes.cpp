#include "city/scene/props/GainRes.h"

#include "content/AssetManager.h"
#include "core/OvrenObjectPool.h"
#include "engine/render/ParticleSystem.h"

BIND(GainRes, image)

namespace {

// The first jump of a flying icon is at most this much longer than the shortest one, in canvas units.
constexpr float kBurst = 180;
constexpr Vector2 kIconSize{60};

// Returns where a flying icon jumps first, relative to its start. The direction is random; longer jumps are more
// likely, so that the icons spread evenly over the ring around the start.
Vector3 PickBurst(float shortest) {
    const float turn = Spread(0, 360).Pick() * kDegrees;
    const float length = shortest + kBurst * std::sqrt(Spread(0, 1).Pick());
    return {std::cos(turn) * length, std::sin(turn) * length, 0};
}

}  // namespace

void GainRes::Launch(const Handle<SceneObject>& parent, const Flight& flight, const Delegate<void()>& arrived) {
    const auto icon = OvrenObjectPool::Spawn<GainRes>("ResourcesCollecton_Cell", "Prefab2/", parent);
    if (!icon) return arrived();
    icon->arrived_ = arrived;
    icon->InitImageSource(flight.sprite, flight.atlas);
    if (!flight.material.empty()) icon->InitImage(flight.material);
    SceneObject& object = icon->Owner();
    object.SetPosition(flight.from);
    object.SetActive(true);
    const Vector3 burst = flight.from + PickBurst(flight.shortestBurst) * object.WorldScale().x;
    TweenSequence()
        .ThenWait(flight.delay)
        .Then(Tweener::Move(&object, burst, flight.burstTime).SetEase(flight.ease))
        .Then(Tweener::Move(&object, flight.to, flight.homeTime).SetEase(flight.ease))
        .ThenCall(icon, &GainRes::Arrive);
}

void GainRes::InitImage(const std::string& material) {
    image->SetMaterial(AssetManager::Instance()->LoadMaterial(material, AssetManager::Art_EffectMaterial_Path));
}

void GainRes::InitImageSource(const std::string& sprite, const std::string& atlas) {
    image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(sprite, atlas));
    Owner().Rect()->SetSize(kIconSize);
    image->SetMaterial(nullptr);
}

void GainRes::Recycle() { OvrenObjectPool::Recycle(this); }

void GainRes::Arrive() {
    Recycle();
    std::exchange(arrived_, {})();
}
