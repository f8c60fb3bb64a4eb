#pragma once
#include "gds/BuffState.h"
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// One certain buff, for windows about what it helps with: its time, and the way to its items.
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
