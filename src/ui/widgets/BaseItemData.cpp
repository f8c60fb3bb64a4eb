#include "ui/widgets/BaseItemData.h"

#include "ui/effects/OUIAnimation.h"

BIND(BaseItemData, animation, canvasGroup, OnClick, PlayClickToggleSFX)

void BaseItemData::OnClick() { handlerItemData(this); }

void BaseItemData::ScrollCellIndex(int index) { ChangeData(index, nullptr); }

void BaseItemData::PlayClickToggleSFX(bool check) {
    if (check) PlayNormalBtnSFX();
}
