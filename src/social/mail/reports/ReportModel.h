#pragma once
#include <variant>

#include "net/BaseModel.h"
#include "social/mail/MailData.h"
#include "social/mail/reports/BattlePlaceType.h"

namespace Ovren::GDS {
class Army;
class SystemMailNew;
}  // namespace Ovren::GDS

// A hero in the report of a battle or of a scout.
struct ReportHeroData {
    explicit ReportHeroData(const Msg::BattleReportHero& hero)
        : HeroId(hero.heroId), Level(hero.level), QualityLevel(hero.qualityLevel), Star(hero.star) {}
    explicit ReportHeroData(const Msg::SpyHero& hero)
        : CombateScore(hero.Score),
          HeroId(hero.Id),
          Level(hero.Level),
          QualityLevel(hero.qualityLevel),
          Star(hero.Star) {}

    int64_t CombateScore = 0;
    int32_t HeroId, Level, QualityLevel, Star;
};

struct ReportTitanData {
    explicit ReportTitanData(const Msg::BattleReportTitan& titan)
        : CombateScore(titan.FightScore), HeroId(titan.id), Level(titan.level) {}
    explicit ReportTitanData(const Msg::SpyTitan& titan)
        : CombateScore(titan.FightScore), HeroId(titan.id), Level(titan.Level) {}

    int64_t CombateScore;
    int32_t HeroId, Level;
};

// A kind of soldiers that scouts have seen. No window of the game reads it: scout reports show Msg::SpySoldier.
struct ArmyData {
    int32_t ArmyId = 0, Count = 0;
    Ref<Ovren::GDS::Army> ArmyTable;
};

// A participant in the combat record: a hero, a kind of soldiers, or the titan, of whom only the id is stored.
struct BattleProcessData {
    std::string GetLangageName() const;
    Ref<Sprite> GetPicture() const;

    std::variant<Ref<Msg::BattleReportHero>, Ref<Msg::BattleReportSoldier>, int32_t> Data;
    Ref<Msg::BattleReportArmy> Army;
    bool isEnemy = false;
};

// A row in the list of the supporting armies' effects: a title with the owner's name, or an effect with its value. No
// window of the game shows this list.
struct BattleBuffDetailData {
    bool IsTitle = false;
    std::string TitleString;
    std::pair<int32_t, int32_t> valePair;
};

// The summary of a battle. The game itself creates none.
struct S_BattleBriefReport {
    int64_t battleId = 0, battleTime = 0;
    std::string enamyName;
    int32_t Id = 0, reportType = 0, states = 0;
};

// Fetches the reports to which mails point, prepares the shown report for its cells, and writes the texts of all mails.
class ReportModel : public BaseModel {
public:
    // Called with the fetched report. If the server has refused, a message has already been shown, and the report is
    // nothing.
    using Answer = Delegate<void(const Value& report)>;
    using Amounts = OrderedMap<int32_t, int32_t>;
    using SoldierList = std::vector<Ref<Msg::BattleReportSoldier>>;

    static void CheckBattleReport(const std::string& battleId, Answer action);
    static void CheckScoutingReport(const std::string& battleId, Answer action);
    static void LookCollectionReport(const std::string& battleId, Answer action);
    // If the report is already stored, LookBossReport and LookMonsterReport don't call `action`. They only notify the
    // open windows.
    void LookBossReport(const std::string& battleId, Answer action);
    void LookMonsterReport(const std::string& battleId, Answer action);

    // ---- Stored reports; nothing if the report isn't stored. The game itself stores none: it fetches a report each
    // time.

    Ref<Msg::BattleReportInfo> GetBattleReportInfo(const std::string& battleId) const;
    Ref<Msg::SpyReport> GetScoutingReportInfo(const std::string& battleId) const;
    Ref<Msg::MonsterReport> GetMonsterReportInfo(const std::string& battleId) const;
    Ref<Msg::BossReport> GetBossReportInfo(const std::string& battleId) const;
    Ref<Msg::CollectionReport> GetCollectionReportInfo(const std::string& battleId) const;
    void SetlookBattleReportData(const Ref<Msg::BattleReportInfo>& report);
    void SetLookMonsterReportData(const Ref<Msg::MonsterReport>& report, const std::string& battleId);
    void SetlookCollectionReportData(const Ref<Msg::CollectionReport>& report, const std::string& battleId);
    Ref<Msg::MonsterReport> MonsterReportData;  // the report that SetLookMonsterReportData got last

    std::vector<Ref<S_BattleBriefReport>> BattleBriefData() const;
    Ref<S_BattleBriefReport> GetBattleBriefReportByIndex(int i) const;
    int GetBattleReportCount() const { return static_cast<int>(_briefReports.size()); }

    // ---- The two sides of a battle, each with the sum of its troops. The attackers have index 0 and must be set
    // first.

    void InitAttackReportTroopData(const Msg::BattleReportArmy& army);
    void InitDefenceReportTroopData(const Msg::BattleReportArmy& army);
    Ref<Msg::BattleReportTroop> GetReportTroopData(const Msg::BattleReportArmy& army);
    Ref<Msg::BattleReportTroop> GetReportTroopByIndex(int i) const;
    Ref<Msg::BattleReportTroop> AttackBattleReport, DefenceBattleReport;
    // Returns an entry from the soldiers of the army that GetReportTroopData summed up last; nothing if the index is
    // invalid.
    Ref<Msg::BattleReportSoldier> GetArmyDataByIndex(int i) const;

    // Number of effects in the shown report. For a battle, these are the effects that at least one of the two leaders
    // has; for a scout's report, those of the scouted army.
    int GetAttrCount() const { return static_cast<int>(AttrKeys.size()); }
    void GetAttrBuffKeyAndValueByIndex(int index, int& key, int& attackValue, int& defenceValue) const;
    void InitBattleBuffDetailData(const Msg::BattleReportInfo& report);
    std::vector<BattleBuffDetailData> BattleBuffDetailDatas;

    // Returns the soldiers sorted by rank, without kinds that the tables lack.
    static SoldierList GetSortSoliderList(SoldierList soldiers);
    template <class Hero>
    static Values GetReportHeroDatas(const std::vector<Ref<Hero>>& heroes) {
        Values datas;
        for (const auto& hero : heroes) datas.push_back(MakeRef<ReportHeroData>(*hero));
        return datas;
    }
    // Returns exactly `countNew` items: surplus ones are cut, and -1 stands for an empty slot.
    static Values GetFullCountList(Values items, int countNew);

    template <class Side>
    static std::string GetBattleTroopName(const Side& side) {
        return GetBattleTroopName(side.OwnerType, side.OwnerId, side.OwnerName, side.OwnerAllianceName);
    }
    template <class Side>
    static int GetBattleTroopHeadId(const Side& side) {
        return GetBattleTroopHeadId(side.OwnerType, side.OwnerId, side.HeadId);
    }
    static std::string GetBattleTroopName(int ownerType, int64_t ownerId, const std::string& ownerName,
                                          const std::string& ownerAllianceName);
    static int GetBattleTroopHeadId(int ownerType, int64_t ownerId, int headId);

    // Returns whether the player, or at least the player's alliance, was on the defending side.
    static bool IsAttacked(const Msg::BattleReportArmy& attackers, const Msg::BattleReportArmy& defenders);

    // ---- The combat record

    void InitBattleProcessData(const Msg::BattleReportInfo& report);
    Ref<Msg::BattleProcess> GetBattleProcessByIndex(int i) const;
    std::string GetProcessAction(const Msg::BattleProcess& process) const;
    // Returns the participant with this unit key, or nullptr if the report doesn't contain it.
    const BattleProcessData* FindFighter(int key) const;

    // ---- Scout reports

    // The scout report whose list of guards is shown. Guards are armies of other players at the scouted place.
    Ref<Msg::SpyReport> CurSpy;
    void InitSpyBuffKeys(const Amounts& effects);
    static std::string GetSpyBuffAll(const Amounts& effects);
    static Values InitSpySoliders(const std::vector<Ref<Msg::SpySoldier>>& items) {
        return Values(items.begin(), items.end());
    }
    void InitTroopDatas(const Amounts& troops);
    Ref<ArmyData> GetScoutingReportTroopInfo(int i) const;

    // ---- The items for the cells that are filled next

    void InitItemDatas(const Amounts& items);
    void InitItemDatas(std::vector<Ref<ItemInfoEntity>> list) { Items = std::move(list); }
    Ref<ItemInfoEntity> GetItemIdByIndex(int i) const;
    std::vector<Ref<ItemInfoEntity>> Items;

    // ---- Texts (ReportModelTexts.cpp, ReportModelSystemMail.cpp)

    static std::string GetReportTitle(const MailData& mailData);
    std::string GetReportMsg(const MailData& mailData, bool isInMailItem);
    static std::string GetSubTypeMsg(int subType, const Values& args = {});
    static std::string GetReportDesc(int subType, const Values& args);
    static std::string GetSubTypeColor(int subType);
    static std::string Coloured(const std::string& text, int subType);
    static std::string GetShare(int64_t hundredths);  // returns hundredths of a percent as a text such as "12.34%"

    static std::string GetSystemMailTitle(const Ovren::GDS::SystemMailNew& row, const std::vector<std::string>& args);
    std::string GetSystemMailMsg(const Ovren::GDS::SystemMailNew& row, const std::vector<std::string>& args);
    struct CurMailPos {
        bool IsHavePos = false;
        Msg::WPoint myPoint;
    } CurrentMailPosInWorld;  // the place, if any, that is named in the latest text from GetSystemMailMsg

    // Returns the name for a type of map node. `pointId` is the node's table id; for deposits and bosses it gives a
    // more exact name.
    static std::string GetCityTypeName(int mapType, const std::string& pointId = "");
    // Returns the name of a castle; for any other place, the name of its type.
    static std::string GetPlaceName(int mapType, const std::string& pointId);
    // Returns the name of the place's owner. A castle without an owner is held by the husks, the monsters of the game.
    static std::string NameOfHolder(int mapType, const std::string& name, const std::string& tag);
    static bool IsBuildInfoByType(int mapType, int pointId, Value& row);
    static bool IsLeagueBuildInfoByType(int mapType) { return MapRules::IsAllianceBuilding(mapType); }
    static bool IsCastle(int mapType) {
        return mapType == MapTypeProvinceCity || mapType == MapTypeKingCity || mapType == MapTypeTroops;
    }

    struct Building {
        std::string name;
        Ref<Sprite> icon;
    };
    // Returns a castle or an alliance building; nothing for other places.
    static std::optional<Building> FindBuilding(int mapType, int64_t pointId);

private:
    static constexpr size_t MaxCount = 100;

    std::map<std::string, Ref<Msg::BattleReportInfo>> reportInfoDatas;
    std::map<std::string, Ref<Msg::SpyReport>> ScoutingReportDatas;
    std::map<std::string, Ref<Msg::MonsterReport>> mosteReports;
    std::map<std::string, Ref<Msg::BossReport>> BossReports;
    std::map<std::string, Ref<Msg::CollectionReport>> CollectionReportDatas;
    std::vector<Ref<S_BattleBriefReport>> _briefReports;

    std::vector<int> AttrKeys;
    SoldierList Soldiers;
    std::vector<Ref<Msg::BattleProcess>> processes;
    std::map<int, BattleProcessData> BattleProcessDataDic;
    std::vector<Ref<ArmyData>> ScoutingArmyDatas;
};
