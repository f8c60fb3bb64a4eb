#pragma once

// Shows how far a hero has come: from the second colour of quality on, the model wears shoulder plates, which become
// richer with each colour, and the weapon begins to glow. The models of all heroes have this component.
class HeroRegalia : public Component {
public:
    void OnStart() override;  // puts on what the player's own hero wears, unless Wear was called before
    // Puts on what heroes of this quality wear; `quality`: the number of its colour, 1 to 5.
    void Wear(int quality);

private:
    BOUND(HeroRegalia)
    void WearOwn();

    int heroId = 0;                           // 0 for the titan
    int quality_ = 0;                         // what the model wears; 0 before the first call of Wear
    std::vector<Handle<SceneObject>> parts_;  // everything that the model wears for its quality
};
