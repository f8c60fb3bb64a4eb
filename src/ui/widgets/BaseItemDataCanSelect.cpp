/*
 * Marks a cell as selected and keeps the mark in step with the index that the list stores. Cells
 * are reused, so ChangeData clears the old mark before it compares the new index with
 * CurSelectIndex. Taps and automatic selection share OnClick.
 */
#include "ui/widgets/BaseItemDataCanSelect.h"

BIND(BaseItemDataCanSelect, DefaultSelected, isNeedClickEveryTime, Select, redDot)

void BaseItemDataCanSelect::ChangeData(int index, const Value&) {
    mIndex = index;
    CancleSelectItem();
    if (CurSelectIndex < 0) {
        if (index == 0 && DefaultSelected) OnClick();
    } else if (index == CurSelectIndex) {
        // OnClick toggles, but it selects here, because the mark was cleared above.
        isNeedClickEveryTime ? OnClick() : SelectItem();
    }
}

void BaseItemDataCanSelect::OnClick() {
    IsSelected ? CancleSelectItem() : SelectItem();
    HandlerItemData();
}

void BaseItemDataCanSelect::SelectItem() {
    IsSelected = true;
    if (Select) Select->SetActive(true);
    CurrentSelectIndex();
}

void BaseItemDataCanSelect::CancleSelectItem() {
    IsSelected = false;
    if (Select) Select->SetActive(false);
}

void BaseItemDataCanSelect::CurrentSelectIndex() { handlerClick(mIndex); }

void BaseItemDataCanSelect::HandlerItemData() { handlerItemData(this); }

void BaseItemDataCanSelect::ShowOrHideTip(bool isShow) {
    if (redDot) redDot->SetActive(isShow);
}
