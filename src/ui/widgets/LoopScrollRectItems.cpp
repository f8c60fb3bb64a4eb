// The items of a list, their selection and their positions.
#include "core/OvrenDebug.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/GridLayout.h"
#include "engine/canvas/LineLayout.h"
#include "engine/input/TapJudge.h"
#include "ui/widgets/LoopScrollRect.h"

void LoopScrollRect::SetItems(Values items) {
    if (items.size() < itemDataList.size()) NoteGap(items);
    itemDataList = std::move(items);
    totalCount = static_cast<int>(itemDataList.size());
    AutoFixContent();
}

// If an item is removed, the cells behind it show other items. Tells TapJudge, so that a press that began on such a
// cell doesn't become a tap on another item.
void LoopScrollRect::NoteGap(const Values& items) const {
    const auto gone = std::ranges::mismatch(items, itemDataList).in1 - items.begin();
    std::vector<Handle<SceneObject>> kept(CellRoot().Children().begin(), CellRoot().Children().end());
    kept.resize(std::clamp<ptrdiff_t>(gone - itemTypeStart, 0, std::ssize(kept)));
    TapJudge::Current().NoteGap(Owner(), std::move(kept));
}

void LoopScrollRect::RegisterHandler(BaseItemData::Handler baseHandler) { handlerAction = std::move(baseHandler); }

UIRect& LoopScrollRect::CanvasRoot() const {
    return UiCanvas ? *UiCanvas : *Owner().Rect()->GetCanvas()->Outermost()->Owner().Rect();
}

int LoopScrollRect::FittingColumns(const GridLayout& grid) const {
    const float room = CanvasRoot().Width() + Owner().Rect()->SizeDelta().x + Content()->SizeDelta().x +
                       (ParentRoot ? ParentRoot->SizeDelta().x : 0);
    if (room <= 0) OvrenDebug::LogWarning("The Size Of content'parent can be Not zero");
    const float step = std::max(grid.CellSize().x + grid.Spacing().x, 1.0f);
    const auto within = [&](float width) {
        return std::floor((width - grid.GetPadding().left - grid.GetPadding().right) / step);
    };
    const float most = std::min(Content()->Width(), CanvasRoot().Width());
    const bool isTooWide = within(room) * step - grid.Spacing().x > most;
    return std::max(static_cast<int>(within(isTooWide ? most : room)), 1);
}

// Reads from the grid how many cells a row has, or calculates that number.
void LoopScrollRect::AutoFixContent() {
    const auto grid = Content()->GetComponent<GridLayout>();
    if (!grid) return;
    const bool isFlexible = grid->GetConstraint() == GridLayout::Constraint::Flexible;
    if (direction_ == Axis::Vertical && (IsAutoFixedColumnCount || isFlexible)) {
        IsAutoFixedColumnCount = true;
        // Updates the list's width, which decides how many columns fit.
        if (!Layout::IsRunning()) Layout::RebuildMarked();
        const int columns = FittingColumns(*grid);
        grid->SetConstraint(GridLayout::Constraint::Columns, columns);
        grid->SetAlignment(columns < totalCount ? AutoChildAlignmentEnough : AutoChildAlignmentNotEnough);
    }
    cellsInRow_ = grid->ConstraintCount();
}

void LoopScrollRect::NotifyItemData(BaseItemData& cell, int itemIdx) {
    cell.CurSelectIndex = presetSelection_ > 0 ? presetSelection_ : CurSelectIndex;
    // Restores a cell that an exit animation has shrunk.
    if (cell.Owner().LocalScale() == Vector3(0)) cell.Owner().SetLocalScale(Vector3(1));
    const auto item = static_cast<size_t>(itemIdx);
    cell.SetItem(itemIdx, std::as_const(itemDataList)[item]);
}

// ---- Filling ----

// Logs a warning if the item doesn't begin a row. The list then begins with the item's whole row, because otherwise it
// could never scroll back to its first items.
void LoopScrollRect::WarnInsideRow(int item, const char* line) const {
    if (totalCount >= 0 && item % cellsInRow_ != 0)
        OvrenDebug::LogWarning(fmt::format("Grid will become strange since we can't fill items in the {} line", line));
}

void LoopScrollRect::RefillCells(int offset) {
    CurSelectIndex = -1;
    isEntering_ = IsPlayAnimation && !useAnimation;
    if (useAnimation) IsPlayAnimation = false;
    useAnimation |= isEntering_;
    WarnInsideRow(reverseDirection ? totalCount - offset : offset, "first");
    reverseDirection ? Show(totalCount - offset - 1, Edge::Last) : Show(offset, Edge::First);
    isEntering_ = false;
}

void LoopScrollRect::RefillCellsFromEnd(int offset) {
    WarnInsideRow(reverseDirection ? offset : totalCount - offset, "last");
    reverseDirection ? Show(offset, Edge::First) : Show(totalCount - offset - 1, Edge::Last);
}

void LoopScrollRect::ClearCells() {
    totalCount = itemTypeStart = 0;
    objectsToFill.reset();
    ReturnCells();
}

// ---- Refreshing ----

void LoopScrollRect::ShowItems() {
    if (CellCount() == 0) return RefillCells();
    itemTypeStart = itemTypeStart / cellsInRow_ * cellsInRow_;
    RefreshCellsInPlaying();
    UpdateItems();
}

template <class Refresh>
void LoopScrollRect::ForEachCell(const Refresh& refresh) {
    if (CellCount() == 0) return;
    while (CellCount() > 0 && !HasItem(ItemTypeEnd() - 1)) source_.Return(CellRoot().Children().back());
    if (CellCount() == 0) return Show(totalCount - 1, Edge::Last);  // all items in view have been removed
    for (int i = 0; i < CellCount(); ++i)
        if (const auto data = CellRoot().Child(i)->GetComponent<BaseItemData>()) refresh(*data, itemTypeStart + i);
}

void LoopScrollRect::RefreshCellsInPlaying() {
    ForEachCell([this](BaseItemData& cell, int index) { NotifyItemData(cell, index); });
}

void LoopScrollRect::RefreshCells() {
    if (!IsActive()) return;
    ForEachCell([this](BaseItemData& cell, int index) {
        if (!objectsToFill) return cell.ScrollCellIndex(index);
        if (static_cast<size_t>(index) < objectsToFill->size()) cell.ScrollCellContent(objectsToFill->at(index));
    });
}

void LoopScrollRect::RefreshCellForIndex(int index) {
    const auto cell = GetCellPositionForIndex(index);
    if (!cell) return OvrenDebug::LogError("cell index is out range");
    if (const auto data = cell->GetComponent<BaseItemData>()) NotifyItemData(*data, index);
}

void LoopScrollRect::RefreshCellForNewCount(int addCount) {
    StopMovement();
    itemTypeStart += addCount;
    ShowItems();
}

void LoopScrollRect::RefillCellsAddNew() { CellCount() > 0 ? UpdateItems() : Show(0, Edge::First); }

// ---- Selection ----

void LoopScrollRect::SetCurrentSelectIndex(int index) { presetSelection_ = index; }

void LoopScrollRect::CurrentSelectIndex(int index) {
    CurSelectIndex = index;
    presetSelection_ = -1;
}

// ---- Positions ----

Handle<SceneObject> LoopScrollRect::GetCellPositionForIndex(int index) const {
    const bool hasCell = index >= itemTypeStart && index < ItemTypeEnd();
    return hasCell ? CellRoot().Child(index - itemTypeStart) : nullptr;
}

Handle<SceneObject> LoopScrollRect::ScrollToShowIndex(int index) {
    if (totalCount < 1 || !HasItem(index)) return nullptr;
    if (!GetCellPositionForIndex(index)) Show(index, Edge::First);
    const Span place = PlaceOf(*GetCellPositionForIndex(index)), view = View();
    // An item that is larger than the view is shown from its beginning: the window may be about to grow.
    if (place.begin < view.begin || place.Size() > view.Size())
        ScrollBy(place.begin - view.begin);
    else if (place.end > view.end)
        ScrollBy(place.end - view.end);
    return GetCellPositionForIndex(index);
}

Vector2 LoopScrollRect::normalizedPosition() const {
    if (totalCount <= 0 || CellCount() == 0) return Vector2(0.5f);
    const Span view = Along(ViewArea()), all = Along(ContentArea());
    const float hidden = all.Size() - view.Size(), passed = view.begin - all.begin;
    Vector2 position(0);
    if (hidden > 0.01f)
        position[IndexOf(direction_)] = passed / hidden;
    else if (passed > 0.01f)
        // All items would fit into the view, but a drag has moved the first ones out of it.
        position[IndexOf(direction_)] = 1;
    return position;
}

float LoopScrollRect::GetcontentSpacing() const {
    if (const auto grid = Content()->GetComponent<GridLayout>()) return std::abs(grid->Spacing()[IndexOf(direction_)]);
    const auto line = Content()->GetComponent<LineLayout>();
    return line ? line->Spacing() : 0;
}

// Scrolls to a position from 0 to 1. The list's length is an estimate, which improves on the way, so the position is
// set several times.
void LoopScrollRect::Approach(Axis axis, float position) {
    for (int i = 0; i < 3; ++i) SetPositionAlong(axis, position);
}

// Scrolls the list by this distance, but not beyond its ends. Returns how far it has moved.
float LoopScrollRect::ScrollBy(float distance) {
    Vector2 way = GetVector(distance);
    way += Overstretch(way);
    MoveContent(Content()->AnchoredPosition() + way);
    return std::max(std::abs(way.x), std::abs(way.y));
}

void LoopScrollRect::SrollToCell(int index, float speed, bool isUseTime) {
    if (!HasItem(index)) return LogWarning("invalid index {}", index);
    if (speed <= 0) return LogWarning("invalid speed {}", speed);
    StopAllRoutines();
    StartRoutine(ScrollTo(index, speed, isUseTime));
}

Routine LoopScrollRect::ScrollTo(int index, float speed, bool isUseTime) {
    for (bool isThere = false; !isThere;) {
        co_await NextFrame();
        if (IsDragged() || CellCount() == 0) continue;
        const float step = isUseTime ? speed * Clock::DeltaTime() : speed;
        const bool isGuessed = !GetCellPositionForIndex(index);
        const float size = isGuessed ? RowSize() : PlaceOf(*GetCellPositionForIndex(index)).Size();
        const float way = BeginOf(index) - (reverseDirection ? View().end - size : View().begin),
                    wanted = std::min(std::abs(way), step);
        const bool isEndKnown = way > 0 ? !HasItem(ItemTypeEnd()) : itemTypeStart == 0;
        const bool isStopped = ScrollBy(std::copysign(wanted, way)) < wanted - 0.01f;
        isThere = (isEndKnown && isStopped) || (!isGuessed && std::abs(way) <= step);
    }
    StopMovement();
}
