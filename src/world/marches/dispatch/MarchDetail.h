#pragma once
#include "core/OvrenUtils.h"

// The part of the dispatch window with the figures of the new march: its target, power, load, size and time, and its
// odds against a monster.
class MarchDetail : public Component {
public:
    void ShowGoal(Msg::MarchType type, const Msg::S2CRallyDetail& rally);
    void ShowGoal(Msg::MarchType type, const Msg::S2CGarrisonDetail& garrison);
    void ShowGoal(Msg::MarchType type, const Msg::WorldNodeData& node, bool isRally);
    static const Msg::WPoint& PlaceOfGarrison(const Msg::RallyBaseInfo& garrison);

    // Updates the figures after the number of soldiers has changed. `isQuickSelect`: the game or a saved formation has
    // chosen the soldiers, not the player row by row.
    void UpdateCount(bool isQuickSelect);
    void UpdateMarchAttribute();  // updates the figures that depend on heroes and titan
    void ResetMarchAttribute() { lastSpeedEffect.reset(); }
    int GetMarchTimeEffectValue();
    void EndAbove(const UIRect* lower);  // makes room for what stands at the bottom; nullptr: only for the buttons
    bool IsShowLowPowerTips() const;     // returns whether the march is hopelessly weak for the monster

    int needTime = 0;               // expected duration of the march in seconds
    bool quickChooseState = false;  // whether the quick-choice button empties the march instead of filling it

private:
    BOUND(MarchDetail)
    void ShowName(int nodeType, int cid, int64_t userId, const std::string& allianceShortName, const std::string& name,
                  int level);
    void ShowGroup(std::string_view soldiersLabel, std::string_view playersLabel, int players, int mostPlayers);
    void UpdateSoldier();
    void UpdateMarchSoldierCount();
    void UpdateMarchTime(int speed);
    void UpdateRallyInfo();
    void UpdatePowerTips(int64_t power);

    Handle<UIRect> figures;  // everything but the button
    Handle<Image> targetPicture;
    Handle<Text> titleText, powerText, weightText, soldierCountText, timeText;
    Handle<SceneObject> timeGo, fightGo;
    Handle<Button> quickChooseBtn;
    Handle<Text> quickChooseText;
    Handle<SceneObject> rallyGo, garrisonTimerGo;
    Handle<Text> rallyPlayerLabel, rallyPlayerText, rallySoldierLabel, rallySoldierText, garrisonTimeText;
    Handle<SceneObject> rallyPowerGo;  // the power of the whole rally, and what beats the monster
    Handle<Text> rallyPowerText;
    Handle<SceneObject> powerTipGo;
    std::vector<Handle<SceneObject>> powerTips;  // marks for the odds, from hopeless to safe

    Msg::WPoint curPoint;
    GameDataType gameDataType = GameDataType::None;
    Msg::MarchType marchType = Msg::MarchType::Battle;
    int speedType = 0;
    int64_t monsterPower = 0, alliesPower = 0;
    int lastMinSpeed = 0;
    std::optional<int> lastSpeedEffect;
};
