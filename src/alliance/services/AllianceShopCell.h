#pragma once
#include "ui/widgets/BaseItemData.h"

namespace Ovren::GDS {
class LeagueShop;
}

// Goods in the alliance's shop. Members buy them with their honour; officers order them with the alliance's funds.
struct AllianceShop {
    Ref<Ovren::GDS::LeagueShop> leagueShop;
    int Count = 0;  // number of pieces in the shop
};

// Base of the rows with goods that members can buy, and with goods that officers can order.
class AllianceGoodsCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an AllianceShop

protected:
    Handle<Image> moneyIcon;
    Handle<Text> money;
    AllianceShop line_;

private:
    BOUND(AllianceGoodsCell)
    Handle<Image> Quality, Icon;
    Handle<Text> Name, Desc, Tips;
    Handle<SceneObject> TipBg;
};

// A cell that shows goods that a member can buy, with the stock.
class AllianceShopCell : public AllianceGoodsCell {
public:
    void ChangeData(int index, const Value& item) override;
    void BuyShopBtn();

private:
    BOUND(AllianceShopCell)
};

// A cell that shows goods that an officer can order for the shop.
class AllianceShopSupplementCell : public AllianceGoodsCell {
public:
    void ChangeData(int index, const Value& item) override;
    void SupplementItem();

private:
    BOUND(AllianceShopSupplementCell)
};
