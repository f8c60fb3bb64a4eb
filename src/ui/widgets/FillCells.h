#pragma once
#include <iterator>
#include <vector>

// Shows one entry in each cell, in their order, and hides the cells that are left over.
template <class Cell, class Entries>
void FillCells(const std::vector<Handle<Cell>>& cells, const Entries& entries) {
    auto entry = std::begin(entries);
    for (int index = 0; const Handle<Cell>& cell : cells) {
        const bool isUsed = entry != std::end(entries);
        cell->Owner().SetActive(isUsed);
        if (isUsed) cell->ChangeData(index++, *entry++);
    }
}

// The same for a list that makes its cells itself; see LoopScrollRect.
template <class List, class Entries>
requires requires(List& list) { list.RefillCells(); }
void FillCells(const Handle<List>& list, const Entries& entries) {
    list->SetItemData(entries);
    list->RefillCells();
}

// The same, but a list that is already filled stays where it stands.
template <class List, class Entries>
void RefreshCells(const Handle<List>& list, const Entries& entries) {
    const bool isFilled = list->totalCount > 0;
    list->SetItemData(entries);
    isFilled ? list->RefreshCellForNewCount(0) : list->RefillCells();
}
