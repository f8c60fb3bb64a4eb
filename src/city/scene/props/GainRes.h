#pragma once
#include "engine/motion/Ease.h"

namespace engine {
class Image;
}

// An icon on its way to where it is counted: it bursts out of its place to any side, and then flies home.
class GainRes : public Component {
public:
    struct Flight {
        Vector3 from{0}, to{0};     // on the screen's canvas
        std::string sprite, atlas;  // the icon
        float delay = 0, burstTime = 0.5f, homeTime = 0.15f;
        float shortestBurst = 20;  // in units of the canvas
        Ease ease = Ease::Linear;
        std::string material;  // empty: none
    };
    static void Launch(const Handle<SceneObject>& parent, const Flight& flight, const Delegate<void()>& arrived = {});

    void InitImage(const std::string& material);
    void InitImageSource(const std::string& sprite, const std::string& atlas);
    void Recycle();

private:
    BOUND(GainRes)
    void Arrive();

    Handle<Image> image;
    Delegate<void()> arrived_;
};
