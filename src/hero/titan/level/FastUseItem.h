#pragma once
#include "core/OvrenUpdateManager.h"

// A control that uses one item for a tap, and one after the other while a finger stays on it.
class FastUseItem : public Component, public PointerHandler, public IOvrenUpdate {
public:
    void InitItemData(int id, Delegate<void(int)> trigger);
    int ItemId = 0;

    bool HandlesPress() const override { return true; }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override { Release(); }
    void OnPointerClick(const PointerEvent&) override {
        if (!hasRepeated_) onTrigger(ItemId);  // after repeated use, releasing the finger uses no further item
    }
    void OnDisable() override { Release(); }
    void OnUpdate() override;

private:
    BOUND(FastUseItem)
    void Release();

    int frequency = 2;   // frames from one use to the next
    float delay = 0.5f;  // seconds until the repetition begins
    Delegate<void(int)> onTrigger;
    double startTime = 0;
    bool hasRepeated_ = false;  // whether the last press has used the item repeatedly
};
