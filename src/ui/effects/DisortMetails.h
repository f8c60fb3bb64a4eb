#pragma once
#include "engine/motion/Tweener.h"

namespace engine {
class Image;
}

// Lets the air shimmer once, then hides its object.
class DisortMetails : public Component {
public:
    void ChangeEffect();
    void SetDisortValue(float val);
    float DisortValue() const;

private:
    BOUND(DisortMetails)
    Handle<Image> EffectUi;  // image that shows the effect: that of its own object, unless the template names another
    float ChangeTime = 2, ChangeDisort = 0.2f;
    Tweener mScoreSequence;
};
