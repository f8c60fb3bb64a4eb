#pragma once
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Ovren::GDS {
class Effect;
}

// The purpose of a march that comes to the player.
enum class RaderType : int32_t { Attack = 1, Detect = 2, Transport = 3, Support = 4, Mass = 5 };

// The marches on their way to the player. All of them are listed; the level of the radar decides how much the player
// sees of their armies.
class RaderModel : public BaseModel {
public:
    using Marches = OrderedMap<std::string, Ref<Msg::RaderInfo>>;

    const Marches& GetRadarModelData() const { return raderList; }
    int GetDataCount() const { return static_cast<int>(raderList.size()); }
    void RefreshData();  // removes the marches that have reached their target
    // Returns the tile as a text. Tile (0, 0) stands for an unknown place and is shown with question marks.
    static std::string PlaceText(int x, int y);
    bool IsPlayerAttack() const;
    static bool IsHostile(const Msg::RaderInfo& march);
    // Returns the current record of this march. A rally, for example, gets new times when it sets off.
    Ref<Msg::RaderInfo> Newest(const Ref<Msg::RaderInfo>& march) const;
    // Returns the march for which the main screen still has to sound its alarm, once. It may have appeared during a
    // mission.
    Ref<Msg::RaderInfo> TakeNews();
    static int64_t ArrivalOf(const Msg::RaderInfo& march);  // returns the server time of the arrival
    // Returns the name of the target's type, such as a city or a kind of deposit.
    static std::string AttackType(const Msg::RaderInfo& record);
    static int GetRadarLevel();  // returns the level of the player's radar; 0 without a radar
    // Fetches the army of a march. Blocks the screen; if the server refuses, shows the reason and doesn't call
    // `callback`.
    void LookRebarArmyInfoData(const std::string& marchId, Delegate<void(const Msg::RebarArmyInfo&)> callback);

    // Returns whether the warnings are silenced: by the player, for a battle, or because the player has silenced each
    // march that is left. When another march appears on the radar, HitMaskUI, the red glow around the screen, ends the
    // silence.
    bool GetIsIgnore() const { return IsIgnore; }
    bool IsOpenAttack = false;  // whether the warnings are silenced only during a battle; its end brings them back
    void SilenceForBattle();
    void SetIsIgnore(bool isIgnored) { IsIgnore = isIgnored; }
    void ClearIgnoreList() { raderUnIgnoreList.clear(); }
    void ResetIgnoreList();
    int FirstCreat = 0;  // 1 if the red glow HitMaskUI has been created since the login

    using Effects = std::vector<Ref<Ovren::GDS::Effect>>;
    void InitRadarEffectData();
    // Returns the rows of the table Effect that apply to this kind of soldiers.
    const Effects& GetEffectListSoliderID(int soldierId) const { return effectList.Of(soldierId); }

    void OnTables() override { InitRadarEffectData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveRaderData(const Msg::RaderData& data);
    void AddRaderMessage(const Ref<Msg::RaderInfo>& march);
    void ReduceRaderMessage(const Msg::RebarDel& gone);

    Marches raderList;
    Ref<Msg::RaderInfo> news_;  // march that has appeared, until TakeNews; rather an attack than another one
    RowGroups<Ovren::GDS::Effect> effectList;
    std::set<std::string> raderUnIgnoreList;  // ids of the marches whose warnings the player hasn't silenced
    bool IsIgnore = false;
};
