#pragma once
#include "ui/tips/AnchoredTips.h"

// The tip that explains an attribute or another small thing, with a text from the table Tips. Its parameters:
//
//     [id of a row of Tips, the element that it explains, the holes in the mask around it]
//
// An AttributeTipsMask on the element opens it.
class AttributeDescTips : public AnchoredTips {
public:
    // Opens the tip for the element, moves an open tip to it, or closes the tip if it points at the element already.
    static Handle<AttributeDescTips> Toggle(int id, const Handle<UIRect>& element,
                                            const UIMaskManager::OvrenUiClickEvent& holes);

    void InitUIData(const Values& parameters) override;
    // Moves the open tip to another element, or closes it if it points at this element already.
    void UpdateUiDatas(int id, Handle<UIRect> element);
    // Shows the tip's text with these values in its placeholders. If the table Tips has no row for the tip, the first
    // value is the text.
    void UpdateUiDatas(const Values& parameters);

private:
    BOUND(AttributeDescTips)
    Handle<Text> AttributeName, AttributeDesc;
    int TipId = 0;
    Handle<UIRect> element;
};
