#pragma once
#include <bitset>

#include "city/scene/props/BuildingParts.h"

class HeroData;

// Shows how far a hero has come: with each step of quality, the model wears something new or better. Each piece of
// equipment that the hero puts on already brings what the next step has for this part of the body. The models of all
// heroes have this component.
class HeroRegalia : public Component {
public:
    void OnStart() override;  // puts on what the player's own hero wears, unless the hero is dressed already
    void Wear(const HeroData& hero);
    // Puts on what heroes with this step of quality wear without equipment, for pictures of the model.
    static void Dress(SceneObject& model, int step);
    // Leaves out what later steps of quality bring: seen from afar, fans and halos would hide the hero.
    void DressAtMost(int step) { highest_ = step; }
    // Returns the emblems behind the shoulders and behind the head, as far as the hero wears any. They may hide the
    // hero.
    std::array<Handle<SceneObject>, 2> Fan() const;
    bool ShowEmblem(SceneObject& place) const;  // copies the hero's emblem to `place`; returns false for the titan

private:
    BOUND(HeroRegalia)
    // The regalia of one part of the body.
    struct Limb {
        int slot;  // index of the piece of equipment that belongs there
        BuildingParts parts;
    };

    void WearOwn();
    void Show(int step, std::bitset<8> equipment);  // `equipment`: whether each slot is filled
    void PutOn();

    int heroId = 0;            // 0 for the titan
    std::string emblem;        // template of what the hero's fan consists of, in ArtPrefab/Parts/Emblems
    Color coat;                // colour of the hero's coat, which the plates of the last steps have, too
    int highest_ = std::numeric_limits<int>::max();  // last step that the model shows
    int step_ = 0;             // step of quality that the model shows; 0 if the hero isn't dressed yet
    std::vector<Limb> limbs_;  // empty until the hero wears something
};
