#pragma once
#include "core/OvrenTimeManager.h"
#include "ui/windows/BaseUI.h"
#include "world/marches/MarchSpeedUpData.h"

class QuickItemCell;

// The window that spends an item on one of the player's marches, to speed it up, recall it or disband it.
// WorldDataManager opens it and stores the march's times. It closes when the march has arrived or turned back.
// Parameters: [MarchSpeed_Item, march id].
class MarchSpeedUpUiInfo : public BaseUI, public IOvrenTimeListener {
public:
    void InitUIData(const Values& parameters) override;
    void OvrenUpdate(float delta) override;
    void OnDestroy() override;

private:
    BOUND(MarchSpeedUpUiInfo)
    void ShowItem(MarchSpeed_Item quickId);
    void UpdateTitle();
    void RefreshUIData();
    void RefreshRecord();
    void UpdateTroopData();
    bool ShowTime() const;
    void UpdateProcess();
    void Leave();
    void CameraTowards();

    void OnItemUse(Handle<BaseItemData> baseItem);
    bool CheckWithShowTips(bool show) const;
    void Use(int item);

    Handle<Text> titleText, timeText;
    Handle<Slider> numSlider;
    Handle<SceneObject> backGo;
    Handle<QuickItemCell> item1, item2;

    MarchSpeed_Item quickItemId = MarchSpeed_Item_Marching;
    float maxTime = 0, startTime = 0;  // planned duration in seconds, and the part of it that counts as covered
};
