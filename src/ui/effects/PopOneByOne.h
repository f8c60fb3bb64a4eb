#pragma once
#include "core/AudioManager.h"
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"

// Lets the cells of a great moment pop up one after the other, the first after `wait` seconds.
inline void PopOneByOne(const OvrenUtils::Cells& cells, float wait) {
    constexpr float kPops = 0.35f, kNext = 0.18f;  // seconds: the time for each cell; the time from one to the next
    for (const auto& [index, cell] : cells) {
        cell->Owner().SetLocalScale(Vector3(0));
        Tweener::Scale(&cell->Owner(), 1, kPops).SetDelay(wait).SetEase(Ease::OutBack).SetRealTime().OnStart([] {
            AudioManager::PlaySfx("reward_pops");
        });
        wait += kNext;
    }
}
