/*
 * Shows a notice as a toggle; switching it on reports the notice to the callback and marks it
 * read.
 */
#include "player/NoticeItemUI.h"

#include "engine/controls/ToggleGroup.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"

BIND(NoticeItemUI, title, icon_red, toggle, OnClickNotice)

void NoticeItemUI::Init(const Item& item, Delegate<void(const Item&)> callback, bool isSelected) {
    itemdata = item;
    cb = std::move(callback);
    title->SetText(item->notice->title);
    icon_red->SetActive(Model<NoticeModel>()->HasRedPoint(*item));
    toggle->SetGroup(GetComponentInParents<ToggleGroup>());
    // Comes last: switching on may call OnClickNotice, which needs itemdata and cb.
    if (isSelected) toggle->SetOn(true);
}

void NoticeItemUI::OnClickNotice(bool isOn) {
    if (!isOn) return;
    cb(itemdata);
    Model<NoticeModel>()->MarkRead(*itemdata->notice);
    icon_red->SetActive(false);
}
