#pragma once

namespace Msg {
struct UsePlayerActiveSkillResult;
}
namespace Ovren::GDS {
class PlayerActiveSkill;
}

// Shows what a skill has done that the player has called for: the city's building that it concerns, and what came of
// it.
class SkillShow {
public:
    enum Effect {
        None = 0,
        Breakthrough = 3201,  // research that is done at once
        Stamina = 4106,
        Volunteers = 4606,
        Harvest = 4607,
        Emergency = 4608,  // wounded who leave the hospital
    };
    static int EffectOf(const Ovren::GDS::PlayerActiveSkill& skill);
    // `wounded`: how many there were before.
    static void Play(const Ovren::GDS::PlayerActiveSkill& skill, const Msg::UsePlayerActiveSkillResult& result,
                     int wounded);
};
