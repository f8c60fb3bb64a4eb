#pragma once

class ReuseGridLayoutGroup;
namespace engine {
class ScrollView;
}

// A strip that moves when another strip is scrolled. `factor` is its distance as a share of the other strip's.
struct GridFactor {
    Handle<ReuseGridLayoutGroup> gridLayoutGroup;
    float factor = 1;
};

// Gives a scroll view depth: strips inside it move along with its content, each by its own `factor`. Also tells the
// ReuseGridLayoutGroup on the content about drags. Belongs on the scroll view.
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
