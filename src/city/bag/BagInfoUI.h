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
    void ClickUse();
    void LeaveHotShopDisplay();

private:
    BOUND(BagInfoUI)
    void OpenPage(bool isOn, int page);
    void BagTypeRedTips();
    void RefreshScrollViewData(const Value& change);

    // The chosen item
    void ClickItem(Handle<BaseItemData> cell);
    void RefreshSelectItemData();
    void ShowItemDesc();

    // What its button does
    void ClickUseItem();
    void ShowWhatCameOfIt(const Msg::DropItems& answer, int count);
    void FlyResources() const;
    void ClickRecoveryItem(const BagModel::Sale& sale);
    int Count() const;

    std::vector<Handle<RedPointToggle>> Toggles;  // their numbers are those of BagType
    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> noItem, itemDataGo, shopGo;

    Handle<Image> itemIcon, qulityBg;
    Handle<Text> itemName, itemCount, itemDesc, RecoveryDesc, useTxtGo;
    Handle<AmountChooser> amount;
    Handle<SceneObject> useBtnGo;

    BagType SelectBagType = BagType::ALL;
    Handle<BagItem> CurBagitemCell;
    BagModel::Item currentItem;
    BagModel::ItemRow row_;  // of the current item
};
