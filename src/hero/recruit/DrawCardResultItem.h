#pragma once
#include "hero/recruit/GachaCards.h"
#include "ui/effects/OUIAnimation.h"

// Something that a large call has brought. It arrives with a burst and keeps a glow, in the colour of its quality.
class DrawCardResultItem : public GachaCardPackageItem {
public:
    void ChangeData(int index, const Value& item) override;  // a Ref<GachaResultInfo>
    void PlayEnter();

private:
    BOUND(DrawCardResultItem)
    void NextEffect();
    Handle<SceneObject> Spawn(const std::string& name);

    Handle<Text> itemDesc, Count;
    Handle<SceneObject> effectRoot;
    Handle<SceneObject> effect0, effect1;  // burst and glow
};

// Lets such a card settle into its place.
class DrawCardResultItemAnimation : public OUIAnimationWithScrollViewScale {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(DrawCardResultItemAnimation)
};
