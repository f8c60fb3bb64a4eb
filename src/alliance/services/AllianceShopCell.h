#pragma once
#include "ui/widgets/BaseItemData.h"

namespace Ovren::GDS {
class LeagueShop;
}
namespace engine {
class Image;
class Text;
}  // namespace engine

// Something in the alliance's shop. Members buy it with their honour; officers order it with the alliance's funds.
struct AllianceShop {
    Ref<Ovren::GDS::LeagueShop> leagueShop;
    int Count = 0;  // that are there
    bool isOrder = false;

    int Price() const;  // of one
    int Funds() const;  // that it is paid from
    std::string MoneyIcon() const;
};

class AllianceShopCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // an AllianceShop
    void BuyShopBtn();

private:
    BOUND(AllianceShopCell)
    Handle<Image> Quality, Icon, moneyIcon;
    Handle<Text> Name, Desc, Tips, money;
    Handle<SceneObject> TipBg;
    AllianceShop line_;
};
