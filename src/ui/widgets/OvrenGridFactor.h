#pragma once
#include <vector>

#include "engine/input/PointerEvent.h"

class ReuseGridLayoutGroup;
namespace engine {
class ScrollView;
}

// A strip that moves along with another one. A factor of 0.5 means half the distance.
struct GridFactor {
    Handle<ReuseGridLayoutGroup> gridLayoutGroup;
    float factor = 1;
};

// Belongs on a scroll view, and notifies the ReuseGridLayoutGroup on its content of drags. Also gives the view depth:
// other strips inside the view move along with the content, each by its own Factor.
class OvrenGridFactor : public Component, public PointerHandler {
public:
    static constexpr int kFrameOrder = 2;  // its frame callbacks run after those that move the content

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
    std::vector<GridFactor> li_gridfactor;  // strips that move along with the content
};
