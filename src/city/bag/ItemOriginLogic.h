#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists where an item or a piece of hero equipment can be obtained.
class ItemOriginLogic : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the item or of the piece of equipment]

private:
    BOUND(ItemOriginLogic)
    Handle<Image> QualityImage, IconImage;
    Handle<Text> NameText, CountText, DescText;
    Handle<LoopScrollRect> ScrollRect;
};
