#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Image;
class Sprite;
class Text;
class Toggle;
}  // namespace engine

// Asks the player to confirm something, with one button. Its parameters, the later ones optional:
//
//     [message, 0, label of the button, title]
//     [message, 1, price in money, nothing, label, title]
//     [message, 2, other price, its icon, label, title]
//
// An empty message asks whether the price should be paid. UIManager::OpenConfirmPopupUI opens it.
class ConfirmPopup : public BaseUI {
public:
    Delegate<void()> confirmCallback;  // after it has closed
    Delegate<void()> cancleCallback;   // it was closed without confirming

    void InitUIData(const Values& parameters) override;
    void Refresh(const Values& parameters);  // while it is open; the kind of the button stays
    void ChangeCloseType(bool canBeClosed) { canClose = canBeClosed; }
    void HideCloseBtn();
    void HidePaymentTipsToggle();  // for what must be asked each time

    void OnToggleChange(bool isCheck) { checkState = isCheck; }
    void ClickConfirmBtn();
    void CloseUI() override;
    void OnClosedByPlayer() override;

    void OnCreate() override;
    void OnDestroy() override;

private:
    BOUND(ConfirmPopup)
    enum class ButtonType { Plain, Money, Item };
    void ShowPrice(const Values& parameters);

    Handle<Text> TitleText, content;
    Handle<SceneObject> normalGroup, costGroup;  // the plain button, and the one with a price
    Handle<Text> ConfirmNormalText, ConfirmCostText, CostText;
    Handle<Image> ResourceImage;
    Handle<Toggle> paymentTipsToggle;  // "don't ask again"
    Handle<SceneObject> closeBtn;

    Ref<Sprite> moneyIcon_;
    ButtonType buttonType = ButtonType::Plain;
    bool canClose = true;
    bool checkState = false;
};
