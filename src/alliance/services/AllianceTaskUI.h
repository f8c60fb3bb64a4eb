#pragma once
#include "core/Countdown.h"
#include "ui/windows/InfoUiBase.h"
#include "ui/windows/UIMaskManager.h"

class LoopScrollRect;
namespace engine {
class Button;
class Slider;
class Text;
}  // namespace engine

// The page of the alliance's tasks, and of the chests that everybody gets for them.
class AllianceTaskUI : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void OneKeyGet();
    void OneKeySendGift();
    void OnClickItem(int stage);  // what its chest can hold

    UIMaskManager::OvrenUiClickEvent MaskClickEvent;  // for its tips; may be nothing

private:
    BOUND(AllianceTaskUI)
    void RefreshItem();
    static bool CheckOneKeyState();  // there is something to claim
    void ShowChests();
    void RefreshTime();

    Handle<Text> textScore, timeLeft;
    Countdown week_;  // until the tasks begin anew
    Handle<Slider> slider;
    std::vector<Handle<SceneObject>> li_box, li_box_comp, li_box_eff;  // the chests; sent; can be sent
    std::vector<Handle<SceneObject>> li_box_open;                      // it is being sent
    std::vector<Handle<Text>> li_box_text;
    Handle<LoopScrollRect> scroll;
    Handle<Button> btnSend, btnOneKey;
    bool canSend = false;
};
