#pragma once
#include "core/Countdown.h"
#include "core/OvrenTimeManager.h"
#include "events/activities/centre/BaseActivityButton.h"
#include "gds/RechargeGift.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window of the pack that is offered for a while after a lost battle.
class WarDamageUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnRecharege();

private:
    BOUND(WarDamageUiInfo)
    void CloseIfWithdrawn();

    Handle<LoopScrollRect> scroll;
    Handle<Text> rechageText, nameText, desText;
    Ref<Ovren::GDS::RechargeGift> recharge;
};

// The button on the main screen that opens the window of the pack after a lost battle. Visible while the offer lasts.
class WarDamageButton : public BaseActivityButton, public IOvrenTimeListener {
public:
    void OnStart() override { UpdateButtonState(); }
    void UpdateButtonState() override;
    void OvrenUpdate(float delta) override;

private:
    BOUND(WarDamageButton)
    Countdown offer_;
};
