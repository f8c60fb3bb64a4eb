#pragma once
#include "ui/windows/BaseUI.h"

// The pop-up that asks the player to confirm something. It has one button. Its parameters, of which the last ones can
// be left out:
//
//     [message, 0, label of the button, title]
//     [message, 1, price in diamonds, nothing, label, title]
//     [message, 2, other price, its icon, label, title]
//
// An empty message asks whether the price should be paid. UIManager::OpenConfirmPopupUI opens it.
class ConfirmPopup : public BaseUI {
public:
    Delegate<void()> confirmCallback;  // called when the player has confirmed; the popup is fading out then
    // Called if the player closes the popup without confirming, or if its question is replaced or no longer needed.
    Delegate<void()> cancleCallback;

    void InitUIData(const Values& parameters) override;
    void Refresh(const Values& parameters);  // shows another question
    // Calls `question` every second and shows its new texts. If it returns nothing, the question is no longer needed,
    // and the popup closes unanswered.
    void Follow(std::function<Values()> question);
    void EndUnanswered();  // calls cancleCallback; call this before another question replaces the present one
    bool MustBeAnswered() const override { return !canClose; }
    void ChangeCloseType(bool canBeClosed);  // sets whether the player may close the popup without an answer
    void HideCloseBtn();
    void HidePaymentTipsToggle();  // hides "don't ask again", for questions that must be asked each time

    // Stores the player's choice of "don't ask again"; called when that switch changes.
    void OnToggleChange(bool isCheck);
    void ClickConfirmBtn();
    void CloseUI() override;
    void OnClosedByPlayer() override { EndUnanswered(); }

    void OnCreate() override;

private:
    BOUND(ConfirmPopup)
    enum class ButtonType { Plain, Money, Item };
    void ShowTexts(const Values& parameters);
    void ShowPrice(const Values& parameters);
    void FollowNow();

    Handle<Text> TitleText, content;
    Handle<SceneObject> normalGroup, costGroup;  // the plain button, and the one with a price
    Handle<Text> ConfirmNormalText, ConfirmCostText, CostText;
    Handle<Image> ResourceImage;
    Handle<Toggle> paymentTipsToggle;  // the switch "don't ask again"
    Handle<SceneObject> closeBtn;

    Ref<Sprite> moneyIcon_;
    ButtonType buttonType = ButtonType::Plain;
    bool canClose = true;
    std::function<Values()> question_;
};
