/*
 * Moves the capsule of the timed gifts according to the state it is sent, and hides it while the
 * plain is still small.
 */
#include "city/screen/OnlineRewardPlain.h"

#include "city/scene/plain/PlainStage.h"
#include "core/OvrenEventManager.h"
#include "engine/motion/Animator.h"

BIND(OnlineRewardPlain, anim, RootObject)

namespace {

// OnlineRewardUI sends the 2 as a plain number, so these values must stay.
enum Reward { kComesLater = 0, kCanBeTaken = 1, kTaken = 2, kAllTaken = 3 };

bool IsPlainLarge() { return PlainStage::Reached() > 0; }

}  // namespace

void OnlineRewardPlain::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::ChangeOnlinePlain, this, &OnlineRewardPlain::RefreshState);
    OvrenEventManager::RegisterMessage(EventName::MainPlainExpandFinish, this, &OnlineRewardPlain::CheckEntityActive);
    CheckEntityActive();
}

void OnlineRewardPlain::CheckEntityActive() { RootObject->SetActive(IsPlainLarge()); }

void OnlineRewardPlain::RefreshState(const Value& reward) {
    const int now = reward.As<int>();
    if (!IsPlainLarge() || now < kComesLater || now > kAllTaken) return;
    const std::string state = anim->State().name;
    // The capsule already stands on its pad, so the landing isn't played again.
    if (now == kCanBeTaken && state == "Transport_idle") return;
    if (now == kCanBeTaken) anim->Play("Transport_down");
    if (now == kTaken) anim->Play("Transport_up");
    // The state was read before any new clip. A capsule that was flying off stays visible, so its
    // flight isn't cut short.
    RootObject->SetActive(now == kCanBeTaken || now == kTaken || (now == kComesLater && state == "Transport_up"));
}
