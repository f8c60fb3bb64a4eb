#pragma once
#include <string>

namespace engine {
class Sprite;
}

// How a skill reads and looks, whether a hero uses it in a fight or it always works.
struct HeroSkillText {
    bool isActive = false;
    std::string name, description, shortDescription;
    Ref<Sprite> icon;

    static HeroSkillText Of(int skillId);  // nothing in it for an unknown one
};
