#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/widgets/BaseItemData.h"

class ItemInfoDataCell;

// A supply, the progress of its opening, and a button for the player's next step.
class AllianceSupplyItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, an AllianceModel::Supply
    void ClickSend();                                        // asks the other members to help with opening the supply
    void ClickHelp();
    void ClickGain();

private:
    BOUND(AllianceSupplyItem)
    void ShowCd();
    void RefreshState();
    void RefreshMySupply();
    void RefreshOtherSupply();
    void ShowTime(const char* text, int64_t seconds);
    static void SendOpenSupply(const std::string& id, const std::string& name);
    std::string BoxName() const;

    Handle<Image> iconQuality, iconBox, iconHead;
    Handle<Text> textBox, textTime, textHelper, textCost;
    std::vector<Handle<ItemInfoDataCell>> li_rewards;
    Handle<Button> btnOpen, btnHelp, btnGain;
    Handle<SceneObject> goCost;
    AllianceModel::Supply dataItem;
};
