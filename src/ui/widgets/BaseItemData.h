#pragma once
#include "ui/windows/UISounds.h"

class OUIAnimation;

// A cell: it shows one item of a list, and tells the screen when it is tapped. Its template has a button that calls
// OnClick. A window can also contain cells without a list; see FillCells.
class BaseItemData : public UISounds {
public:
    using Handler = Delegate<void(Handle<BaseItemData> cell)>;

    void SetItem(int index, const Value& item);  // makes this the cell's item, and shows it
    // Shows the cell's item. The cell may have shown another item before, so this must set everything that is visible.
    // The item is nothing if the list has none for the index.
    virtual void ChangeData(int index, const Value& item) = 0;
    virtual void OnClick();
    // Refreshes the cell: calls SetItem without an item. Cells that store their item override this function.
    virtual void ScrollCellIndex(int index);
    // Called instead of ScrollCellIndex if the list has `objectsToFill`. `item` is the cell's entry in them. Does
    // nothing unless overridden.
    virtual void ScrollCellContent(const Value& /*item*/) {}
    // Called when the cell returns to the pool, for example because it has left the view.
    virtual void ScrollCellReturn() {}

    int GetMyIndex() const { return mIndex; }  // index of the item that the cell shows

    int mIndex = 0;  // set by SetItem

    // ---- Set by its list
    int CurSelectIndex = -1;           // the item that is selected in the list; below 0: none
    Delegate<void(int)> handlerClick;  // function of the list that stores the index of the selected item
    Handler handlerItemData;           // function of the screen that gets the cell when it is tapped

    Handle<OUIAnimation> animation;   // plays when the cell appears in a newly filled list; may be nothing
    Handle<CanvasGroup> canvasGroup;  // sets the opacity of the cell; may be nothing

    void PlayClickToggleSFX(bool check);  // plays the sound of a click; none if `check` is false

private:
    BOUND(BaseItemData)
};
