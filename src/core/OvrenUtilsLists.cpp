/*
 * Fills lists with reusable cells and fits grids to their content. Both AddItems methods hide the
 * cells that aren't needed, get or create the others through CellAt, fill and show them, and
 * rebuild the parent's layout last. The map of cells belongs to the caller and has to be passed
 * again each time, since it is what lets cells be reused. The grid methods derive height, width or
 * the number of columns from cell size, spacing and padding.
 */
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/GridLayout.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"

namespace {

// Returns the cell with the number `key`. If `cells` has none, creates it from the template `name`.
BaseItemData& CellAt(OvrenUtils::Cells& cells, int key, const Handle<SceneObject>& parent, std::string_view name,
                     OvrenUtils::NewCells place) {
    // Adds an empty entry if the key is new. If the template can't be loaded, that entry stays
    // empty, so the next call tries again and HideOthers has to skip it.
    Handle<BaseItemData>& cell = cells[key];
    if (!cell) {
        const auto prefab = AssetManager::Instance()->LoadPrefab(name);
        if (!prefab) throw std::invalid_argument(fmt::format("there is no cell {}", name));
        const auto object = prefab->Instantiate(parent);
        // Each new cell goes before the earlier ones, so cells 0, 1 and 2 created in one pass
        // stand as 2, 1, 0.
        if (place == OvrenUtils::NewCells::First) object->SetFirstSibling();
        cell = object->GetComponent<BaseItemData>();
    }
    return *cell;
}

template <class IsShown>
void HideOthers(const OvrenUtils::Cells& cells, const IsShown& isShown) {
    for (const auto& [key, cell] : cells)
        if (cell && !isShown(key)) cell->Owner().SetActive(false);
}

}  // namespace

void OvrenUtils::AddItems(const Values& items, const Handle<SceneObject>& parent, Cells& cells,
                          std::string_view cellName, NewCells place) {
    const int count = static_cast<int>(items.size());
    // Keys are positions here: with five cells and three items, cells 3 and 4 are hidden and kept
    // for a longer list.
    HideOthers(cells, [&](int index) { return index < count; });
    for (int index = 0; index < count; ++index) {
        BaseItemData& cell = CellAt(cells, index, parent, cellName, place);
        cell.SetItem(index, items[index]);
        cell.Owner().SetActive(true);
    }
    Layout::Rebuild(*parent);
}

void OvrenUtils::AddItems(int key, const Value& item, const Handle<SceneObject>& parent, Cells& cells,
                          std::string_view cellName, const Delegate<void(Handle<BaseItemData>)>& action) {
    HideOthers(cells, [&](int other) { return other == key; });
    BaseItemData& cell = CellAt(cells, key, parent, cellName, NewCells::Last);
    // Set before SetItem so that the handler is in place when the cell gets its data. An empty
    // action keeps the cell's earlier handler.
    if (action) cell.handlerItemData = action;
    cell.SetItem(key, item);
    cell.Owner().SetActive(true);
    Layout::Rebuild(*parent);
}

float OvrenUtils::GetGridHeight(const GridLayout& grid, int count) {
    const int columns = std::max(grid.ConstraintCount(), 1);
    // Rounds up: 7 cells in 3 columns need 3 rows.
    const int rows = (count + columns - 1) / columns;
    const Padding padding = grid.GetPadding();
    const float rowHeight = grid.CellSize().y + grid.Spacing().y;
    return static_cast<float>(rows) * rowHeight + padding.top + padding.bottom;
}

void OvrenUtils::SetLayoutGroupValue(GridLayout& grid, int count) {
    grid.Owner().Rect()->SetHeight(GetGridHeight(grid, count));
}

void OvrenUtils::SetLayoutGroupValue(GridLayout& grid, UIRect& rect) {
    const auto columns = static_cast<float>(grid.ConstraintCount());
    const Padding padding = grid.GetPadding();
    // There is one gap fewer than columns: three cells of 100 with a spacing of 10 take 320, plus
    // padding.
    rect.SetWidth(columns * (grid.CellSize().x + grid.Spacing().x) - grid.Spacing().x + padding.left + padding.right);
}

// Calculates the columns from the width that `beside` leaves free. Takes one less if they would be wider than the grid
// itself.
int OvrenUtils::AutoFixContent(GridLayout& grid, int totalCount, const UIRect& beside) {
    if (grid.GetConstraint() == GridLayout::Constraint::Flexible)
        OvrenDebug::LogWarning("[LoopScrollRect] Flexible not supported yet");
    const float whole = UIManager::GetCanvas()->Owner().Rect()->Width();
    const float margins = grid.GetPadding().left + grid.GetPadding().right;
    const float free = whole - beside.SizeDelta().x - beside.OffsetMin().x - margins;
    if (free + margins <= 0) OvrenDebug::LogWarning("The Size Of content'parent can be Not zero");
    // The grid can count for no more than the canvas width, even if its own rectangle is wider.
    const float own = std::min(grid.Owner().Rect()->Width(), whole) - margins;
    // The minimum of 1 prevents a division by zero for cells without a size.
    const float cell = std::max(grid.CellSize().x + grid.Spacing().x, 1.0f);

    int columns = static_cast<int>(std::floor(free / cell));
    // The last column needs no spacing after it. With 430 free and 110 per column, 3 columns take
    // 320; if the grid offers just 300, 2 remain.
    if (cell * static_cast<float>(columns) - grid.Spacing().x > own) --columns;
    // Too little free width can give zero or a negative number of columns.
    columns = std::max(columns, 1);
    grid.SetConstraint(GridLayout::Constraint::Columns, columns);
    // Items that fit into a single row start at the left; more rows are centred.
    grid.SetAlignment(columns < totalCount ? Alignment::UpperCenter : Alignment::UpperLeft);
    return columns;
}
