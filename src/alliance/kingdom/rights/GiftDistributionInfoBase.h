#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/InfoUiBase.h"

class LoopScrollRect;

// The page that lists the kinds of gifts that the king can hand out.
class GiftDistributionInfoBase : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(GiftDistributionInfoBase)
    void InitGift();

    Handle<LoopScrollRect> scroll;
};

// A list cell that shows a kind of gift, with its contents and the number left. Its value is a Ref<Msg::CastleGift>.
class GiftDistributionItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void SelectPlayer();
    void OnCreate() override;

private:
    BOUND(GiftDistributionItem)
    void GrantGfitState(const Value& giftId);
    void UpdateGiftCount();
    void InitDropItems(int dropGroup);

    Handle<Text> nameText, countText;
    Handle<Button> grantButton;
    Handle<LoopScrollRect> scroll;
    // The gift's record, shared with the model: its number of gifts left falls when the king hands one out.
    Ref<Msg::CastleGift> castleGfit;
};
