#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class UIMaskManager;

// The window that lists everything that recruiting can bring, with its chances, and a tab for each pool.
class GachaCardPackageList : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [pool to show first: 0 common, 1 golden]
    void OnValueChangeNor(bool isCheck);
    void OnValueChangeRare(bool isCheck);

private:
    BOUND(GachaCardPackageList)
    void OnTab(int pool, bool isCheck);
    void RefreshData(int pool);
    void ShowHeroChances(int pool);
    void OnClickItem(Handle<BaseItemData> cell);

    std::vector<Handle<Toggle>> ListToggles;
    Handle<Text> heroChances;  // the chance of a hero, by rarity
    Handle<LoopScrollRect> scrollItemCard;
    Handle<UIMaskManager> maskManager;
};
