#pragma once

namespace engine {
class Text;
}

// A kind of soldiers in a tip: their name, and in a few words what they are good at.
class ArmyDescTips : public Component {
public:
    void InitData(int armyId);

private:
    BOUND(ArmyDescTips)
    Handle<Text> name, desc;
};
