#pragma once

class LoopScrollRect;

// Outlines behind a short list, which show its free places. Each child stands where the list's cell of the same number
// would be. No outline is visible if the list is empty, because a text says so, or if it has more cells than there are
// children, because it can scroll then.
class FreePlaces : public Component {
public:
    void OnLateFrame() override;

private:
    BOUND(FreePlaces)

    Handle<LoopScrollRect> list;
    int shownFor_ = -1;  // number of cells for which the outlines were last updated
};
