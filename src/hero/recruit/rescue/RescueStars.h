#pragma once

// What stands in the sky of a call.

namespace Ovren::GDS {
class DrawHeroEffect;
}
namespace engine {
class Camera;
}

// Keeps an element of the screen on its object, while that is in view.
class RescueCloudFollowTarget : public Component {
public:
    bool IsInView(Vector3 worldPos) const;
    void OnFrame() override;

    Handle<UIRect> recTransform;  // nothing: none follows
    Handle<Camera> camera;

protected:
    bool use3DTarget = true;  // off: the element stays also when its object is out of view

private:
    BOUND(RescueCloudFollowTarget)
    float xOffset = 0, yOffset = 0;  // pixels
};

// A star. It opens while the player looks at it.
class RescueUIFollowTarget : public RescueCloudFollowTarget {
public:
    void ActiveOpenEffect();
    void CloseOpenEffect();
    void OnStart() override;

    Ref<Ovren::GDS::DrawHeroEffect> effectItem;

private:
    BOUND(RescueUIFollowTarget)
    int drawCardEffectId = 1;
    std::vector<Handle<SceneObject>> signEff, openEff;  // for each kind of star
    Handle<SceneObject> currentOpenEffect;
};

// Shows only some of its stars, others each time.
class RescueRange : public Component {
public:
    void OnStart() override;

private:
    BOUND(RescueRange)
    std::vector<Handle<SceneObject>> AllStars;
    int RandomMin = 0, RandomMax = 0;  // 0: all stay as they are
};
