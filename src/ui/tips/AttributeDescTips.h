#pragma once
#include "ui/tips/AnchoredTips.h"

namespace engine {
class Text;
}

// Explains an attribute or another small thing, with a text from the table of tips. Its parameters:
//
//     [row of the table, the element that it explains, the holes in the mask around it]
//
// An AttributeTipsMask on the element opens it.
class AttributeDescTips : public AnchoredTips {
public:
    // Opens it for the element, moves the open one there, or closes the one that points at it.
    static Handle<AttributeDescTips> Toggle(int id, const Handle<UIRect>& element,
                                            const UIMaskManager::OvrenUiClickEvent& holes);

    void InitUIData(const Values& parameters) override;
    // While it is open: goes on to another element, or closes when it points at this one already.
    void UpdateUiDatas(int id, Handle<UIRect> element);
    // Fills the placeholders of its text. Without a row in the table, the first one is the text.
    void UpdateUiDatas(const Values& parameters);

private:
    BOUND(AttributeDescTips)
    Handle<Text> AttributeName, AttributeDesc;
    int TipId = 0;
    Handle<UIRect> element;
};
