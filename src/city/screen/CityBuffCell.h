#pragma once
#include "gds/BuffState.h"
#include "ui/widgets/BaseItemData.h"

// A buff of the city with its remaining time and a button to its items, or the title of a group. The value is a
// BuffResultDate.
class CityBuffCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void PropOpenButton();
    void OnCreate() override;

private:
    BOUND(CityBuffCell)
    // Updates the remaining time if `item`, which the player has used, prolongs this buff.
    void RefreshData(const Value& item);
    void ShowBuff();
    void BuffTime();

    Handle<Text> TitleCity;
    Handle<SceneObject> content;
    Handle<Image> icon, Quality;
    Handle<Text> itemName, desc, OverTime;
    Handle<Slider> slider;
    Handle<SceneObject> SpecialEffect;  // effect that is visible while the buff is running
    Handle<SceneObject> OpenaBuffBtn;
    Ref<Ovren::GDS::BuffState> buffstate;
};
