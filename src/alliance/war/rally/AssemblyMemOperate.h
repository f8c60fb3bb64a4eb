#pragma once
#include "engine/controls/Button.h"
#include "engine/input/PointerEvent.h"
#include "engine/text/Text.h"
#include "msg/world.h"

class AssemblyPlayerCell;
class LoopScrollRect;

// The menu of what the player can do with one member of a rally or a garrison.
class AssemblyMemOperate : public Component {
public:
    void ShowMemOperate(Msg::MarchType type, const Handle<AssemblyPlayerCell>& cell);
    void FollowRow(const LoopScrollRect& rows);      // it closes when its member has left, or is out of view
    void OnPointerClick(const PointerEvent& event);  // a tap beside it closes it
    void OnSetActive(bool isActive = false);

    void OnBack();             // the player's own troops leave
    void OnRepatriateRally();  // he sends somebody else's home
    void OnSpeedUp();
    void OnShowTroopDetail();
    void OnChangeLeader();

private:
    BOUND(AssemblyMemOperate)
    using Action = void (AssemblyMemOperate::*)();
    void RemoveAllListeners();
    void ShowButton(const AssemblyPlayerCell& cell);      // of a rally
    void ShowButtonYuan(const AssemblyPlayerCell& cell);  // of a garrison
    void SetButtonText(size_t index, std::string_view key, Action action);
    void MoveBeside(const SceneObject& row);

    std::vector<Handle<Button>> buttons;
    std::vector<Handle<Text>> texts;
    Handle<Text> troopMaximumText;  // how many a garrison holds

    // As they were when it opened.
    Msg::MarchType marchType = Msg::MarchType::Union;
    std::string rallyId_;
    Ref<Msg::RallyBaseInfo> group_;
    Ref<Msg::MarchBaseInfo> member_;
};
