#pragma once
#include "engine/controls/Dropdown.h"

namespace engine {
class GridLayout;
}

// A drop-down whose list is a grid, and just high enough for its options.
class AppendDropDown : public Dropdown {
public:
    static void SetLayoutGroupValue(UIRect& rect, const GridLayout& grid, int count);

protected:
    Handle<SceneObject> CreateList(Handle<SceneObject> listTemplate) override;
    Handle<DropdownItem> AddItem(const Option& option, bool isChosen, Handle<DropdownItem> itemTemplate,
                                 std::vector<Handle<DropdownItem>>& items) override;

private:
    BOUND(AppendDropDown)
};
