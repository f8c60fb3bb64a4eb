#pragma once
#include <set>
#include <string>

#include "engine/OrderedMap.h"
#include "net/BaseModel.h"
#include "tables/RowGroups.h"

namespace Msg {
struct RebarArmyInfo;
}
namespace Ovren::GDS {
class Effect;
}

// What a march that comes to the player is about to do.
enum class RaderType : int32_t { Attack = 1, Detect = 2, Transport = 3, Support = 4, Mass = 5 };

// The marches that are on their way to the player, as his radar sees them.
class RaderModel : public BaseModel {
public:
    using Marches = OrderedMap<std::string, Ref<Msg::RaderInfo>>;

    const Marches& GetRadarModelData() const { return raderList; }
    int GetDataCount() const { return static_cast<int>(raderList.size()); }
    void RefreshData();                          // drops those that have arrived
    static std::string PlaceText(int x, int y);  // the radar may be too weak to tell
    bool IsPlayerAttack() const;
    static bool IsHostile(const Msg::RaderInfo& march);
    Ref<Msg::RaderInfo> Newest(const Ref<Msg::RaderInfo>& march) const;  // a rally has new times once it sets off
    static int64_t ArrivalOf(const Msg::RaderInfo& march);               // server time
    static std::string AttackType(const Msg::RaderInfo& record);         // what it is heading for, in words
    static int GetRadarLevel();                                          // 0 without one
    // Asks for the army of that march. The screen waits, and a refusal is shown instead.
    void LookRebarArmyInfoData(const std::string& marchId, Delegate<void(const Msg::RebarArmyInfo&)> callback);

    // The player wants no more warnings, until another march comes. Whoever shows the warnings takes that back then:
    // Change_RaderData says so.
    bool GetIsIgnore() const { return IsIgnore; }
    bool IsOpenAttack = false;  // a battle has silenced the warnings, and its end brings them back
    void SilenceForBattle();
    void SetIsIgnore(bool isIgnored) { IsIgnore = isIgnored; }
    void ClearIgnoreList() { raderUnIgnoreList.clear(); }
    void ResetIgnoreList();
    int FirstCreat = 0;  // 1 once the glow of the warning has been made

    using Effects = std::vector<Ref<Ovren::GDS::Effect>>;
    void InitRadarEffectData();
    const Effects& GetEffectListSoliderID(int soldierId) const { return effectList.Of(soldierId); }  // that concern him

    void OnTables() override { InitRadarEffectData(); }
    void InitAddServerMsgHandler() override;

private:
    void ReceiveRaderData(const Msg::RaderData& data);
    void AddRaderMessage(const Ref<Msg::RaderInfo>& march);
    void ReduceRaderMessage(const Msg::RebarDel& gone);

    Marches raderList;
    RowGroups<Ovren::GDS::Effect> effectList;
    std::set<std::string> raderUnIgnoreList;  // those that he has not waved aside
    bool IsIgnore = false;
};
