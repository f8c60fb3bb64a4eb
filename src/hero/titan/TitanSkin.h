#pragma once
#include "gds/TitanAppearance.h"

// A skin of the titan, and whether the player can use it.
class TitanSkin {
public:
    enum Standing { Unknown = 0, Worn = 1, Activated = 2, Activatable = 3, Locked = 4 };
    // Special values of the time at which the activation ends: the skin was never activated, or it is activated for
    // good.
    static constexpr int kNever = 0, kForGood = -1;

    explicit TitanSkin(Ref<Ovren::GDS::TitanAppearance> appearance) : Appearance(std::move(appearance)) {}

    int GetTime() const { return activeTime; }
    bool UpdateTime(int time);  // sets when the activation ends; returns whether that is a change
    bool IsActive() const;
    void UpdateState();  // updates State; call this when the activation may have ended

    const Ref<Ovren::GDS::TitanAppearance> Appearance;
    Standing State = Unknown;

private:
    bool IsItemHeld() const;
    int activeTime = kNever;
};
