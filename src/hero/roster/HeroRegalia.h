#pragma once
#include "city/scene/props/BuildingParts.h"

// Shows how far a hero has come: with each step of quality, the model wears something new or better. The models of all
// heroes have this component.
class HeroRegalia : public Component {
public:
    void OnStart() override;  // puts on what the player's own hero wears, unless Wear was called before
    void Wear(int step);      // puts on what heroes with this step of quality wear; the first step is 1
    // Does so for the picture of a hero's model.
    static void Dress(SceneObject& model, int step);

private:
    BOUND(HeroRegalia)
    void WearOwn();
    void PutOn();

    int heroId = 0;        // 0 for the titan
    int step_ = 0;         // step of quality that the model shows; 0 before the first call of Wear
    BuildingParts parts_;  // everything that heroes can wear for their quality; empty until the second step
    bool hasParts_ = false;
};
