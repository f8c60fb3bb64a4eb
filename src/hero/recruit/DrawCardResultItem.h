#pragma once
#include "hero/recruit/GachaCards.h"
#include "ui/effects/OUIAnimation.h"

// A cell that shows a result of a recruitment with more than five results. It appears with a burst and keeps a glow in
// the colour of its quality.
class DrawCardResultItem : public GachaCardPackageItem {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a Ref<GachaResultInfo>
    void PlayEnter();

private:
    BOUND(DrawCardResultItem)
    void NextEffect();
    Handle<SceneObject> Spawn(const std::string& name);

    Handle<Text> itemDesc, Count;
    Handle<SceneObject> effectRoot;
    Handle<SceneObject> effect0, effect1;  // the burst with which the card appears; its glow
};

// The animation with which a result card appears in its place.
class DrawCardResultItemAnimation : public OUIAnimationWithScrollViewScale {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(DrawCardResultItemAnimation)
};
