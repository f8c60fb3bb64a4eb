#pragma once
#include "alliance/war/rally/AssemblyBaseOperate.h"
#include "core/OvrenTimeManager.h"

// The head of the window of a rally or a garrison. It also stores the player's role, which decides what the rows show.
class AssemblyOperate : public Component, public IOvrenTimeListener {
public:
    using Marches = AssemblyBaseOperate::Marches;
    // The player's role in the rally or garrison; the lord of a city is the leader of its garrison.
    enum class Role { Leader, Member, Outsider };

    void ShowInfo(const Ref<Msg::RallyBaseInfo>& rallyInfo, const Marches& marchs);
    void UpdateCount(const Ref<Msg::RallyBaseInfo>& rallyInfo, const Marches& marchs);
    void OvrenUpdate(float delta) override;

    bool IsGarrison() const { return marchType == Msg::MarchType::YuanSolider; }
    bool IsViewerAmong(const Marches& marchs) const;

    Msg::MarchType marchType = Msg::MarchType::Union;
    std::string rallyId;  // id of the rally; empty for a garrison
    int64_t selfPlayerId = 0;
    Role playerState = Role::Outsider;
    // Whether the player's rank allows orders to a garrison that another player leads; never in a city.
    bool IsCommand = false;
    bool showDetail = true;  // whether the player may see the power of the members' troops

private:
    BOUND(AssemblyOperate)
    friend AssemblyBaseOperate;
    friend RallyInfoOperate;
    friend GarrisonInfoOperate;

    Handle<Text> destinationText, desTipsText, distanceText, leaderText, leaderTitle, positionText, positionTitle;
    Handle<Text> playerCountText, playerCountTitle, soldierCountText, soldierCountTitle, attributeTitle;
    Handle<Text> timeText, sliderTimeText;
    Handle<Slider> timeSlider;
    Handle<SceneObject> timerGo, tipsGo, shareButton, disbandButton, speedUpButton;

    std::unique_ptr<AssemblyBaseOperate> Operate;
    int totalTime = 0;  // length of the phase that the timer shows, in seconds
};
