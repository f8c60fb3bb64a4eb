/*
 * Lays out a tree's cells on a grid inside a scrolling area and joins them with lines. Show keeps
 * a copy of the nodes, sizes the content, places the cells and then draws the lines. Cells and
 * nodes share their index, which FindCell relies on, and PlaceOf supplies the positions for cells,
 * lines and scrolling alike.
 */
#include "city/tech/TreeView.h"

#include <glm/common.hpp>

#include "city/tech/TreeLines.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/ScrollView.h"
#include "ui/widgets/BaseItemData.h"

BIND(TreeView, cell, cellSize, distance, scroll, content, lines)

static constexpr Vector2 kUpperLeft{0, 1};

void TreeView::Show(const std::vector<TreeNode>& nodes) {
    nodes_ = nodes;
    Values items;
    Vector2 size = cellSize;
    for (const TreeNode& node : nodes_) {
        items.push_back(node.item);
        // With cells of 200 and a distance of 300, column 2 and row 1 need 800 by 500.
        size = glm::max(size, cellSize + distance * Vector2(node.column, node.row));
    }
    const Vector2 view = scroll->Owner().Rect()->Size();
    // In a view of 1000 by 700, that tree gets a margin of 100 on each side; a larger tree gets
    // none.
    margin_ = glm::max(Vector2(0), (view - size) / 2.0f);
    content->Rect()->SetSize(glm::max(size, view));

    OvrenUtils::AddItems(items, content, cells_, cell);
    for (size_t i = 0; i < nodes_.size(); ++i) {
        UIRect& rect = *cells_[static_cast<int>(i)]->Owner().Rect();
        rect.SetAnchors(kUpperLeft, kUpperLeft);
        rect.SetPivot(Vector2(0.5f));
        rect.SetAnchoredPosition(PlaceOf(nodes_[i]));
    }
    ShowLines();
}

// From the upper left corner to its middle.
Vector2 TreeView::PlaceOf(const TreeNode& node) const {
    const Vector2 way = margin_ + cellSize / 2.0f + distance * Vector2(node.column, node.row);
    // Rows count downwards but y grows upwards, hence the sign.
    return {way.x, -way.y};
}

const TreeNode* TreeView::Find(int id) const {
    const auto found = std::ranges::find(nodes_, id, &TreeNode::id);
    // The pointer leads into `nodes_`, so it holds only until the next Show.
    return found == nodes_.end() ? nullptr : &*found;
}

void TreeView::ShowLines() {
    std::vector<TreeLines::Line> shown;
    // Lines run from the right edge of the needed cell to the left edge of the other. Needs that
    // aren't in this tree get no line.
    const Vector2 half(cellSize.x / 2, 0);
    for (const TreeNode& node : nodes_)
        for (const int id : node.needs)
            if (const TreeNode* needed = Find(id))
                shown.push_back({.from = PlaceOf(*needed) + half,
                                 .to = PlaceOf(node) - half,
                                 .isLit = std::ranges::find(node.met, id) != node.met.end()});
    lines->SetLines(std::move(shown));
}

Handle<BaseItemData> TreeView::FindCell(int id) const {
    const TreeNode* node = Find(id);
    return node ? cells_.at(static_cast<int>(node - nodes_.data())) : nullptr;
}

void TreeView::ScrollTo(int id) {
    const TreeNode* node = Find(id);
    const float hidden = content->Rect()->Width() - scroll->Owner().Rect()->Width();
    // Content no wider than the view can't scroll, and would make the division below fail.
    if (!node || hidden <= 0) return;
    const float wanted = PlaceOf(*node).x - scroll->Owner().Rect()->Width() / 2;
    // With content 2000 and a view 1000 wide, a node at 1200 wants 700 of the hidden 1000, so 0.7.
    scroll->SetPositionAlong(Axis::Horizontal, std::clamp(wanted / hidden, 0.0f, 1.0f));
}
