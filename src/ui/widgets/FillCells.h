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

// The same for a list that makes its cells itself; see LoopScrollRect. It stays where the player has scrolled it. One that
// is about something else from now on, as after a change of tabs, begins at its top after `list->ClearCells()`.
template <class List, class Entries>
requires requires(List& list) { list.RefillCells(); }
void FillCells(const Handle<List>& list, const Entries& entries) {
    list->SetItemData(entries);
    list->ShowItems();
}
