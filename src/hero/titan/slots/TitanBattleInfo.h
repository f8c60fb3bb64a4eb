#pragma once

// A widget that shows the titans of both sides in the report of a fight. SetAttack and SetDefence return whether that
// side had a titan.
class TitanBattleInfo : public Component {
public:
    bool SetAttack(const Ref<Msg::BattleReportTitan>& report);
    bool SetDefence(const Ref<Msg::BattleReportTitan>& report);

private:
    BOUND(TitanBattleInfo)
    Handle<Image> attackIcoImage, defenceIcoImage;
    // Levels of the attackers' and the defenders' titan; may be missing in the report's XML.
    Handle<Text> attackLevText, defenceLevText;
    Handle<Text> attackPowerText, defencePowerText;
    Handle<SceneObject> attackGo, defenceGo, attackEmptyGo, defenceEmptyGo;
};
