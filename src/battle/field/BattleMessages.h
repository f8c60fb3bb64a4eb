#pragma once

class Skill;

// Data for events between the parts of a battle. The game itself doesn't send these events.

struct UnitMessage {
    int group = 0, order = 0, team = 0;
};

struct InitSkillMessage {
    Delegate<void(Vector3 position)> aoeEffect;
    int group = 0, team = 0;
    std::vector<Handle<Skill>> skills;
    std::string smallImageName;
};

// The number and the position of the planes on which units can be placed.
struct AdjustPlanePosition {
    int fighterNum = 0, horizontalPlaneNum = 0, verticalPlaneNum = 0;
    std::string name;
    Vector3 position{0};
};
