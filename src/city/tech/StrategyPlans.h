#pragma once
#include "ui/windows/UISounds.h"

namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The tabs of the player's plans. Some open only with a VIP level; the plan in use has a mark.
class StrategyPlans : public UISounds {
public:
    void Init(int page, Delegate<void()> changed);  // `changed` hears that another plan is shown
    int GetPage() const { return page_; }
    void SetPageState();  // the plan in use may be another one

    void TogglePlan(int page);

private:
    BOUND(StrategyPlans)
    static bool IsUnlocked(int page);
    void OfferVip();

    std::vector<Handle<Toggle>> tog;
    std::vector<Handle<SceneObject>> InUseObjects, Locked;
    Delegate<void()> changed_;
    int page_ = 1;
};
