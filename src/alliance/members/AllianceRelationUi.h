#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the friends and enemies of the player's alliance.
class AllianceRelationUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void ChangeAllToggle(bool on);
    void ChangeFriendlyToggle(bool on);
    void ChangeEnemyToggle(bool on);

private:
    BOUND(AllianceRelationUi)
    void Ask();
    void Refresh();
    void ShowScrollViewUi(AllianceRelationType::Id type, bool on);

    std::vector<Handle<Toggle>> Toggles;
    // Texts on the tabs: the number of friends and enemies together, of friends, and of enemies.
    std::vector<Handle<Text>> MemberTexts;
    Handle<LoopScrollRect> LoopScroll;
    Handle<SceneObject> NoObj;
    std::optional<AllianceRelationType::Id> shown_;
};
