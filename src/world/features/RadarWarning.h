#pragma once
#include "core/OvrenTimeManager.h"

namespace engine {
class Text;
}

// Warns on the main screen of marches that come to the player, and tells when the next one is there.
class RadarWarning : public Component, public IOvrenTimeListener {
public:
    void OpenRadarUI();
    void OvrenUpdate(float delta) override;
    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(RadarWarning)
    void radarStateUI(const Value& isNew);

    Handle<SceneObject> AttackWarnButton, ReinforceButton;
    Handle<Text> attackTime, reinforceTime;
    Handle<SceneObject> AttackEffectMask;  // the edges of the screen glow
};
