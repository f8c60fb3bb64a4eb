#pragma once
#include "city/bag/BagModel.h"
#include "ui/windows/BaseUI.h"

class AmountChooser;
class BagItem;
class LoopScrollRect;
class RedPointToggle;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The bag: what the player holds, on pages, and what can be done with the chosen thing.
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
        int price = 0;  // price of one item
        bool operator==(const Sale&) const = default;
    };

    void OpenPage(bool isOn, BagType page);
    void BagTypeRedTips();
    void RefreshScrollViewData(const Value& change);

    // These functions select an item and show its details.
    void ClickItem(Handle<BaseItemData> cell);
    void ShowDetails(BagModel::Item item);
    void RefreshSelectItemData(int64_t chosen);
    void ShowItemDesc();
    void CheckRecoveryState();
    void CheckSale();
    std::optional<Sale> FindSale() const;

    // Actions of the item's button: the first uses the item, the second sells it.
    void ClickUseItem();
    void ClickRecoveryItem();
    int Count() const;

    std::vector<Handle<RedPointToggle>> Toggles;  // tabs; each has the number of its BagType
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
    std::optional<Sale> sale_;  // the sale that the button offers; empty if it uses the item
};
