#pragma once
#include "gds/Army.h"

// A portrait of a soldier on a background in the colour of the rank: `<copy of="TroopPortrait" id="icon"/>`.
class TroopPortrait : public Component {
public:
    // Shows the portrait of this kind of soldiers. If `unit` is nothing, shows only an empty background.
    void Show(const Ref<Ovren::GDS::Army>& unit, bool isGray = false);
    // Returns the soldier without a background, from the hips up.
    static Ref<Sprite> PictureOf(const Ovren::GDS::Army& unit);

private:
    BOUND(TroopPortrait)
    Handle<Image> back, picture;
};
