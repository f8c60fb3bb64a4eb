#include "ui/widgets/AppendDropDown.h"

#include "core/OvrenUtils.h"
#include "engine/canvas/GridLayout.h"

BIND(AppendDropDown)

void AppendDropDown::SetLayoutGroupValue(UIRect& rect, const GridLayout& grid, int count) {
    rect.SetHeight(OvrenUtils::GetGridHeight(grid, count));
}

Handle<SceneObject> AppendDropDown::CreateList(Handle<SceneObject> listTemplate) {
    const auto list = Dropdown::CreateList(std::move(listTemplate));
    if (const auto grid = list->GetComponentInChildren<GridLayout>())
        SetLayoutGroupValue(*list->Rect(), *grid, static_cast<int>(Options().size()));
    return list;
}

// Adds an option without marking it as the chosen one, so that the player can choose it again.
Handle<DropdownItem> AppendDropDown::AddItem(const Option& option, bool, Handle<DropdownItem> itemTemplate,
                                             std::vector<Handle<DropdownItem>>& items) {
    return Dropdown::AddItem(option, false, std::move(itemTemplate), items);
}
