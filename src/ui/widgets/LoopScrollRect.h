#pragma once
#include "engine/controls/ScrollView.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/CellSource.h"

namespace engine {
class GridLayout;
}

// A list or grid of any length. Only the cells around the view exist; what scrolls out on one side comes in on the
// other with the next items:
//
//     loop->RegisterHandler({this, &ShopUI::OnClickOffer});
//     FillCells(loop, model->GetOffers());
//
// The template names the cells' template (`cell`). The layout group of the content arranges them in a line or a grid.
class LoopScrollRect : public ScrollView {
public:
    // ---- The items. To show a change, call ShowItems or another function that fills or refreshes the list.

    template <class Items>
    void SetItemData(const Items& datas) {
        SetItems(Values(std::begin(datas), std::end(datas)));
    }
    template <class Items>
    void AddItemData(const Items& datas) {
        Values all = itemDataList;
        all.insert(all.end(), std::begin(datas), std::end(datas));
        SetItems(std::move(all));
    }
    const Values& GetCurDataList() const { return itemDataList; }
    // The number of items. A screen whose cells find their data by the index can set another number. Below 0 the list
    // is endless in both directions.
    int totalCount = 0;

    // Sets the function that handles taps on cells. Existing cells keep the previous one.
    void RegisterHandler(BaseItemData::Handler baseHandler);

    // ---- Filling the list again. RefillCells also clears the selection. With `reverseDirection`, RefillCells and
    // RefillCellsFromEnd do each other's work.

    void RefillCells(int offset = 0);         // fills the list again, beginning with the row of the item `offset`
    void RefillCellsFromEnd(int offset = 0);  // fills the list so that it ends `offset` items before the last one
    void ClearCells();                        // removes all cells and sets the number of items to 0
    // Returns whether the list was ever filled, even with no items. Until then, it usually waits for the server.
    bool WasFilled() const { return wasFilled_; }

    // ---- Showing changes at the present position

    // Updates the cells after items were added or removed; without any cells, it does the same as RefillCells.
    void ShowItems();
    void RefreshCellsInPlaying();
    // Calls ScrollCellIndex of each existing cell. If `objectsToFill` is set, calls ScrollCellContent with the cell's
    // entry instead.
    void RefreshCells();
    std::optional<Values> objectsToFill;
    void NotifyItemData(BaseItemData& cell, int itemIdx);  // shows the item in the cell
    void AutoFixContent();  // updates how many cells a row has; called for each new set of items
    void RefreshCellForIndex(int index);
    // Call after `addCount` items were added before the first one; the list goes on showing the same items.
    void RefreshCellForNewCount(int addCount);
    void RefillCellsAddNew();  // shows items that were added behind the last one

    // ---- Positions

    // Returns the item's cell; nothing if it has none, because the item is far out of view.
    Handle<SceneObject> GetCellPositionForIndex(int index) const;
    Handle<SceneObject> ScrollToShowIndex(int index);  // scrolls to the item at once and returns its cell
    // Glides to the item; `speed` is in canvas units per second with `isUseTime`, otherwise per frame.
    void SrollToCell(int index, float speed, bool isUseTime);
    // horizontalNormalizedPosition and verticalNormalizedPosition return how far the list has scrolled. 0: the first
    // item is in view; 1: the last item.
    float horizontalNormalizedPosition() const { return normalizedPosition().x; }
    float verticalNormalizedPosition() const { return normalizedPosition().y; }
    void SetHorizontalNormalizedPosition(float position) { Approach(Axis::Horizontal, position); }
    void SetVerticalNormalizedPosition(float position) { Approach(Axis::Vertical, 1 - position); }
    Vector2 normalizedPosition() const;
    Signal<Vector2> onValueChanged;  // called with normalizedPosition, once per frame while the list moves
    void SetContentAnchoredPosition(Vector2 position);   // moves the content; cells are created and removed at once
    float GetcontentSpacing() const;                     // gap between two rows
    int ItemTypeStart() const { return itemTypeStart; }  // index of the first cell's item
    int ItemTypeEnd() const { return itemTypeStart + CellCount(); }
    int contentConstraintCount() const { return cellsInRow_; }  // returns the number of cells in a row

    // ---- Selection. Cells that can be selected apply it when they come into view or are refreshed.

    int CurSelectIndex = -1;  // index of the selected item; below 0: none
    // Sets the item that is selected instead of the first one. Call it before filling the list.
    void SetCurrentSelectIndex(int index);
    void CurrentSelectIndex(int index);  // stores the index of the item that has been selected

    // ---- Animations

    // With IsPlayAnimation, the cells appear one after the other when the list is next filled, and `useAnimation`
    // becomes true. To repeat that, set IsPlayAnimation again and reset `useAnimation`.
    bool IsPlayAnimation = false, useAnimation = false;
    // Shrinks away the cell at this index among the existing cells, and lets the later ones close the gap. In the
    // callback, the screen removes the item and fills the list.
    void PlayCellExitAnimation(int index, Delegate<void()> finishCallback);
    void PlayCellUpAnimation(int index, Delegate<void()> finishCallBack);

    void OnCreate() override;
    void OnLateFrame() override;

protected:
    explicit LoopScrollRect(Axis direction);

    Rect ContentPlace() const override;
    void MoveContent(Vector2 anchoredPosition) override;
    float Yield(float overstretch, float viewSize) const override;

private:
    BOUND(LoopScrollRect)
    // A stretch of the list, in the space of its content. It grows towards later items.
    struct Span {
        float begin, end;
        float Size() const { return end - begin; }
    };
    enum class Edge { First, Last };

    Span Along(const Rect& area) const;
    Span View() const;
    Span PlaceOf(const SceneObject& cell) const;
    Span Cells() const;  // the stretch from the first to the last existing cell
    float RowSize() const;
    float BeginOf(int index) const;
    // Returns the vector by which the content moves when the list scrolls by this distance.
    Vector2 GetVector(float distance) const;
    float ScrollBy(float distance);
    void Approach(Axis axis, float position);
    Routine ScrollTo(int index, float speed, bool isUseTime);

    SceneObject& CellRoot() const { return Content()->Owner(); }
    int CellCount() const { return Content() ? static_cast<int>(CellRoot().Children().size()) : 0; }
    bool HasItem(int index) const { return totalCount < 0 || (index >= 0 && index < totalCount); }

    void SetItems(Values items);
    void NoteGap(const Values& items) const;
    UIRect& CanvasRoot() const;
    int FittingColumns(const GridLayout& grid) const;
    void WarnInsideRow(int item, const char* line) const;
    void TellPosition() { onValueChanged(normalizedPosition()); }
    template <class Refresh>
    void ForEachCell(const Refresh& refresh);

    void Show(int item, Edge edge);
    bool StartWith(int item);
    void UpdateItems();
    void JumpTo(const Span& view);
    bool DeleteRows(const Span& view);
    bool AddRows(const Span& view);
    bool NewItemAtStart();
    bool NewItemAtEnd();
    bool InstantiateNextItem(Edge edge);
    void ReturnCells();

    void EnterLater(BaseItemData& cell, float seconds);
    void SetLayoutOn(bool isOn);

    const Axis direction_;
    std::string cell;
    int poolSize = 5;
    CellSource source_;
    bool reverseDirection = false;  // whether a newly filled list is scrolled to its end, as in a chat
    float rubberScale = 1;
    // Lets the list choose the number of columns. AutoChildAlignmentEnough then applies if there are more items than
    // columns, otherwise AutoChildAlignmentNotEnough.
    bool IsAutoFixedColumnCount = false;
    // Elements whose widths decide how many columns fit. Without UiCanvas, the outermost canvas is used.
    Handle<UIRect> ParentRoot, UiCanvas;
    Alignment AutoChildAlignmentEnough = Alignment::UpperCenter, AutoChildAlignmentNotEnough = Alignment::UpperLeft;

    Values itemDataList;
    BaseItemData::Handler handlerAction;
    int presetSelection_ = -1;
    int itemTypeStart = 0;
    int cellsInRow_ = 1;
    bool wasFilled_ = false;
    float threshold = 0;         // distance outside the view at which a row is removed
    bool isEntering_ = false;    // whether new cells appear with their animation
    bool isClosingGap_ = false;  // whether an animation is moving the cells
};

class LoopVerticalScrollRect : public LoopScrollRect {
public:
    LoopVerticalScrollRect() : LoopScrollRect(Axis::Vertical) {}

private:
    BOUND(LoopVerticalScrollRect)
};

class LoopHorizontalScrollRect : public LoopScrollRect {
public:
    LoopHorizontalScrollRect() : LoopScrollRect(Axis::Horizontal) {}

private:
    BOUND(LoopHorizontalScrollRect)
};
