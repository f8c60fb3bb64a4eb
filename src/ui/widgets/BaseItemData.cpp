/*
 * Gives cells their default behaviour: SetItem stores the index first, so ChangeData can already
 * use it, and a tap goes to handlerItemData.
 */
#include "ui/widgets/BaseItemData.h"

#include "ui/effects/OUIAnimation.h"

BIND(BaseItemData, animation, canvasGroup, OnClick, PlayClickToggleSFX)

void BaseItemData::SetItem(int index, const Value& item) {
    mIndex = index;
    ChangeData(index, item);
}

void BaseItemData::OnClick() { handlerItemData(this); }

void BaseItemData::ScrollCellIndex(int index) { SetItem(index, nullptr); }

void BaseItemData::PlayClickToggleSFX(bool check) {
    if (check) PlayNormalBtnSFX();
}
