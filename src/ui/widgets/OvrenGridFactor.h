#pragma once
#include <vector>

#include "engine/input/PointerEvent.h"

class ReuseGridLayoutGroup;
namespace engine {
class ScrollView;
}

// Stands on the scroll view of a ReuseGridLayoutGroup and tells it of drags. It also gives the view depth: the other
// strips below it move along with its content, each by its own Factor.
class OvrenGridFactor : public Component, public PointerHandler {
public:
    static constexpr int kFrameOrder = 2;  // after the content

    bool HandlesDrag() const override { return true; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

    void OnStart() override;
    void OnLateFrame() override;

private:
    BOUND(OvrenGridFactor)
    Handle<ScrollView> scroll;
    Handle<ReuseGridLayoutGroup> target_grid;
    std::vector<Handle<ReuseGridLayoutGroup>> li_gridfactor;  // the others
};
