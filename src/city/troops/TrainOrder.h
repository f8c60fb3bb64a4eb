#pragma once
#include "city/buildings/BuildingUpgradeRssCell.h"
#include "city/screen/PricedOrder.h"
#include "city/troops/TroopModel.h"
#include "ui/windows/UISounds.h"

class BaseItemData;
class AmountChooser;
namespace Msg {
struct TrainTroops;
}
namespace engine {
class Text;
}

// Orders soldiers from a barracks: how many, what they cost, and the buttons that train them, in their time or now.
class TrainOrder : public UISounds {
public:
    struct Offer {
        int blockId = 0;
        TroopModel::Unit unit;    // that is trained, or promoted
        TroopModel::Unit target;  // what it is promoted to; nothing: new soldiers
        int most = 1;
    };
    // A number that the player has seen stays when another offer is shown. `done` hears to what the server has agreed.
    void Show(Offer offer, Delegate<void(const Msg::TrainTroops& ordered)> done);
    int GetCount() const;
    bool IsWaiting() const { return isWaiting_; }  // for the answer to an order

    void StarTraining();
    void InstantTrain();
    void OnCreate() override;

private:
    BOUND(TrainOrder)
    // One tap's worth: it stays what it was while the player is asked for the price.
    struct Order {
        Offer offer;
        int count = 1;
        PricedOrder GetPriced() const;
    };
    Order GetOrder() const { return {offer_, GetCount()}; }
    std::optional<PricedOrder> GetOffered() const;
    int GetFirstCount() const;
    void CalNeedResource();
    void Pay(bool isInstant, int shown);
    void SendTrainTroopData(const Order& order, bool isInstant);

    Handle<AmountChooser> amount;
    std::vector<Handle<BaseItemData>> li_cost;
    Handle<Text> timeTxt, moneyTxt;

    Offer offer_;
    Delegate<void(const Msg::TrainTroops&)> done_;
    bool hasCount_ = false;
    bool isWaiting_ = false;
    int NeedMoney = 0;  // diamonds to have the soldiers now, as the button says
};
