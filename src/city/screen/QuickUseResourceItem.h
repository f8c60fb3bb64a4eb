#pragma once
#include "city/screen/Purchase.h"
#include "city/screen/QuickUseWindow.h"

// The window in which the player obtains a missing resource from items or with diamonds.
class QuickUseResourceItem : public QuickUseWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [resource, amount that is needed in all]
    void ClickOneKey();
    void BuyResource();

private:
    BOUND(QuickUseResourceItem)
    void Refresh() override;
    void FollowResource();
    void ShowComplete();
    int64_t Missing() const;

    Handle<Image> resourceIcon;
    Handle<Text> countTxt, tipsTxt, moneyTxt;
    Handle<Button> speedBtn;

    int resourceType = 0;
    int64_t needResourceNum = 0;
    int quickUseId = 0;
    int64_t shownMissing_ = 0;
    int shownPrice_ = 0;  // price that counts as read, in diamonds
    ReadPrice readPrice_;
    BagModel::Items oneKeyList;
};
