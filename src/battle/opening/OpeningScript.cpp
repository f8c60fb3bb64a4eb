#include "battle/field/OvrenRTSManager.h"
#include "battle/opening/InitUnitPoint.h"

// Stages the opening battle: starts the timers of all InitUnitPoints below its object.
class OpeningScript : public Component {
public:
    void OnStart() override {
        const auto manager = SceneObject::FindComponent<OvrenRTSManager>();
        for (const auto& point : Owner().GetComponentsInChildren<InitUnitPoint>()) point->DelayInit(manager);
    }

private:
    BOUND(OpeningScript)
};

BIND(OpeningScript)
