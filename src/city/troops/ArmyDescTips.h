#pragma once

// A kind of soldiers or a boss in a tip: the name and a short description.
class ArmyDescTips : public Component {
public:
    void InitData(int armyId);  // `armyId`: a kind of soldiers; for a boss, the id of a row in HeroNew

private:
    BOUND(ArmyDescTips)
    void Show(const std::string& nameKey, const std::string& descKey);

    Handle<Text> name, desc;
};
