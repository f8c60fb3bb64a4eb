#pragma once
#include "ui/windows/UISounds.h"

// The button on the main screen for purchase rewards: first for the first purchase, then for all purchases together.
class FirstRechargeButton : public UISounds {
public:
    void OnCreate() override;
    void OnStart() override { UpdateRechargeState(); }
    void UpdateRechargeState();
    void OnClick();
    bool IsGiftWaiting() const { return tipsGo->IsActive(); }

private:
    BOUND(FirstRechargeButton)
    enum class Offer { None = -1, First = 0, Cumulative = 1 };
    void Show(Offer offer, bool isWaiting);
    void ShowLook(const std::string& title, const std::string& picture);

    // Text and picture of the button while it offers the reward for the first purchase.
    std::string defaultTextKey, defaultBg;
    // Levels of the main ship at which the button appears, and at which it disappears because the player has seen it for
    // long enough. After a purchase it is shown at any level.
    int fromShip = 1, untilShip = 99;
    Handle<Text> titleText;
    Handle<Image> bgImage;
    Handle<SceneObject> tipsGo;
    Offer showType = Offer::None;
};
