#pragma once

namespace engine {
class Text;
}

// A kind of soldiers in a tip, or a boss: their name, and in a few words what they are good at.
class ArmyDescTips : public Component {
public:
    void InitData(int armyId);  // a boss has its row in HeroNew

private:
    BOUND(ArmyDescTips)
    void Show(const std::string& nameKey, const std::string& descKey);

    Handle<Text> name, desc;
};
