#pragma once

// Makes the air shimmer: ChangeEffect plays the effect once, then hides the object.
class DisortMetails : public Component {
public:
    void ChangeEffect();
    void SetDisortValue(float val);
    float DisortValue() const;

private:
    BOUND(DisortMetails)
    Handle<Image> EffectUi;  // image that shows the effect; its own object's image, unless the XML names another
    float ChangeTime = 2, ChangeDisort = 0.2f;
    Tweener mScoreSequence;
};
