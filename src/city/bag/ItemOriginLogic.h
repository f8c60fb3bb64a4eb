#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Where an item, or a piece that heroes wear, comes from.
class ItemOriginLogic : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [id]

private:
    BOUND(ItemOriginLogic)
    Handle<Image> QualityImage, IconImage;
    Handle<Text> NameText, CountText, DescText;
    Handle<LoopScrollRect> ScrollRect;
};
