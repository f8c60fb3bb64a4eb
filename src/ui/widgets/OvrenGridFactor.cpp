#include "ui/widgets/OvrenGridFactor.h"

#include "engine/canvas/UIRect.h"
#include "engine/controls/ScrollView.h"
#include "ui/widgets/ReuseGridLayoutGroup.h"

BIND(OvrenGridFactor)

void OvrenGridFactor::OnStart() {
    const SceneObject& content = GetComponent<ScrollView>()->Content()->Owner();
    li_gridfactor = Owner().GetComponentsInChildren<ReuseGridLayoutGroup>(true);
    std::erase_if(li_gridfactor, [&](const auto& row) { return &row->Owner() == &content; });
}

void OvrenGridFactor::OnLateFrame() {
    const float x = GetComponent<ScrollView>()->Content()->AnchoredPosition().x;
    for (const auto& row : li_gridfactor) {
        UIRect& rect = *row->Owner().Rect();
        rect.SetAnchoredPosition({x * row->Factor, rect.AnchoredPosition().y});
        row->UpdateChildren();
    }
}
