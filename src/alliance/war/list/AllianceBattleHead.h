#pragma once

// One side of a war: its picture, its name and its place.
class AllianceBattleHead : public Component {
public:
    void InitData(const Ref<Msg::AllianceBattleTeam>& team);
    // Shows a rally or a garrison. `allianceId` is the player's alliance: only its own teams show their number of
    // soldiers.
    void InitDataGroup(const Ref<Msg::AllianceBattleTeam>& team, int64_t allianceId);
    void OnMoveTo();

private:
    BOUND(AllianceBattleHead)
    void setIcon();
    void Show(const std::string& icon, std::string_view atlas, const std::string& name);

    Handle<Image> headImage;
    Handle<Text> nameText, posText, playerCount, soldierCount;
    Handle<SceneObject> soldierGo;
    Ref<Msg::AllianceBattleTeam> battleTeam;
};
