#pragma once
#include "ui/windows/UISounds.h"

class OUIAnimation;
namespace engine {
class CanvasGroup;
}

// A cell: it shows one item of a list, and tells the screen when it is tapped. Its template has a button that calls
// OnClick. Cells also stand in windows by themselves; see FillCells.
class BaseItemData : public UISounds {
public:
    using Handler = Delegate<void(Handle<BaseItemData> cell)>;

    // Shows this item, and must set all that can be seen, for the cell has shown another one before. The item is
    // nothing where the list has none for the index.
    virtual void ChangeData(int index, const Value& item) = 0;
    virtual void OnClick();
    // Asked to look again at what it shows; cells that keep their data override it.
    virtual void ScrollCellIndex(int index);
    virtual void ScrollCellContent(const Value& /*item*/) {}  // the same, where the list has `objectsToFill`
    virtual void ScrollCellReturn() {}                        // it has scrolled out of view

    int GetMyIndex() const { return mIndex; }  // the number of its item

    // ---- Set by its list
    int mIndex = 0;
    int CurSelectIndex = -1;           // the item that is selected in the list; below 0: none
    Delegate<void(int)> handlerClick;  // selects an item in the list
    Handler handlerItemData;           // the screen's, for taps

    Handle<OUIAnimation> animation;   // how it comes in when the list is filled; may be nothing
    Handle<CanvasGroup> canvasGroup;  // may be nothing

    void PlayClickToggleSFX(bool check);  // silent when it goes off

private:
    BOUND(BaseItemData)
};
