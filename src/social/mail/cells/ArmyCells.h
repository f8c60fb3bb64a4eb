#pragma once
// Cells that show whole armies in reports.
#include "core/OvrenUtils.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows an army under its owner's name: heroes and titan, soldiers, effects. Parts that the army lacks are
// hidden.
class ReportArmyCell : public BaseItemData {
public:
    void SetHeroInfoActive(bool active);
    void SetSoldierInfoActive(bool active);

protected:
    void ShowSide(bool isAttack, const std::string& name);
    void ShowFighters(const Msg::BattleReportTroop& troop);
    void ShowEffects(const OrderedMap<int32_t, int32_t>& effects);

    Handle<SceneObject> RedBack, BlueBack;  // backgrounds for attackers and for defenders
    Handle<Text> PlayerNameText;
    Handle<SceneObject> HerosTitle, HerosGrid, SoliderTitle, SoliderGrid;
    OvrenUtils::Cells Heros, Titans, Armys;

private:
    BOUND(ReportArmyCell)
    Handle<SceneObject> TroopBuffObj, BuffGrid;
    OvrenUtils::Cells Buffs;
};

// A cell that shows a side of the battle that ReportModel has prepared. Index 0 shows the attackers, 1 the defenders.
class BattleDetailsCell : public ReportArmyCell {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(BattleDetailsCell)
};

struct BattleReportDetailData {
    bool IsAttack = false;
    Ref<Msg::BattleReportTroop> TroopData;
};

// A cell that shows the army of one player in a battle. Its data is a BattleReportDetailData.
class BattleReportDetailCell : public ReportArmyCell {
public:
    void ChangeData(int index, const Value& data) override;

private:
    BOUND(BattleReportDetailCell)
};

// A cell that shows the army of a player who guards the place in ReportModel's scout report `CurSpy`. Its data is a
// Ref<Msg::SpyFriendArmy>.
class OnePlayerTroopDetailItemInfo : public ReportArmyCell {
public:
    void ChangeData(int index, const Value& army) override;

    // Shows the heroes and the titan of a scouted army: three slots for heroes, one for the titan. If `spyLevel` is too
    // low to see the titan, its slot gets a placeholder.
    static void ShowScoutedHeroes(const Msg::SpyFriendArmy& army, int spyLevel, const Handle<SceneObject>& grid,
                                  OvrenUtils::Cells& heroes, OvrenUtils::Cells& titan);

private:
    BOUND(OnePlayerTroopDetailItemInfo)
    Handle<Text> Power, Count;
};

// A cell that shows a round of the combat record that ReportModel has prepared.
class BattleProcessItemInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(BattleProcessItemInfo)
    Handle<Text> RoundText, ActionText;
    Handle<Image> attacker, defender;
    Handle<SceneObject> attackerIsEnemy, defenderIsEnemy;  // red grounds of the pictures
};
