#pragma once
#include "city/bag/ItemInfoDataCell.h"

// Something that a call has brought, as a card that is dealt.
class DrawCardResultItem : public ItemInfoDataCell {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<GachaResultInfo>
    void PlayEnter(float waitTimes);

private:
    BOUND(DrawCardResultItem)
    Handle<SceneObject> newMark, glow;  // a hero who has just joined; something rare
    bool isHero_ = false;
};
