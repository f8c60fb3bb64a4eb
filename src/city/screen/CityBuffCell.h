#pragma once
#include "gds/BuffState.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A buff of the city, with what is left of it and the way to the items that begin it: a BuffResultDate. Or the title of
// a group.
class CityBuffCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void PropOpenButton();
    void OnCreate() override;

private:
    BOUND(CityBuffCell)
    void RefreshData(const Value& item);  // this item has been used
    void ShowBuff();
    void BuffTime();

    Handle<Text> TitleCity;
    Handle<SceneObject> content;
    Handle<Image> icon, Quality;
    Handle<Text> itemName, desc, OverTime;
    Handle<Slider> slider;
    Handle<SceneObject> SpecialEffect;  // it works
    Handle<SceneObject> OpenaBuffBtn;
    Ref<Ovren::GDS::BuffState> buffstate;
};
