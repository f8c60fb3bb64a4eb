#pragma once
#include "hero/roster/HeroItemBaseInfoShow.h"

// A card in the list of heroes. For a hero who hasn't joined, it shows the player's shards of this hero and the button
// that lets the hero join.
class HeroItem : public HeroItemInfoShowWithDuty {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickHeroInfo();
    void CallHero();

private:
    BOUND(HeroItem)
    Handle<SceneObject> RedTips;  // shown if the hero can be developed
    Handle<SceneObject> CallButtonObj;
    Handle<Slider> StarSlider;  // bar with the player's shards of a hero who can't join yet
    Handle<Text> FragText;
};
