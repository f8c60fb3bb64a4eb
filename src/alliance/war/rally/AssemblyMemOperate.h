#pragma once

class AssemblyPlayerCell;
class LoopScrollRect;

// The menu of what the player can do with one member of a rally or a garrison.
class AssemblyMemOperate : public Component {
public:
    void ShowMemOperate(Msg::MarchType type, const Handle<AssemblyPlayerCell>& cell);
    // Keeps the menu beside its member, and closes it if the member has left or is out of view.
    void FollowRow(const LoopScrollRect& rows);
    void OnPointerClick(const PointerEvent& event);  // closes the menu after a tap beside it
    void OnSetActive(bool isActive = false);

    void OnBack();             // calls the player's own troops back
    void OnRepatriateRally();  // sends another member's troops home
    void OnSpeedUp();
    void OnShowTroopDetail();
    void OnChangeLeader();

private:
    BOUND(AssemblyMemOperate)
    using Action = void (AssemblyMemOperate::*)();
    void RemoveAllListeners();
    void ShowButton(const AssemblyPlayerCell& cell);      // shows the buttons for a member of a rally
    void ShowButtonYuan(const AssemblyPlayerCell& cell);  // shows the buttons for a member of a garrison
    void SetButtonText(size_t index, std::string_view key, Action action);
    void MoveBeside(const SceneObject& row);

    std::vector<Handle<Button>> buttons;
    std::vector<Handle<Text>> texts;
    // Says that the garrison's host sets how many troops fit in; hidden in the menu of a rally.
    Handle<Text> troopMaximumText;

    // The member whose menu is open, and the rally or garrison, as they were when the menu was opened.
    Msg::MarchType marchType = Msg::MarchType::Union;
    std::string rallyId_;
    Ref<Msg::RallyBaseInfo> group_;
    Ref<Msg::MarchBaseInfo> member_;
};
