#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/InfoUiBase.h"

// The page of the subscription: its three plans, and the time left in the player's plan.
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
    void OnGoTo();  // opens the store's page where the player can cancel the subscription
    static void OnOpenConfirm(Delegate<void()> cb, const std::string& terms);
    static int GetSubIndex(int index);  // returns the id of the row in RechargeGift that sells this plan

private:
    BOUND(ShopSubUIInfo)
    static void Subscribe(int plan);
    void ShowButtons();
    void StopCounting();

    std::vector<Handle<SceneObject>> subs;  // a mark for each plan; only the mark of the player's current plan is shown
    std::vector<Handle<Text>> btnText;
    Handle<Text> subDesText;
};

// The window with the terms of the subscription, to which the player has to agree before buying it.
class SubscribeTipUIInfo : public BaseUI {
public:
    void InitUIData(const Values&) override {}
    void OnConfirm();

    Delegate<void()> Confirm;
    Handle<Text> terms;

private:
    BOUND(SubscribeTipUIInfo)
};
