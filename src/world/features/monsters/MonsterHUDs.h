#pragma once
#include "core/OvrenTimeManager.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "msg/all.h"
#include "world/map/huds/BaseHUD.h"

// What is left of a boss, as "37.25%". It never says less than a hundredth.
std::string BossHealthText(float share);

// The level of a monster or a boss.
class MonsterBossHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;

private:
    BOUND(MonsterBossHUD)
    Handle<Text> levText;
};

// Name, health and remaining time of a boss that takes an alliance.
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
