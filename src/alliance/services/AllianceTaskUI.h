#pragma once
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/UIMaskManager.h"

class LoopScrollRect;

// The page of the alliance's tasks, and of the chests that all members get for them.
class AllianceTaskUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void OneKeyGet();
    void OneKeySendGift();
    void OnClickItem(int stage);  // shows the possible contents of this stage's chest

    // Called for a tap while the tips about a chest are open: returns the control below them that reacts nevertheless.
    // May be empty.
    UIMaskManager::OvrenUiClickEvent MaskClickEvent;

private:
    BOUND(AllianceTaskUI)
    void RefreshItem();
    static bool CheckOneKeyState();  // returns whether the player can claim the reward of at least one task
    void ShowChests();

    Handle<Text> textScore;
    Handle<Slider> slider;
    // li_box: the chests; li_box_comp: marks of sent chests; li_box_eff: marks of chests that can be sent.
    std::vector<Handle<SceneObject>> li_box, li_box_comp, li_box_eff;
    std::vector<Handle<SceneObject>> li_box_open;  // effects that play when the player sends a chest
    std::vector<Handle<Text>> li_box_text;
    Handle<LoopScrollRect> scroll;
    Handle<Button> btnSend, btnOneKey;
    bool canSend = false;
};
