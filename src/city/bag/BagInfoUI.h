#pragma once
#include "city/bag/BagModel.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;
class BagItem;
class LoopScrollRect;
class RedPointToggle;

// The window of the bag. It lists the player's items on tabs; the selected item can be used or sold.
class BagInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnResume() override;
    void OnDestroy() override;
    void ClickAllTab(bool check) { OpenPage(check, BagType::ALL); }
    void ClickSpeedUpTab(bool check) { OpenPage(check, BagType::SpeedUp); }
    void ClickWarTab(bool check) { OpenPage(check, BagType::War); }
    void ClickResourceTab(bool check) { OpenPage(check, BagType::Resource); }
    void ClickOtherTab(bool check) { OpenPage(check, BagType::Other); }
    void ClickHeroTab(bool check) { OpenPage(check, BagType::Hero); }
    void ClickUse();
    void LeaveHotShopDisplay();

private:
    BOUND(BagInfoUI)
    struct Sale {
        std::string paidIn;
        int price = 0;  // price that the player gets for one item
        bool operator==(const Sale&) const = default;
    };

    void OpenPage(bool isOn, BagType page);
    void BagTypeRedTips();
    void RefreshScrollViewData(const Value& change);

    void ClickItem(Handle<BaseItemData> cell);
    void ShowDetails(BagModel::Item item);
    void RefreshSelectItemData(int64_t chosen);
    void ShowItemDesc();
    void CheckRecoveryState();
    void CheckSale();
    std::optional<Sale> FindSale() const;

    void ClickUseItem();       // uses the selected item
    void ClickRecoveryItem();  // sells the selected item
    int Count() const;

    std::vector<Handle<RedPointToggle>> Toggles;  // the tabs; the Index of each is its BagType
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> noItem, itemDataGo;

    Handle<Image> itemIcon, qulityBg;
    Handle<Text> itemName, itemTips, itemCount, itemDesc, RecoveryDesc, useTxtGo;
    Handle<AmountChooser> amount;
    Handle<SceneObject> tipBg, useBtnGo;

    BagType SelectBagType = BagType::ALL;
    Handle<BagItem> CurBagitemCell;
    BagModel::Item currentItem;
    BagModel::ItemRow row_;     // the table row of currentItem
    std::optional<Sale> sale_;  // the price if the button sells currentItem; empty if the button uses it
};
