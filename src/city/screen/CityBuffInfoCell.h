#pragma once
#include "gds/BuffState.h"
#include "ui/windows/UISounds.h"

// A single buff inside another window, with its remaining time and a button to its items. No window contains this cell
// at present.
class CityBuffInfoCell : public UISounds {
public:
    void Init(int buffId);
    void PropOpenButton();

private:
    BOUND(CityBuffInfoCell)
    void BuffTime();

    Handle<Image> icon;
    Handle<Text> name, desc, OverTime;
    Ref<Ovren::GDS::BuffState> buffstate;
};
