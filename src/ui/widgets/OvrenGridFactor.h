#pragma once
#include <vector>

class ReuseGridLayoutGroup;

// Gives a scroll view depth: the rows below it move along with its content, each by its own Factor.
class OvrenGridFactor : public Component {
public:
    static constexpr int kFrameOrder = 2;  // after the content

    void OnStart() override;
    void OnLateFrame() override;

private:
    BOUND(OvrenGridFactor)
    std::vector<Handle<ReuseGridLayoutGroup>> li_gridfactor;
};
