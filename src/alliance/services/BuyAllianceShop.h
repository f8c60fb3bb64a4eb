#pragma once
#include "alliance/members/AllianceModel.h"
#include "engine/input/TouchHold.h"
#include "ui/windows/BaseUI.h"

// The window that chooses how many pieces a member buys, or an officer orders for the shop. If the goods are sold out,
// other members can remind the officers.
class BuyAllianceShop : public BaseUI {
public:
    // `parameters`: [row of LeagueShop, number of pieces in the shop, true to buy or false to order]
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void AddCount();
    void ReduceCount();
    void RefreshShopCount();  // shows the chosen number and its price after the slider has moved
    void BuyAllianceShopItem();

private:
    BOUND(BuyAllianceShop)
    void AskStock();
    void GetAllianceBuyInfo();
    void EndSurprise() { surprise_.reset(); }
    void ShowItem();
    void ShowItemDesc();
    int Count() const;
    // Returns the price of one piece: in the player's honour for a purchase, in the alliance's funds for an order.
    int Price() const;
    int Funds() const;  // what can be spent: the player's honour for a purchase, the alliance's funds for an order
    void GoDonating();
    void BuyAllianceItem();
    void SupplementAllianceItem();
    void RemindSupplement();

    Handle<Text> TitleDesc;
    Handle<Image> Quality, Icon, MoneyIcon;
    Handle<Text> Name, HaveCount, Desc, Tips, MaxCount, Money;
    Handle<SceneObject> TipsBg;
    Handle<Slider> slider;
    Handle<SceneObject> HaveInventory, NoInventory;  // the choice of a number; the button that reminds the officers
    Handle<SceneObject> BuyResource, SupplementResource;  // labels of the button: buy; order
    AllianceModel::Goods leagueShop;
    int stock_ = 0, itemCount = 0;  // pieces in the shop; maximum shown beside the chosen number
    bool wantsToBuy_ = true;        // whether the player came to buy, which is possible while there is stock
    bool BuyAndSupplement = true;   // whether the player buys; otherwise the player orders
    // Whether the window has shown its content before; only then can a change surprise the player.
    bool isRead_ = false;
    std::optional<TouchHold> surprise_;
};
