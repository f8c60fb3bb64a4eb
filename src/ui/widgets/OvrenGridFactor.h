#pragma once
#include <vector>

#include "engine/input/PointerEvent.h"

class ReuseGridLayoutGroup;
namespace engine {
class ScrollView;
}

// A strip that moves along with another one, and how far: 0.5 is half the way.
struct GridFactor {
    Handle<ReuseGridLayoutGroup> gridLayoutGroup;
    float factor = 1;
};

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
    std::vector<GridFactor> li_gridfactor;  // the others
};
