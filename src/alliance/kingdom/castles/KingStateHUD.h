#pragma once
#include "core/OvrenTimeManager.h"
#include "world/map/huds/BaseHUD.h"

// The label over a castle on the map: the alliance that holds it, or else the castle's name, and the time left in the
// current phase of the contest.
class KingStateHUD : public BaseHUD, public IOvrenTimeListener {
public:
    void UpdateData(const Ref<Msg::WorldNodeData>& data) override;
    void InitData(const Ref<Msg::WorldNodeData>& data) override;
    void EnableHUD(bool bEnable) override;
    void OvrenUpdate(float delta) override;

private:
    BOUND(KingStateHUD)
    void SetBarracksName();
    void SetStateHUD();
    void JoinTick();

    Handle<Text> nameText, timerText;
    Handle<SceneObject> kingFlagGo;
    Ref<Msg::WorldNodeData> NodeData;
};
