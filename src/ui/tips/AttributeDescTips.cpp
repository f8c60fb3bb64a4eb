/*
 * Shows a title and a description from the table Tips beside an element. Toggle opens the tip or
 * passes the new id and element to the open one. Both ways end in the UpdateUiDatas that takes
 * parameters, which sets the texts before PointAt fits the panel to them.
 */
#include "ui/tips/AttributeDescTips.h"

#include "gds/Tips.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AttributeDescTips, AttributeName, AttributeDesc)

namespace {
constexpr int kWithoutTitle = 1;  // `Type` in the table Tips for tips without a title
}

Handle<AttributeDescTips> AttributeDescTips::Toggle(int id, const Handle<UIRect>& element,
                                                    const UIMaskManager::OvrenUiClickEvent& holes) {
    if (UIManager::GetCurrentUIName() == UIName::UI_ItemTips) UIManager::CloseWithOutTime(true);
    const auto open = Cast<AttributeDescTips>(UIManager::GetCurrentUI());
    if (!open)
        return Cast<AttributeDescTips>(UIManager::OpenMenuUI(UIName::UI_AttributeDesc_tips, {id, element, holes}));
    open->UpdateUiDatas(id, element);
    return open;
}

void AttributeDescTips::InitUIData(const Values& parameters) {
    // The order must match the list that Toggle gives to OpenMenuUI.
    TipId = parameters[0].As<int>();
    element = parameters[1].As<Handle<UIRect>>();
    clickEvent = parameters[2].Or(Holes());
    UpdateUiDatas(Values());
}

void AttributeDescTips::UpdateUiDatas(int id, Handle<UIRect> other) {
    // Compares with the element last given to PointAt, so a second call for the same element
    // closes the tip. A null element never matches.
    if (PointsAt(other)) return CloseImmediate(false);
    TipId = id;
    element = std::move(other);
    UpdateUiDatas(Values());
}

void AttributeDescTips::UpdateUiDatas(const Values& parameters) {
    const auto row = TipsManager::Instance()->GetDataByID(TipId);
    // Without a row and parameters there is nothing to write, so the tip moves with its old texts.
    // Behind this line, a missing row means that parameters[0] exists.
    if (!row && parameters.empty()) return PointAt(element);
    const bool hasTitle = row && row->GetType() != kWithoutTitle;
    AttributeName->Owner().SetActive(hasTitle);
    if (hasTitle) AttributeName->SetText(LocalizationMgr::GetTextForKey(row->GetTitle()));
    AttributeDesc->SetText(row ? LocalizationMgr::GetTextForKey(row->GetContent(), parameters)
                               : parameters[0].ToText());
    PointAt(element);
}
