#pragma once
#include "core/OvrenTimeManager.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "msg/all.h"
#include "world/map/huds/BaseHUD.h"

// Returns the health of a boss as "37.25%", but at least as a hundredth of a percent.
std::string BossHealthText(float share);

// The level of a monster or a boss.
class MonsterBossHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;

private:
    BOUND(MonsterBossHUD)
    Handle<Text> levText;
};

// Name, health and remaining time of a boss that needs a whole alliance.
class MonsterGroupHUD : public BaseHUD, public IOvrenTimeListener {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;
    void EnableHUD(bool enable) override;
    void OvrenUpdate(float delta) override;

private:
    BOUND(MonsterGroupHUD)
    void ShowProgressWhenClose();

    Ref<Msg::WorldNodeData> NodeData;
    Handle<SceneObject> processGo;
    Handle<Slider> processSlider;
    Handle<Text> processText, timerText, levText, nameText;
};
