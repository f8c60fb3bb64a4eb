/*
 * Divides the children into lines of equal cells, reports the size that this takes, and puts each
 * child into its cell. CellsFor makes the division for both measuring and placing, but a flexible
 * grid replaces the number of columns when it is measured. Placing takes two passes: the first
 * sets only widths, and the second sets both places and sizes.
 */
#include "engine/canvas/GridLayout.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(GridLayout, cellSize_, spacing_, constraint_, constraintCount_, startCorner_, direction_, isLastLineCentred_)

void GridLayout::SetCellSize(Vector2 size) {
    cellSize_ = size;
    Changed();
}

void GridLayout::SetSpacing(Vector2 spacing) {
    spacing_ = spacing;
    Changed();
}

void GridLayout::SetConstraint(Constraint constraint, int count) {
    constraint_ = constraint;
    constraintCount_ = std::max(count, 1);
    Changed();
}

void GridLayout::SetOrder(Corner start, Axis direction) {
    startCorner_ = start;
    direction_ = direction;
    Changed();
}

// A line of n cells has n - 1 gaps, so one spacing is added to the room: with cells of 100 and a
// spacing of 10, a width of 320 without padding holds 330 / 110 = 3 cells.
int GridLayout::FittingCells(Axis axis) const {
    const int i = IndexOf(axis);
    const float step = cellSize_[i] + spacing_[i];
    // A step of zero can't be divided by, and a negative one would give a meaningless count.
    if (step <= 0) return 1;
    // The small addition makes up for rounding: a rectangle that was fitted to its cells must not lose one.
    const float cells = (GetRect().Size()[i] - PaddingSize()[i] + spacing_[i] + 0.01f) / step;
    // Limits the number before the cast, because a float too large for an int has no defined
    // result.
    return static_cast<int>(std::clamp(cells, 1.0f, 1e6f));
}

GridLayout::Cells GridLayout::CellsFor(int children) const {
    // Rounds up, so 7 children at 3 per line take 3 lines. Without children there is still one
    // line.
    const auto lines = [&](int perLine) { return std::max((children + perLine - 1) / perLine, 1); };
    const int count = std::max(constraintCount_, 1);
    if (constraint_ == Constraint::Columns) return {count, lines(count)};
    if (constraint_ == Constraint::Rows) return {lines(count), count};
    if (direction_ == Axis::Horizontal) {
        const int columns = FittingCells(Axis::Horizontal);
        return {columns, lines(columns)};
    }
    const int rows = FittingCells(Axis::Vertical);
    return {lines(rows), rows};
}

Vector2 GridLayout::SizeOf(Cells cells) const {
    const Vector2 count(cells.columns, cells.rows);
    return PaddingSize() + count * cellSize_ + (count - Vector2(1)) * spacing_;
}

Vector2 GridLayout::MinSize() {
    Cells cells = CellsFor(CountChildren());
    // One column is the narrowest grid, while the rows still come from the rectangle's current
    // size.
    if (constraint_ == Constraint::Flexible) cells.columns = 1;
    return SizeOf(cells);
}

Vector2 GridLayout::PreferredSize() {
    const int children = CountChildren();
    Cells cells = CellsFor(children);
    // Asks for a roughly square grid: 10 children give 4 columns.
    if (constraint_ == Constraint::Flexible)
        cells.columns = std::max(static_cast<int>(std::ceil(std::sqrt(static_cast<float>(children)))), 1);
    return SizeOf(cells);
}

void GridLayout::PlaceChildren(Axis axis) {
    // In the pass for widths, the cells can't be placed yet, because their places also depend on the grid's height.
    if (axis == Axis::Horizontal) {
        ForEachChild([&](UIRect& child) { child.SetWidth(cellSize_.x); });
        return;
    }
    const int count = CountChildren();
    const Cells cells = CellsFor(count);
    const bool isByRow = direction_ == Axis::Horizontal;
    const int perLine = isByRow ? cells.columns : cells.rows;
    // With fewer children than fit into a line, only the used cells count, so that StartFor aligns
    // the cells that are really filled.
    const int longest = std::clamp(count, 1, perLine), lines = std::max((count + perLine - 1) / perLine, 1);
    const Cells used = isByRow ? Cells{longest, lines} : Cells{lines, longest};
    const Vector2 room = SizeOf(used) - PaddingSize();
    const Vector2 start(StartFor(Axis::Horizontal, room.x), StartFor(Axis::Vertical, room.y));
    const bool fromRight = startCorner_ == Corner::UpperRight || startCorner_ == Corner::LowerRight;
    const bool fromBelow = startCorner_ == Corner::LowerLeft || startCorner_ == Corner::LowerRight;
    int i = 0;
    ForEachChild([&](UIRect& child) {
        // With 7 children at 3 per line, the last line lacks 2 cells, and centring moves its child
        // by 1 cell.
        const int line = i / perLine, missing = longest - std::min(longest, count - line * perLine);
        const float inLine =
            static_cast<float>(i % perLine) + (isLastLineCentred_ ? 0.5f : 0) * static_cast<float>(missing);
        float column = isByRow ? inLine : static_cast<float>(line), row = isByRow ? static_cast<float>(line) : inLine;
        // Mirrors the finished position, so a centred last line stays centred.
        if (fromRight) column = static_cast<float>(used.columns - 1) - column;
        if (fromBelow) row = static_cast<float>(used.rows - 1) - row;
        const Vector2 place = start + Vector2(column, row) * (cellSize_ + spacing_);
        child.PlaceAtEdge(Axis::Horizontal, place.x, cellSize_.x);
        child.PlaceAtEdge(Axis::Vertical, place.y, cellSize_.y);
        ++i;
    });
}

}  // namespace engine
