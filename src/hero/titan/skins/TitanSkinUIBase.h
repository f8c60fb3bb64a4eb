#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/InfoUiBase.h"

class BaseItemData;
class LoopScrollRect;
class TitanSkin;

// A list cell that shows a skin of the titan.
class TitanSkinCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    void UpdateState();
    void OnCreate() override;

    Ref<TitanSkin> TitanSkinData;

private:
    BOUND(TitanSkinCell)
    Handle<Text> nameText;
    Handle<Image> bgImage;
    Handle<SceneObject> chooseGo, isNewGo;  // marks for the worn skin and for one that can be activated
};

// The page on which the player tries on skins of the titan.
class TitanSkinUIBase : public InfoUiBase, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void Hide() override;
    void OnUse();
    void OnActive();
    void OvrenUpdate(float delta) override;
    void OnCreate() override;

private:
    BOUND(TitanSkinUIBase)
    void ItemHandler(Handle<BaseItemData> cell);
    void InitButtonState();
    void InitText();
    void OnTitanSkinActive();

    Handle<Text> nameText, timeText, getText;
    Handle<SceneObject> usingGo, useGo, activeGo, getGo;
    Handle<LoopScrollRect> loopScrollRect;
    std::vector<Handle<SceneObject>> skinUI;  // elements that are only visible with this page
    Handle<TitanSkinCell> curTitanSkinCell;
    Ref<TitanSkin> chosen_;  // the chosen skin; kept here, because the list may reuse its cell for another skin
    int totalTime = 0;
};
