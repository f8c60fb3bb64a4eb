#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Text;
}

// The subscription: its three plans, and how long the one that he has still runs.
class ShopSubUIInfo : public InfoUiBase, public IOvrenTimeListener {
public:
    void OnCreate() override;
    void OnDisable() override;
    void InitUIData(const Values& parameters) override;
    void UpdateSubInfo();
    void OvrenUpdate(float delta) override;

    void OnSub7() { Subscribe(0); }
    void OnSub35() { Subscribe(1); }
    void OnSub90() { Subscribe(2); }
    void OnGoTo();  // to where the store lets him end it
    static void OnOpenConfirm(Delegate<void()> cb);
    static int GetSubIndex(int index);  // the plan's row of RechargeGift

private:
    BOUND(ShopSubUIInfo)
    static void Subscribe(int plan);
    void ShowButtons();
    void StopCounting();

    std::vector<Handle<SceneObject>> subs;  // the mark of the plan that he has
    std::vector<Handle<Text>> btnText;
    Handle<Text> subDesText;
};

// The terms of the subscription, to which the player agrees before he buys.
class SubscribeTipUIInfo : public BaseUI {
public:
    void InitUIData(const Values&) override {}
    void OnConfirm();

    Delegate<void()> Confirm;

private:
    BOUND(SubscribeTipUIInfo)
};
