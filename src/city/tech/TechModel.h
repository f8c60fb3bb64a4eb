#pragma once
#include "engine/OrderedMap.h"
#include "gds/LibiaryTech.h"
#include "gds/PlayerActiveSkill.h"
#include "gds/PlayerTech.h"
#include "net/BaseModel.h"
#include "rules/EffectId.h"

struct JobOperation;
namespace Msg {
struct PlayerActiveSkillCDS;
struct TalentInfo;
struct TalentPage;
struct TechInfo;
struct TechnologyInfo;
struct UsePlayerActiveSkillResult;
}  // namespace Msg

// How a technology stands.
enum class TechState {
    Locked,
    Open,     // its next level can be researched
    Learned,  // some levels; the next one needs a better laboratory
    Running,
    Complete,
};

// What a skill does that the player calls for: the first of its effects.
enum class SkillKind {
    None = 0,
    Breakthrough = EffectId::CutTechTime,  // research that is done at once
    Stamina = EffectId::StaminaOfSkill,
    HiddenStores = EffectId::HiddenStores,
    Interference = EffectId::Interference,
    Homecoming = EffectId::Homecoming,  // of all marches
    Volunteers = EffectId::Volunteers,
    Harvest = EffectId::Harvest,
    Emergency = EffectId::Emergency,  // wounded who leave the hospital
};
SkillKind KindOf(const Ovren::GDS::PlayerActiveSkill& skill);

// What the laboratory has found out and is working on, and the player's strategies: talents that he chooses with the
// points of his level, on several plans of which one is in use. Some of them give him skills that he can call for.
class TechModel : public BaseModel {
public:
    using Tech = Ref<Ovren::GDS::LibiaryTech>;
    using Talent = Ref<Ovren::GDS::PlayerTech>;
    using Skill = Ref<Ovren::GDS::PlayerActiveSkill>;
    using Action = Delegate<void()>;  // once the server has agreed

    // A tree is made of columns, from the left; the rows of each are ordered by their ids.
    template <class Row>
    using Tree = std::map<int, std::vector<Row>>;
    template <class Row>
    using Column = std::pair<int, std::vector<Row>>;

    // ---- Research (TechModel.cpp)

    const Ref<Msg::TechnologyInfo>& Technology() const { return technology; }  // nothing until the server has told
    const OrderedMap<std::string, int32_t>& AllBuff() const { return allBuff; }
    int GetCurrentTechLevelById(int id) const;
    static int GetMaxLevel(const Ovren::GDS::LibiaryTech& tech);
    TechState GetState(const Ovren::GDS::LibiaryTech& tech) const;
    bool IsAllResearched() const;
    bool IsResearchable(const Ovren::GDS::LibiaryTech& tech) const;  // even while the laboratory is busy
    static int GetLibraryBlock();                                    // -1: there is none
    static int GetLibraryLevel();                                    // 0: there is none
    static Ref<JobOperation> GetLibraryJob();

    int CurrentStudyTechId() const;  // 0: none
    int CurrentStudyStudyEndSec() const;
    int GetStudyTimeLeft() const;                                     // below 1: none runs
    int GetNextLevelTime(const Ovren::GDS::LibiaryTech& tech) const;  // seconds

    // The tree of one group, with a column for each level of the laboratory that opens something.
    void InitTechTree(int type);
    const Tree<Tech>& GetAllLibiaryTechesCurrentType();
    const std::vector<Column<Tech>>& GetCurrentTeches() const { return currentTeches; }
    Column<Tech> GetTechListByIndex(int index) const;
    std::vector<Tech> GetTechListByLevel(int level) const;
    int GetPreAxisX(int key) const { return PlaceIn(Teches, key); }
    bool IsNextLibiaryOpen(int index) const;

    void CalculationCanUpgrade();
    const std::vector<int>& GetCanUpgrade() const { return ints; }  // what can be researched, the lowest levels first
    int IsCanGetMoreQueueCount() const;  // the next technology that allows one more march; 0: none
    static std::string GetTechGroupName(int group);

    void ResearchTech(int techId, bool usemoney, bool isFree);  // `isFree`: the wait is shown at once
    void CancelResearchTech(Action action = {}) const;
    // For nothing in its last minutes, else for diamonds.
    void InstantUpgradingTech(int techId, int blockId, Action action = {});

    // The button beside the running research.
    enum class SpeedUp { Nothing, Free, Allies, Items };
    SpeedUp GetSpeedUp() const;
    std::string GetSpeedUpName() const;
    SpeedUp SpeedUpResearch();  // says which it was

    // ---- Talents (TechModelStrategy.cpp). Changes are kept here until a plan is saved.

    void InitStrategyTree();
    const Tree<Talent>& GeStrategyByType(int type);
    int GetStrategyPreAxisX(int key) const;  // in the tree that was last asked for

    int GetCurrentPageId() const { return curPage_; }  // in use; -1: not known yet
    int GetCurResidueTalent(int curPage) const;        // points that are left
    int GetLastStrategyValue() const;                  // the same, if all plans drew on the same points
    int GetTypeUseStrategy(int page, int type) const;  // points that are spent on one of the trees
    bool ResetBtnGray(int page) const;                 // there is something to take back

    void TalentPage(int page) { curTalentPageId = page; }  // the plan that the following are about
    int GetStrategyLevleById(int key) const { return LevelOn(curTalentPageId, key); }
    int GetCurPageStrategyValueByType(int type) const { return GetTypeUseStrategy(curTalentPageId, type); }
    int GetStrategyValue() const { return GetCurResidueTalent(curTalentPageId); }
    static bool GetIsNeedPreStrgory(int id);
    int GetIsCanUnlock(int id) const;  // how many of its ways are open, less one
    void StudyStrategy(int id, int level);

    std::set<int> NeedSet;  // plans that have been changed and not saved
    void SetTalentPage(int page, bool isReset, Action action = {});
    void SaveTalentPages();  // unless he is still changing them
    void ResetStrategy(int page, Action action);
    void UseTalentPage(int page, Action action);

    // ---- Skills that the player calls for

    enum class SkillState { Ready, InEffect, CoolingDown };
    struct SkillTime {
        SkillState state = SkillState::Ready;
        int left = 0;  // seconds
    };
    SkillTime GetActiveSkillCd(int skilId) const;
    SkillTime GetActiveSkillCd(const Talent& tech) const { return GetActiveSkillCd(tech->GetPlayerActiveSkill()); }
    std::vector<Talent> GetActiveSkill() const;  // the talents that give one
    // Not those that work on the world map: they are used there, and `action` is called before the way begins.
    bool CanUseActiveSkill(const Skill& activeSkill, Action action);
    int useSkillParms = 0;  // how many were wounded at that check
    using UseResult = Ref<Msg::UsePlayerActiveSkillResult>;
    void UseActiveSkill(int skillId, Delegate<void(const UseResult&)> action);
    bool IsUsingSkill() const;  // the server has not answered yet

    void InitAddServerMsgHandler() override;

private:
    template <class Row>
    static int PlaceIn(const Tree<Row>& tree, int key) {
        const auto column = tree.find(key);
        return column == tree.end() ? -1 : static_cast<int>(std::distance(tree.begin(), column));
    }
    template <class Row>
    static void SortColumns(Tree<Row>& tree) {
        for (auto& [key, rows] : tree) std::ranges::sort(rows, {}, [](const Row& row) { return row->GetID(); });
    }

    void ReceiveTechInfo(const Msg::TechInfo& info);
    void ReceiveTechnologyInfo(const Ref<Msg::TechnologyInfo>& info);
    void InitTrainList() const;
    static void NotifyFinishUpgradingTech(int blockId, int techid);
    void ReceiveTalentInfo(const Msg::TalentInfo& info);
    void ReceiveActiveSkillCdInfo(const Msg::PlayerActiveSkillCDS& times);
    int LevelOn(int page, int talent) const;

    OrderedMap<std::string, int32_t> allBuff;
    Ref<Msg::TechnologyInfo> technology;
    Tree<Tech> Teches;
    std::vector<Column<Tech>> currentTeches;
    std::vector<int> ints;

    std::map<int, Tree<Talent>> StrategysAll;
    int lastTree_ = 0;
    int curPage_ = -1, curTalentPageId = 0;
    std::map<int, Ref<Msg::TalentPage>> telentPageInfos;
    OrderedMap<int32_t, int32_t> PlayerActiveSkillCd;  // when each skill was last used
    int usedSkill_ = 0;                                // in the latest request
};
