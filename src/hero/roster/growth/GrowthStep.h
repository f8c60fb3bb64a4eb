#pragma once

class HeroData;

// A step that makes a hero stronger and that the player can take now.
struct GrowthStep {
    Ref<HeroData> hero;  // nothing if no step is possible
    int power = 0;       // by how much the hero's power grows
    std::string text;    // what to do, such as "Train Maren Voss"

    // Returns the step that brings one of these heroes the most power.
    static GrowthStep FindBest(const std::vector<int>& heroes);
};
