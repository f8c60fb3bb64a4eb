#pragma once
#include "engine/canvas/Alignment.h"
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
// The template says which cells (`cell`); the layout group of its content puts them into a line or a grid.
class LoopScrollRect : public ScrollView {
public:
    // ---- The items. What is seen follows with one of the operations below.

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
    // As many as there are items, unless a screen whose cells find their data by the index says another number. Below 0
    // the list is endless both ways.
    int totalCount = 0;

    void RegisterHandler(BaseItemData::Handler baseHandler);  // for taps; cells get it when the list is filled

    // ---- Filling it anew. Nothing is selected then.

    void RefillCells(int offset = 0);         // begins with the row of this item
    void RefillCellsFromEnd(int offset = 0);  // ends so many items before the last
    void ClearCells();                        // no items any more

    // ---- Showing what has changed, where the list stands

    void ShowItems();  // whatever has come or gone; a list without cells begins at its top
    void RefreshCellsInPlaying();
    void RefreshCells();  // the cells look for themselves: ScrollCellIndex, or ScrollCellContent with one of these:
    std::optional<Values> objectsToFill;
    void NotifyItemData(BaseItemData& cell, int itemIdx);  // shows the item in the cell
    void AutoFixContent();                                 // with each new set of items
    void RefreshCellForIndex(int index);
    void RefreshCellForNewCount(int addCount);  // so many items have come in before the first
    void RefillCellsAddNew();                   // some have come in after the last

    // ---- Places

    Handle<SceneObject> GetCellPositionForIndex(int index) const;  // the item's cell; nothing when it is out of view
    Handle<SceneObject> ScrollToShowIndex(int index);              // the same, but brings it into view at once
    void SrollToCell(int index, float speed, bool isUseTime);      // glides there by units a second, or a frame
    // 0: the first item is in view, 1: the last.
    float horizontalNormalizedPosition() const { return normalizedPosition().x; }
    float verticalNormalizedPosition() const { return normalizedPosition().y; }
    void SetHorizontalNormalizedPosition(float position) { Approach(Axis::Horizontal, position); }
    void SetVerticalNormalizedPosition(float position) { Approach(Axis::Vertical, 1 - position); }
    Vector2 normalizedPosition() const;
    Signal<Vector2> onValueChanged;                      // with that, once a frame while it moves
    void SetContentAnchoredPosition(Vector2 position);   // cells come and go at once
    float GetcontentSpacing() const;                     // between rows
    int ItemTypeStart() const { return itemTypeStart; }  // the item of the first cell
    int ItemTypeEnd() const { return itemTypeStart + CellCount(); }
    int contentConstraintCount() const { return cellsInRow_; }  // cells side by side

    // ---- Selection. Cells that can be selected take it over when they come into view or are refreshed.

    int CurSelectIndex = -1;                // below 0: none
    void SetCurrentSelectIndex(int index);  // before the list is filled: the item to select, other than the first
    void CurrentSelectIndex(int index);     // a cell has been selected

    // ---- Animations

    // The cells come in one after the other when the list is next filled, but only once, until the screen sets
    // `useAnimation` back.
    bool IsPlayAnimation = false, useAnimation = false;
    // The cell at that place among those in view shrinks away, and the later ones close the gap. In the callback, the
    // screen takes out the item and fills the list.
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
    Span Cells() const;  // all that exist
    float RowSize() const;
    float BeginOf(int index) const;
    Vector2 GetVector(float distance) const;  // how the content moves when the list scrolls on so far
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
    bool reverseDirection = false;  // it begins at its end
    float rubberScale = 1;
    // As many columns as fit, and how they are aligned: when there are items for a whole row, and when not.
    bool IsAutoFixedColumnCount = false;
    Handle<UIRect> ParentRoot, UiCanvas;  // what else bounds the room; the list's own canvas unless another is named
    Alignment AutoChildAlignmentEnough = Alignment::UpperCenter, AutoChildAlignmentNotEnough = Alignment::UpperLeft;

    Values itemDataList;
    BaseItemData::Handler handlerAction;
    int presetSelection_ = -1;
    int itemTypeStart = 0;
    int cellsInRow_ = 1;
    float threshold = 0;         // how far outside the view a row has to be before it goes
    bool isEntering_ = false;    // cells that are made now come in with their animation
    bool isClosingGap_ = false;  // the cells move by themselves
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
