#pragma once
#include "battle/field/looks/FigureLook.h"

// A unit's second model, such as a turret. It moves with the unit, but turns on its own.
class BaseSubUnit : public Component {
public:
    std::vector<float> offsets;  // position relative to the unit: x, y, z
    float turnSpeed = 360;       // degrees a second

    void OvrenFixedUpdate(Vector3 position);  // moves this model along with the unit, which has moved to `position`
    void UpdateRotation(const Quaternion& quater, Vector3 targetPosition);
    void ShowHoloEffect() { hologram_.Show(Owner()); }
    void SetNormalMat() { hologram_.End(Owner()); }

    void OnFrame() override { hologram_.Fade(); }

private:
    BOUND(BaseSubUnit)
    Hologram hologram_;
    Tweener turn_;
};
