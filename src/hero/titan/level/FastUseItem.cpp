#include "hero/titan/level/FastUseItem.h"

#include "core/OvrenUpdateManager.h"

BIND(FastUseItem, frequency, delay)

void FastUseItem::InitItemData(int id, Delegate<void(int)> trigger) {
    ItemId = id;
    onTrigger = std::move(trigger);
}

void FastUseItem::OnPointerDown(const PointerEvent&) {
    startTime = Clock::RealTime() + delay;
    hasRepeated_ = false;
    OvrenUpdateManager::Instance()->AddListener(this);
}

void FastUseItem::OnUpdate() {
    if (Clock::RealTime() <= startTime || Clock::FrameCount() % std::max(frequency, 1) != 0) return;
    hasRepeated_ = true;
    onTrigger(ItemId);
}

void FastUseItem::Release() {
    if (const auto& frames = OvrenUpdateManager::Instance()) frames->RemoveListener(this);
}
