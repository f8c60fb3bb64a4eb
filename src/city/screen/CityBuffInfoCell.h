#pragma once
#include "gds/BuffState.h"
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A single buff in a window about its subject, with the remaining time and a button to its items.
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
