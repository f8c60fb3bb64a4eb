#pragma once
#include "ui/widgets/BaseItemData.h"

// An effect of a VIP level.
struct VipEffectEntity {
    int vipLv = 0;
    int effectId = 0, effectVal = 0;
};

// A list cell that shows an effect of a VIP level. Its value is a Ref<VipEffectEntity>.
class VipEffectCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(VipEffectCell)
    Handle<Text> desc, val;
    Handle<SceneObject> newGo;  // mark of an effect that is new at this level
};
