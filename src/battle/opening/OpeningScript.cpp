#include "battle/field/OvrenRTSManager.h"
#include "battle/opening/InitUnitPoint.h"

// Stages the opening battle: it starts the clocks of all the points below it.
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
