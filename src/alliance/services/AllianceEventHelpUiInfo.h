#pragma once
#include "ui/windows/BaseUI.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;
namespace Ovren::GDS {
class LeagueHelpEvent;
}

// The panel of an event that has hit the player, with the number of allies needed, the reward, and the button that
// calls the allies.
class AllianceEventHelpItem : public InfoUiBase {
public:
    void InitData(const Ref<Msg::AllianceAidEvent>& event);
    void OnAskForHelp();

private:
    BOUND(AllianceEventHelpItem)
    void InitItem(const Ovren::GDS::LeagueHelpEvent& row);

    Handle<Text> titleText, desText, helpCountText, helpTimeText;
    Handle<LoopScrollRect> itemScroll;
    Ref<Msg::AllianceAidEvent> eventInfo;
};

// The window that pages through the events for which the player can ask allies for help, the oldest first. It closes
// when no event is left.
class AllianceEventHelpUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void Left() { TurnPage(-1); }
    void Right() { TurnPage(1); }

private:
    BOUND(AllianceEventHelpUiInfo)
    void InitEvent();
    void TurnPage(int step);
    void ShowEvent();

    Handle<AllianceEventHelpItem> eventItem;
    Handle<SceneObject> leftGo, rightGo;
    Handle<Text> processText;
    std::vector<Ref<Msg::AllianceAidEvent>> aidEventList;
    int curIndex = 0;
};
