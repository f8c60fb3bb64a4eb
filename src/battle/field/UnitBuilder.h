#pragma once

class BattleBuildingController;
class HeroData;
class UnitController;
namespace Ovren::GDS {
class Army;
class Tower;
}  // namespace Ovren::GDS

// Creates fighters from the rows of the tables, with their models, weapons and values. The caller numbers them and adds
// them to the battle's lists.
struct UnitBuilder {
    // Factors for the health, attack and defence of the fighter's table row.
    struct Ratios {
        float health = 1, attack = 1, defense = 1;
    };

    int group = 0;
    Handle<SceneObject> parent;
    Vector3 position{0};    // place of the new fighter, relative to `parent`
    bool isPlayers = true;  // whether `group` is the player's side
    int ranksBelow = 0;     // by how many ranks lower than its own a husk looks, at most

    Handle<UnitController> BuildTroop(const Ovren::GDS::Army& row, const Ratios& ratios) const;
    Handle<UnitController> BuildHero(const HeroData& hero, int modelShowId) const;
    Handle<BattleBuildingController> BuildTower(const Ovren::GDS::Tower& row, const Ratios& ratios) const;
    void InitBase(BattleBuildingController& base, float health, float defense, int armorType) const;

    Handle<UnitController> InitUnitController(int modelShowId, const std::vector<std::string>& subNames,
                                              const std::string& folder) const;

private:
    template <class Row>
    Handle<UnitController> BuildFighter(const Row& row, int modelShowId) const;
    Handle<SceneObject> CreateModel(const std::string& name, const std::string& folder) const;
};
