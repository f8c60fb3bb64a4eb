#include "ui/widgets/LoopScrollRect.h"

#include "engine/canvas/GridLayout.h"
#include "ui/effects/OUIAnimation.h"

BIND(LoopScrollRect, cell, poolSize, ParentRoot, UiCanvas, totalCount, reverseDirection, rubberScale, IsPlayAnimation,
     IsAutoFixedColumnCount, AutoChildAlignmentEnough, AutoChildAlignmentNotEnough)
BIND(LoopVerticalScrollRect)
BIND(LoopHorizontalScrollRect)

namespace {

constexpr float kBand = 1.5f;  // distance outside the view at which a row is removed, in rows
constexpr int kMaxRounds = 8;  // rounds of adding and removing rows per frame; missing rows follow in the next frame
// Assumed length of an endless list before and behind the view, in canvas units.
constexpr float kEndless = 1e6f;
constexpr float kEnterStep = 0.02f;  // seconds from the appearance of one cell to the next

int RowOf(int index, int cellsInRow) { return static_cast<int>(std::floor(static_cast<double>(index) / cellsInRow)); }

}  // namespace

LoopScrollRect::LoopScrollRect(Axis direction) : direction_(direction) {
    (direction == Axis::Vertical ? horizontal : vertical) = false;
}

void LoopScrollRect::OnCreate() {
    onChange.Add(this, &LoopScrollRect::TellPosition);
    const auto grid = Content() ? Content()->GetComponent<GridLayout>() : nullptr;
    if (direction_ == Axis::Horizontal && grid && grid->GetConstraint() != GridLayout::Constraint::Rows)
        LogError("{}: the grid of a horizontal list needs a fixed number of rows", Owner().Path());
}

// ---- Positions ----

LoopScrollRect::Span LoopScrollRect::Along(const Rect& area) const {
    return direction_ == Axis::Vertical ? Span{-area.Top(), -area.y} : Span{area.x, area.Right()};
}

Vector2 LoopScrollRect::GetVector(float distance) const {
    return direction_ == Axis::Vertical ? Vector2(0, distance) : Vector2(-distance, 0);
}

LoopScrollRect::Span LoopScrollRect::View() const {
    const Rect view = ViewArea();
    const Vector3 content = CellRoot().LocalPosition();
    return Along({view.x - content.x, view.y - content.y, view.width, view.height});
}

// Returns the cell's place in the content. Ignores its scale, because cells grow and shrink while they appear and
// disappear.
LoopScrollRect::Span LoopScrollRect::PlaceOf(const SceneObject& cell) const {
    const Rect own = cell.Rect()->LocalRect();
    const Vector3 place = cell.LocalPosition();
    return Along({own.x + place.x, own.y + place.y, own.width, own.height});
}

LoopScrollRect::Span LoopScrollRect::Cells() const {
    const auto cells = CellRoot().Children();
    return {PlaceOf(*cells.front()).begin, PlaceOf(*cells.back()).end};
}

float LoopScrollRect::RowSize() const {
    const int rows = (CellCount() + cellsInRow_ - 1) / cellsInRow_;
    return Cells().Size() / static_cast<float>(rows);
}

// Returns where the item begins. If it has no cell, the position is estimated.
float LoopScrollRect::BeginOf(int index) const {
    if (const auto cell = GetCellPositionForIndex(index)) return PlaceOf(*cell).begin;
    return Cells().begin + RowSize() * static_cast<float>(RowOf(index - itemTypeStart, cellsInRow_));
}

// Returns the area of all items. Items without a cell are assumed to be as large as the others.
Rect LoopScrollRect::ContentPlace() const {
    const Rect own = Content()->LocalRect();
    const Vector3 place = CellRoot().LocalPosition();
    Rect all{own.x + place.x, own.y + place.y, own.width, own.height};
    if (CellCount() == 0) return all;
    const float itemSize = Along(own).Size() / static_cast<float>(CellCount());
    const float before = totalCount < 0 ? kEndless : itemSize * static_cast<float>(itemTypeStart);
    const float after =
        totalCount < 0 ? kEndless : itemSize * static_cast<float>(std::max(totalCount - ItemTypeEnd(), 0));
    if (direction_ == Axis::Vertical) return {all.x, all.y - after, all.width, all.height + before + after};
    return {all.x - before, all.y, all.width + before + after, all.height};
}

float LoopScrollRect::Yield(float overstretch, float viewSize) const {
    return ScrollView::Yield(overstretch, viewSize) * rubberScale;
}

// ---- Creating and removing cells ----

void LoopScrollRect::MoveContent(Vector2 anchoredPosition) {
    if (isClosingGap_) return;
    ScrollView::MoveContent(anchoredPosition);
    UpdateItems();
}

void LoopScrollRect::SetContentAnchoredPosition(Vector2 position) {
    const Vector2 now = Content()->AnchoredPosition();
    MoveContent({horizontal ? position.x : now.x, vertical ? position.y : now.y});
}

void LoopScrollRect::OnLateFrame() {
    UpdateItems();  // adds missing rows, because the size of the view or of a cell may have changed
    ScrollView::OnLateFrame();
}

// Fills the view again, with the item's row at this edge of the view.
void LoopScrollRect::Show(int item, Edge edge) {
    wasFilled_ = true;
    StopMovement();
    AutoFixContent();
    if (!StartWith(item)) return;
    const Span content = Along(Content()->LocalRect()), view = View();
    ShiftContent(GetVector(edge == Edge::First ? content.begin - view.begin : content.end - view.end));
    UpdateItems();
    // If the items from `item` on don't fill the view, moves the content back until the view ends with the last item.
    if (const Vector2 missing = Overstretch(); missing != Vector2(0))
        MoveContent(Content()->AnchoredPosition() + missing);
}

// Removes all cells and creates only the row with this item. Returns false if no cell can be created.
bool LoopScrollRect::StartWith(int item) {
    ReturnCells();
    if (totalCount >= 0) item = std::clamp(item, 0, std::max(totalCount - 1, 0));
    itemTypeStart = RowOf(item, cellsInRow_) * cellsInRow_;
    if (!NewItemAtEnd()) return false;
    Layout::Rebuild(*Content());
    return true;
}

// Adds the rows that the view needs, and removes those that are far outside. The other rows keep their position on the
// screen.
void LoopScrollRect::UpdateItems() {
    for (int round = 0; round < kMaxRounds && CellCount() > 0 && !isClosingGap_; ++round) {
        const Span view = View(), cells = Cells();
        if (view.Size() <= 0) return;  // the window is about to grow
        if (std::max(view.begin - cells.end, cells.begin - view.end) > view.Size() + threshold) return JumpTo(view);
        const bool hasDeleted = DeleteRows(view);
        const Handle<SceneObject> kept = CellRoot().Child(0);
        const float place = PlaceOf(*kept).begin;
        if (!AddRows(view) && !hasDeleted) return;
        Layout::Rebuild(*Content());
        if (kept->Parent() == &CellRoot()) ShiftContent(GetVector(PlaceOf(*kept).begin - place));
        for (const SceneObject* cell : CellRoot().Children())
            threshold = std::max(threshold, kBand * PlaceOf(*cell).Size());
    }
}

// Fills a view that is far from all cells, as after a pull at the scroll bar. The rows between are not created.
void LoopScrollRect::JumpTo(const Span& view) {
    const float size = RowSize();
    if (size <= 0) return;
    const float rows = (view.begin - Cells().begin) / size, whole = std::floor(rows);
    if (!StartWith(itemTypeStart + static_cast<int>(whole) * cellsInRow_)) return;
    ShiftContent(GetVector(Cells().begin + (rows - whole) * size - View().begin));
    UpdateItems();
}

// Removes rows far outside the view, and returns whether there were any. While the list moves at one of its ends, the
// rows on the other side are kept, because it is about to spring back.
bool LoopScrollRect::DeleteRows(const Span& view) {
    const int before = CellCount();
    const auto cells = [this] { return CellRoot().Children(); };
    const auto deleteFirst = [&] {
        for (int i = 0; i < cellsInRow_; ++i, ++itemTypeStart) source_.Return(cells().front());
    };
    const auto deleteLast = [&] {
        for (bool isWhole = false; !isWhole; isWhole = CellCount() % cellsInRow_ == 0) source_.Return(cells().back());
    };
    const bool isMoving = totalCount >= 0 && (IsDragged() || Velocity() != Vector2(0));
    const bool isAtEnd = isMoving && ItemTypeEnd() >= totalCount - 1,
               isAtStart = isMoving && itemTypeStart < cellsInRow_;
    while (!isAtEnd && CellCount() > cellsInRow_ && view.begin - PlaceOf(*cells().front()).begin > threshold)
        deleteFirst();
    while (!isAtStart && CellCount() > cellsInRow_ && PlaceOf(*cells().back()).end - view.end > threshold) deleteLast();
    return CellCount() != before;
}

bool LoopScrollRect::AddRows(const Span& view) {
    const int before = CellCount();
    const Span cells = Cells();
    const float size = RowSize();
    if (size <= 0) return false;
    for (float missing = cells.begin - view.begin; missing > 0 && NewItemAtStart();) missing -= size;
    for (float missing = view.end - cells.end; missing > 0 || CellCount() % cellsInRow_ != 0; missing -= size)
        if (!NewItemAtEnd()) break;
    return CellCount() != before;
}

bool LoopScrollRect::NewItemAtStart() {
    if (totalCount >= 0 && itemTypeStart < cellsInRow_) return false;
    for (int i = 0; i < cellsInRow_; ++i)
        if (!InstantiateNextItem(Edge::First)) return false;
    return true;
}

bool LoopScrollRect::NewItemAtEnd() {
    if (!HasItem(ItemTypeEnd())) return false;
    do
        if (!InstantiateNextItem(Edge::Last)) return false;
    while (CellCount() % cellsInRow_ != 0 && HasItem(ItemTypeEnd()));
    return true;
}

// Adds a cell before the first or after the last existing cell. Returns false if there is no template for it.
bool LoopScrollRect::InstantiateNextItem(Edge edge) {
    const int index = edge == Edge::First ? itemTypeStart - 1 : ItemTypeEnd();
    if (source_.TemplateName().empty()) source_ = CellSource(cell, poolSize);
    const auto object = source_.Get(&CellRoot());
    if (!object) return false;
    if (edge == Edge::First) {
        object->SetFirstSibling();
        --itemTypeStart;
    }
    const auto data = object->GetComponent<BaseItemData>();
    if (!data) return true;
    data->handlerItemData = handlerAction;
    data->handlerClick = {this, &LoopScrollRect::CurrentSelectIndex};
    if (IsPlayAnimation && !data->canvasGroup) data->canvasGroup = data->GetComponentInChildren<CanvasGroup>(true);
    if (IsPlayAnimation && !data->animation) data->animation = data->GetComponentInChildren<OUIAnimation>(true);
    if (data->canvasGroup) data->canvasGroup->SetAlpha(1);
    NotifyItemData(*data, index);
    if (isEntering_) EnterLater(*data, kEnterStep * static_cast<float>(CellCount()));
    return true;
}

void LoopScrollRect::ReturnCells() {
    while (CellCount() > 0) source_.Return(CellRoot().Children().back());
}

// ---- Animations ----

// Lets the cell appear after this many seconds. Until then it is invisible.
void LoopScrollRect::EnterLater(BaseItemData& cell, float seconds) {
    if (!cell.animation) return;
    if (cell.canvasGroup) cell.canvasGroup->SetAlpha(0);
    cell.CallAfter(seconds, [&cell, item = cell.GetMyIndex()] {
        if (cell.GetMyIndex() != item) return;  // meanwhile the list has used the cell again for another item
        if (cell.canvasGroup) cell.canvasGroup->SetAlpha(1);
        cell.animation->OnPlayEnter();
    });
}

void LoopScrollRect::PlayCellExitAnimation(int index, Delegate<void()> finishCallback) {
    const auto cell = CellRoot().Child(index);
    if (!cell) return;
    Tweener::Scale(cell, 0, 0.2f).OnComplete(this, [this, index, finishCallback] {
        PlayCellUpAnimation(index, finishCallback);
    });
}

void LoopScrollRect::PlayCellUpAnimation(int index, Delegate<void()> finishCallBack) {
    constexpr float kSeconds = 0.5f;
    const auto cells = CellRoot().Children();
    SetLayoutOn(false);
    for (size_t i = index + 1; i < cells.size(); ++i) {
        const float gap = PlaceOf(*cells[index + 1]).begin - PlaceOf(*cells[index]).begin;
        Tweener::MoveLocal(cells[i], cells[i]->LocalPosition() + Vector3(GetVector(gap), 0), kSeconds);
    }
    CallAfter(kSeconds, [this, finishCallBack] {
        SetLayoutOn(true);
        finishCallBack();
    });
}

void LoopScrollRect::SetLayoutOn(bool isOn) {
    isClosingGap_ = !isOn;
    for (const auto& component : CellRoot().GetComponents<Component>())
        if (Cast<LayoutController>(component)) component->SetEnabled(isOn);
}
