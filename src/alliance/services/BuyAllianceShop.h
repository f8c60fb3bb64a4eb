#pragma once
#include "alliance/members/AllianceModel.h"
#include "core/TouchHold.h"
#include "ui/windows/BaseUI.h"

namespace engine {
class Slider;
class Text;
}  // namespace engine

// How many a member buys of something, or an officer orders for the shop. Other members can remind the officers.
class BuyAllianceShop : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [row of LeagueShop, how many there are, whether he buys]
    void OnResume() override;
    void AddCount();
    void ReduceCount();
    void RefreshShopCount();  // the slider has moved
    void BuyAllianceShopItem();

private:
    BOUND(BuyAllianceShop)
    void AskStock();
    void GetAllianceBuyInfo();
    void EndSurprise() { surprise_.reset(); }
    void ShowItem();
    void ShowItemDesc();
    int Count() const;
    int Price() const;  // of one
    int Funds() const;  // his honour, or the alliance's funds
    void GoDonating();
    void BuyAllianceItem();
    void SupplementAllianceItem();
    void RemindSupplement();

    Handle<Text> TitleDesc;
    Handle<Image> Quality, Icon, MoneyIcon;
    Handle<Text> Name, HaveCount, Desc, Tips, MaxCount, Money;
    Handle<SceneObject> TipsBg;
    Handle<Slider> slider;
    Handle<SceneObject> HaveInventory, NoInventory;       // he chooses a number, or can only remind
    Handle<SceneObject> BuyResource, SupplementResource;  // what the button says
    AllianceModel::Goods leagueShop;
    int stock_ = 0, itemCount = 0;  // the second one is what his choice is shown against
    bool wantsToBuy_ = true;        // which he can while there is something
    bool BuyAndSupplement = true;   // he buys; otherwise he orders
    bool isRead_ = false;           // it has shown something before
    std::optional<TouchHold> surprise_;
};
