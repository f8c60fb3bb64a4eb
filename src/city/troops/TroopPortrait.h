#pragma once
#include "gds/Army.h"

namespace engine {
class Image;
}

// A soldier of some kind from head to belt, before the colour of his rank: `<copy of="TroopPortrait" id="icon"/>`.
class TroopPortrait : public Component {
public:
    void Show(const Ref<Ovren::GDS::Army>& unit, bool isGray = false);  // nothing: an empty frame

private:
    BOUND(TroopPortrait)
    Handle<Image> back, picture;
};
