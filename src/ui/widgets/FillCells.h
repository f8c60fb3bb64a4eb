#pragma once
#include <iterator>

// Shows one entry in each cell, in their order, and hides the cells that are left over.
template <class Cell, class Entries>
void FillCells(const std::vector<Handle<Cell>>& cells, const Entries& entries) {
    auto entry = std::begin(entries);
    for (int index = 0; const Handle<Cell>& cell : cells) {
        const bool isUsed = entry != std::end(entries);
        cell->Owner().SetActive(isUsed);
        if (isUsed) cell->SetItem(index++, *entry++);
    }
}

// Shows the entries in a list that creates its own cells; see LoopScrollRect. The list keeps its scroll position. If it
// shows something else from now on, as after a change of tabs, call `list->ClearCells()` first: then it begins at its
// top.
template <class List, class Entries>
requires requires(List& list) { list.RefillCells(); }
void FillCells(const Handle<List>& list, const Entries& entries) {
    list->SetItemData(entries);
    list->ShowItems();
}
