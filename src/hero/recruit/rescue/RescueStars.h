#pragma once

// The stars in the sky that the player searches before a recruitment.

namespace Ovren::GDS {
class DrawHeroEffect;
}
namespace engine {
class Camera;
}

// Keeps an element of the canvas over this component's object in the 3D scene, as long as that object is in view.
class RescueCloudFollowTarget : public Component {
public:
    bool IsInView(Vector3 worldPos) const;
    void OnFrame() override;

    Handle<UIRect> recTransform;  // the element that stays over the object; nothing if there is none
    Handle<Camera> camera;

protected:
    bool use3DTarget = true;  // if false, the element stays visible when the object is out of view

private:
    BOUND(RescueCloudFollowTarget)
    float xOffset = 0, yOffset = 0;  // distance of the element from the object, in pixels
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
    // By kind of star: the object that shows the star; its effect while the star is open.
    std::vector<Handle<SceneObject>> signEff, openEff;
    Handle<SceneObject> currentOpenEffect;
};

// A part of the sky that shows a random selection of its stars.
class RescueRange : public Component {
public:
    void OnStart() override;

private:
    BOUND(RescueRange)
    std::vector<Handle<SceneObject>> AllStars;
    // The number of visible stars is chosen at random from RandomMin to RandomMax. If RandomMax is 0, all stars stay as
    // they are.
    int RandomMin = 0, RandomMax = 0;
};
