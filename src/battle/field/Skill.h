#pragma once

class UnitController;

enum class TARGET_TYPE : int32_t { SELF = 0, FRIEND = 1, ENEMY = 2, ANY = 3 };  // targets of a skill

// The area in which a Skill may be cast. So far it has no limits.
class Area {
public:
    virtual ~Area() = default;
    virtual bool Contains(Vector3 point) const = 0;
};

class CircleArea : public Area {
public:
    explicit CircleArea(int radius) : radius(radius) {}
    bool Contains(Vector3) const override { return true; }
    const int radius;
};

class FanArea : public Area {
public:
    FanArea(int radius, int angle) : radius(radius), angle(angle) {}
    bool Contains(Vector3) const override { return true; }
    const int radius, angle;
};

// A skill that is described in the XML file of a unit. Battles don't use it: their skills are rows of the table
// FightSkill.
class Skill : public Component {
public:
    TARGET_TYPE targetType = TARGET_TYPE::SELF;
    int cooldown = 0, cost = 0, rangeAngle = 0, rangeRadius = 0;
    std::string effectPath, imagePath, projectEffectName;
    bool isAoeAnimation = false;
    std::vector<int> AoeList, BuffList;
    Handle<UnitController> MoveUnit;  // the unit that has the skill

    // The area in which the skill may be cast; nothing if the unit casts it on itself.
    const Area* ValidArea() const { return _validArea.get(); }
    void OnStart() override;

private:
    BOUND(Skill)
    std::unique_ptr<Area> _validArea;
};
