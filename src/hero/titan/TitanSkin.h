#pragma once
#include "gds/TitanAppearance.h"

// One look of the titan, and whether the player may use it.
class TitanSkin {
public:
    enum Standing { Unknown = 0, Worn = 1, Activated = 2, Activatable = 3, Locked = 4 };
    static constexpr int kNever = 0, kForGood = -1;  // in place of the end of its activation

    explicit TitanSkin(Ref<Ovren::GDS::TitanAppearance> appearance) : Appearance(std::move(appearance)) {}

    int GetTime() const { return activeTime; }
    bool UpdateTime(int time);  // whether it is another one
    bool IsActive() const;
    void UpdateState();  // an activation that has run out is noticed only here

    const Ref<Ovren::GDS::TitanAppearance> Appearance;
    Standing State = Unknown;

private:
    bool IsItemHeld() const;
    int activeTime = kNever;
};
