#pragma once
#include "engine/canvas/LayoutGroup.h"

namespace engine {
class ScrollView;
}

// A strip of a few slots that shows any number of items, such as the chapters of the campaign. A line of slots that
// leaves on one side is used again on the other side with the next items. It belongs on the content of a scroll view.
// The grid there defines the size of the slots and their number per line. With a fixed number of columns the strip runs
// downwards. An OvrenGridFactor on the scroll view notifies it of drags.
class ReuseGridLayoutGroup : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;
    // Its frame callbacks run after those of the scroll view, which moves the content.
    static constexpr int kFrameOrder = 1;

    using UpdateChildrenCallbackDelegate = Delegate<void(int index, Handle<SceneObject> slot)>;
    UpdateChildrenCallbackDelegate updateChildrenCallback;  // fills a slot with an item

    float Factor = 1;   // if another strip is scrolled, this one moves by this part of the distance
    bool loop = false;  // whether the first item follows the last one again

    void Init(int count, float ratio = 1);  // shows `count` items; the slots are filled before the next frame is drawn
    void SetAdaptation(float ratio);        // makes the slots `ratio` times as large as in the template
    // With `anim`, glides on by `index` lines, and calls back with the first slot there. Otherwise the strip doesn't
    // move, and its first slot shows the item `index`. Only the lines between the two limits can be reached.
    void SetStartIndex(int index, float factor, bool anim, Delegate<void(Handle<SceneObject>)> cb, int minIndex,
                       int maxIndex);
    Handle<SceneObject> GetCenterObject() const;  // returns the first slot of the line to which the strip is scrolled
    void OnLeft() { Step(-1); }
    void OnRight() { Step(1); }
    void GlideToLine(int line);  // a line that is far away is reached in the same time as the next one

    void OnDragBegin();
    // Calls `cb` with false if the strip was dragged too far: beyond its last line if `left` is true, otherwise beyond
    // its first line.
    void OnDrg(bool left, const Delegate<void(bool)>& cb) const;
    void OnDragEnd(float scroll_x);
    // Returns the position nearest to `currentPos` at which the content has a whole line at the edge of the view.
    float FindClosestChildPos(float currentPos) const;

    // Fills the slots that have come into view; call it after something else has moved the strip.
    void UpdateChildren();
    void ChangeLoopRect();

    void OnCreate() override { ChangeLoopRect(); }
    void OnLateFrame() override;

private:
    BOUND(ReuseGridLayoutGroup)
    struct Slot {
        Handle<UIRect> rect;
        // Place on the strip whose item the slot shows. Nothing: the slot must be filled again.
        std::optional<int> place;
    };
    struct Glide {
        float goal, speed;
        enum Kind { Start, Button, Snap } kind;
    };

    void FindSlots();
    float LineSize() const;
    int LineCount() const { return (amount + slotsInLine_ - 1) / slotsInLine_; }
    float Place() const;  // returns by how many lines the strip is scrolled, with fractions
    void SetPlace(float place);
    float Reachable(float place) const;
    void GlideTo(Glide glide);
    void GlideOn();
    void Step(int lines);
    void Show(Slot& slot, int place);

    // A strip with fewer slots than this always shows its first items, and never uses the slots again for others.
    int minAmount = 0;
    bool UseCenterOnChild = false;  // whether the strip stops with a whole line in view
    float springback_factor = 5;

    Handle<ScrollView> scrollRect;
    bool ChangeLoop = false;  // value of `loop` for which ChangeLoopRect() has set up the scroll view
    std::vector<Slot> slots_;
    Axis direction_ = Axis::Horizontal;
    int slotsInLine_ = 1, amount = 0, start_index = 0;
    Vector2 templateSize_{0}, cellSize_{0}, spacing_{0};
    Padding templatePadding_;
    Vector2 corner_{0};  // distance of the first slot from the left and the top

    float limitMin = std::numeric_limits<float>::lowest(), limitMax = std::numeric_limits<float>::max();
    bool isDrag = false;
    float dragBegin_ = 0;
    std::optional<Glide> glide_;
    Delegate<void(Handle<SceneObject>)> start_cb;
};
