#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class EnergyHelp;
class TitanEquipmentCell;
class TitanSkinUIBase;
class TopBar;
namespace engine {
class TweenAnimation;
}  // namespace engine

// The titan's window with its model, equipment and attributes. The second page shows the skins.
class TitanBaseUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnShowSkinUI();  // shows the page of skins; until OnBack, the top bar's back button leads to the first page
    void OnBack();
    void OnShowLevUp();
    void OnOpenAttrDetail();
    void OnClickItem(Handle<BaseItemData> cell);
    // Tells the player that this item with a skin is new, and offers the way to it.
    static void OfferSkin(int item);
    static void SeeSkin(int item);  // opens the page of skins with the titan in the item's skin
    void OnResume() override;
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
    std::vector<Handle<TitanEquipmentCell>> equipment;  // cells of the worn equipment, in the order of EquipmentType
    Handle<SceneObject> trans;                          // parent of the rows with the attributes
    Handle<TitanSkinUIBase> uiBase;                     // the page of skins; may be missing in the window's XML
    std::vector<Handle<SceneObject>> baseUI;            // the elements of the first page
    // `animations` show the page of skins, `autoPlayAnimations` the first page.
    std::vector<Handle<TweenAnimation>> animations, autoPlayAnimations;
    Handle<TopBar> borrowedBar_;
};
