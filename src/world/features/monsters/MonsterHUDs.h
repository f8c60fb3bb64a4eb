#pragma once
#include "core/OvrenTimeManager.h"
#include "world/map/huds/BaseHUD.h"

// Returns the health of a boss as a text such as "37.25%", but at least "0.01%".
std::string BossHealthText(float share);

// The label of a monster or a boss, with its level.
class MonsterBossHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void EnableHUD(bool enable) override;  // also updates the icon's colour: grey if the player can't attack yet

private:
    BOUND(MonsterBossHUD)
    Handle<Text> levText;
    int toBeat_ = 0;  // level of monsters that the player has to have beaten before
};

// The label of a boss that only rallies can attack, with its name, health and remaining time.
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
