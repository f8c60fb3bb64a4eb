#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class EnergyHelp;
class TitanEquipmentCell;
class TitanSkinUIBase;
class TopBar;
namespace engine {
class Text;
class TweenAnimation;
}  // namespace engine

// The titan's own screen: he himself, what he wears and what he is able to do. Its second page shows his skins.
class TitanBaseUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnShowSkinUI();  // until OnBack, the top bar's back button leads to the first page
    void OnBack();
    void OnShowLevUp();
    void OnOpenAttrDetail();
    void OnClickItem(Handle<BaseItemData> cell);
    void OnDestroy() override;

private:
    BOUND(TitanBaseUIInfo)
    void UpdateTitanExp(const Value& isNewLevel);
    void InitEquipment();
    void InitData();
    void ShowPower();
    void ShowSkin(bool isShow);
    void FreeBackButton();

    Handle<EnergyHelp> energy;
    Handle<Text> nameText, powerText;
    std::vector<Handle<TitanEquipmentCell>> equipment;                   // in the order of the parts
    Handle<SceneObject> trans;                                           // holds the attributes
    Handle<TitanSkinUIBase> uiBase;                                      // may be left out
    std::vector<Handle<SceneObject>> baseUI;                             // the first page
    std::vector<Handle<TweenAnimation>> animations, autoPlayAnimations;  // bring in the skins, and the first page
    Handle<TopBar> borrowedBar_;
};
