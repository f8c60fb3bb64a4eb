#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows the titan of an army in a scout's report. Its value is a Ref<Msg::SpyTitan>, or nothing.
class TitanBaseInfoCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(TitanBaseInfoCell)
    Handle<Image> icoImage;
    Handle<Text> levText;
    Handle<SceneObject> levEnoughGo;  // shown if the player's radar is too weak to see the titan
};
