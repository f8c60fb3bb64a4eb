#pragma once
#include "ui/tips/SlideTipControl.h"
#include "ui/windows/BaseUI.h"

// The window that sends a scout. Parameters: the target's Ref<Msg::WorldNodeData>, and optionally a
// Ref<Msg::S2CWorldScoutDetail> with the target's power and the owner's portrait.
class ScoutUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ShowTime(const Msg::S2CWorldScoutDetail& detail);
    void OnClickScout();
    void OpenWorldHelp();

private:
    BOUND(ScoutUiInfo)
    void UpdateHead();
    void ShowPos(const Msg::WorldNodeData& node);
    void ShowTime(const Msg::WorldNodeData& node);

    Handle<Image> icoImage;
    Handle<Text> nameText, posText, powerText, timeText;
    Ref<Msg::WorldNodeData> nodeData;
    Ref<Msg::S2CWorldScoutDetail> scoutDetail;
};

// The notice about the result of scouting, by the player or by another player. A tap opens the mails with the reports,
// or the system's mails if the player's own scouts have failed.
class ScoutSlideTips : public SlideTipControl {
public:
    void InitData(const Values& parameters) override;  // `parameters`: [Ref<Msg::PushWorldMarchBattle>]
    void SlideClick() override;

private:
    Ref<Msg::PushWorldMarchBattle> battle;
};
