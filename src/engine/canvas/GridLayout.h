#pragma once
#include "engine/canvas/LayoutGroup.h"

namespace engine {

// Places the children in cells of one size, row by row or column by column.
class GridLayout : public LayoutGroup {
public:
    enum class Constraint { Flexible, Columns, Rows };
    enum class Corner { UpperLeft, UpperRight, LowerLeft, LowerRight };

    Vector2 CellSize() const { return cellSize_; }
    void SetCellSize(Vector2 size);
    Vector2 Spacing() const { return spacing_; }
    void SetSpacing(Vector2 spacing);
    // How many columns or rows the grid has. `Flexible` puts as many cells as fit into a row or, if the children follow
    // one another downwards, into a column. The other values set a fixed number.
    Constraint GetConstraint() const { return constraint_; }
    int ConstraintCount() const { return constraintCount_; }
    void SetConstraint(Constraint constraint, int count = 1);
    // Sets the corner in which the first child stands, and the axis along which the next ones follow.
    void SetOrder(Corner start, Axis direction);

    Vector2 MinSize() override;
    Vector2 PreferredSize() override;
    void PlaceChildren(Axis axis) override;

private:
    BOUND(GridLayout)
    struct Cells {
        int columns, rows;
    };
    Cells CellsFor(int children) const;
    Vector2 SizeOf(Cells cells) const;  // returns the size of a grid with these columns and rows, including the padding
    int FittingCells(Axis axis) const;

    Vector2 cellSize_{100}, spacing_{0};
    Constraint constraint_ = Constraint::Flexible;
    int constraintCount_ = 1;
    Corner startCorner_ = Corner::UpperLeft;
    Axis direction_ = Axis::Horizontal;
    bool isLastLineCentred_ = false;  // if the last row (or column) isn't full, centres its cells
};

}  // namespace engine
