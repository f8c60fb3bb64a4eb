#pragma once

class Skill;

// Payloads of the events between the parts of a battle.

struct UnitMessage {
    int group = 0, order = 0, team = 0;
};

struct InitSkillMessage {
    Delegate<void(Vector3 position)> aoeEffect;
    int group = 0, team = 0;
    std::vector<Handle<Skill>> skills;
    std::string smallImageName;
};

// The planes on which fighters can be placed.
struct AdjustPlanePosition {
    int fighterNum = 0, horizontalPlaneNum = 0, verticalPlaneNum = 0;
    std::string name;
    Vector3 position{0};
};
