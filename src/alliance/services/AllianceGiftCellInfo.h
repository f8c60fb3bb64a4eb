#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows a present for the player, which can be opened or has expired.
class AllianceGiftCellInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a Ref<Msg::AllianceGift>
    void GetGift();

private:
    BOUND(AllianceGiftCellInfo)
    void ShowCd();

    Handle<Image> Icon;
    Handle<Text> NameText, CdText;
    Handle<SceneObject> getButton, expiredLabel;
    AllianceModel::Gift info;
};
