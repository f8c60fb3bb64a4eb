#pragma once
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/screen/PricedOrder.h"
#include "city/troops/TroopModel.h"
#include "ui/windows/UISounds.h"

class BaseItemData;
class AmountChooser;

// The part of a window that orders soldiers from a barracks: their number, the costs, and buttons to train them in the
// usual time or at once.
class TrainOrder : public UISounds {
public:
    struct Offer {
        int blockId = 0;
        TroopModel::Unit unit;    // the kind of soldiers to train or to promote
        TroopModel::Unit target;  // the kind that soldiers are promoted to; nothing if new ones are trained
        int most = 1;
    };
    // Shows an offer. If the number of soldiers has changed since the window opened, it stays. Otherwise it is as many
    // as the player can pay. For new soldiers in the tutorial, the number is fixed. `done` receives the order when the
    // server has accepted it.
    void Show(Offer offer, Delegate<void(const Msg::TrainTroops& ordered)> done);
    int GetCount() const;
    bool IsWaiting() const { return isWaiting_; }  // whether the answer to an order is still missing

    void StarTraining();
    void InstantTrain();
    void OnCreate() override;

private:
    BOUND(TrainOrder)
    // The order at the moment of the tap. It doesn't change while the player is asked to confirm the price.
    struct Order {
        Offer offer;
        int count = 1;
        PricedOrder GetPriced() const;
    };
    Order GetOrder() const { return {offer_, GetCount()}; }
    bool IsOffering() const;
    int GetFirstCount() const;
    void OnCountChanged();
    void CalNeedResource();
    void Pay(bool isInstant);
    void SendTrainTroopData(const Order& order, bool isInstant);

    Handle<AmountChooser> amount;
    std::vector<Handle<BaseItemData>> li_cost;
    Handle<Text> timeTxt, moneyTxt;
    Handle<SceneObject> trainNow;  // the button that has the soldiers trained at once

    Offer offer_;
    Delegate<void(const Msg::TrainTroops&)> done_;
    bool hasCount_ = false;  // whether the number has changed since the window opened
    bool isWaiting_ = false;
    int NeedMoney = 0;  // diamonds for having the soldiers at once, as the button says
};
