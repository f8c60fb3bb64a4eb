#pragma once
#include "gds/LibiaryTech.h"
#include "gds/PlayerActiveSkill.h"
#include "gds/PlayerTech.h"
#include "net/BaseModel.h"
#include "rules/EffectId.h"

struct JobOperation;

// The state of a technology.
enum class TechState {
    Locked,
    Open,     // the technology's next level can be researched
    Learned,  // has at least one level, but the next one needs a higher laboratory
    Running,
    Complete,
};

// What an active skill does, given by the first of its effects.
enum class SkillKind {
    None = 0,
    Breakthrough = EffectId::CutTechTime,  // finishes the running research at once
    Stamina = EffectId::StaminaOfSkill,
    HiddenStores = EffectId::HiddenStores,
    Interference = EffectId::Interference,
    Homecoming = EffectId::Homecoming,  // calls back all marches
    Volunteers = EffectId::Volunteers,
    Harvest = EffectId::Harvest,
    Emergency = EffectId::Emergency,  // takes wounded soldiers out of the hospital
};
SkillKind KindOf(const Ovren::GDS::PlayerActiveSkill& skill);

// The researched technologies, the running research, and the player's strategies. These are talents on several plans,
// of which one is in use. They cost points, which the player gets with each new player level. Some talents bring active
// skills.
class TechModel : public BaseModel {
public:
    using Tech = Ref<Ovren::GDS::LibiaryTech>;
    using Talent = Ref<Ovren::GDS::PlayerTech>;
    using Skill = Ref<Ovren::GDS::PlayerActiveSkill>;
    using Action = Delegate<void()>;  // called after the server has accepted the request

    // The technologies or talents of a tree by their column, from left to right. In a column they are ordered by id.
    template <class Row>
    using Tree = std::map<int, std::vector<Row>>;
    template <class Row>
    using Column = std::pair<int, std::vector<Row>>;

    // ---- Research (TechModel.cpp)

    // The levels of the technologies and the running research; nothing until the server has sent them.
    const Ref<Msg::TechnologyInfo>& Technology() const { return technology; }
    int GetCurrentTechLevelById(int id) const;
    static int GetMaxLevel(const Ovren::GDS::LibiaryTech& tech);
    TechState GetState(const Ovren::GDS::LibiaryTech& tech) const;
    bool IsAllResearched() const;
    // Returns whether the next level can be researched, even if the laboratory is busy now.
    bool IsResearchable(const Ovren::GDS::LibiaryTech& tech) const;
    static int GetLibraryBlock();  // block of the laboratory; -1 if there is none
    static int GetLibraryLevel();  // level of the laboratory; 0 if there is none
    static Ref<JobOperation> GetLibraryJob();

    int CurrentStudyTechId() const;  // id of the technology that is being researched; 0 if there is none
    int CurrentStudyStudyEndSec() const;
    int GetStudyTimeLeft() const;  // seconds until the running research ends; below 1: none is running
    int GetNextLevelTime(const Ovren::GDS::LibiaryTech& tech) const;  // seconds that research of the next level takes

    // Builds the tree of this group of technologies, with a column for each laboratory level that unlocks some of them.
    void InitTechTree(int type);
    const Tree<Tech>& GetAllLibiaryTechesCurrentType();
    const std::vector<Column<Tech>>& GetCurrentTeches() const { return currentTeches; }
    Column<Tech> GetTechListByIndex(int index) const;
    std::vector<Tech> GetTechListByLevel(int level) const;
    int GetPreAxisX(int key) const { return PlaceIn(Teches, key); }
    bool IsNextLibiaryOpen(int index) const;

    void CalculationCanUpgrade();
    // Returns the technologies that could be researched at the last call of CalculationCanUpgrade, the lowest levels
    // first.
    const std::vector<int>& GetCanUpgrade() const { return ints; }
    int IsCanGetMoreQueueCount() const;  // id of the next technology that allows one more march; 0: none
    static std::string GetTechGroupName(int group);

    // Orders the research; with `usemoney`, the server finishes it at once for diamonds. With `isFree`, the waiting
    // overlay appears at once.
    void ResearchTech(int techId, bool usemoney, bool isFree);
    void CancelResearchTech(Action action = {}) const;
    // Finishes the research: free in its last minutes, otherwise for diamonds.
    void InstantUpgradingTech(int techId, int blockId, Action action = {});

    // What the button beside the running research does: nothing, finish the research for free, ask the alliance for
    // help, or open the choice of items.
    enum class SpeedUp { Nothing, Free, Allies, Items };
    SpeedUp GetSpeedUp() const;
    std::string GetSpeedUpName() const;
    SpeedUp SpeedUpResearch();  // runs the button's action and returns it

    // ---- Talents (TechModelStrategy.cpp). Changes are kept here until a plan is saved.

    void InitStrategyTree();
    const Tree<Talent>& GeStrategyByType(int type);
    // Returns the index of the tree's column whose talents have this value of PosX in their table. The tree is the one
    // that GeStrategyByType returned last.
    int GetStrategyPreAxisX(int key) const;

    int GetCurrentPageId() const { return curPage_; }  // the plan in use; -1: not known yet
    int GetCurResidueTalent(int curPage) const;        // unspent points of this plan
    int GetLastStrategyValue() const;                  // the player's points minus those spent on all plans
    int GetTypeUseStrategy(int page, int type) const;  // points that the plan spends on this tree
    bool ResetBtnGray(int page) const;                 // whether the plan has points to take back

    void TalentPage(int page) { curTalentPageId = page; }  // selects the plan that the functions below read
    int GetStrategyLevleById(int key) const { return LevelOn(curTalentPageId, key); }
    int GetCurPageStrategyValueByType(int type) const { return GetTypeUseStrategy(curTalentPageId, type); }
    int GetStrategyValue() const { return GetCurResidueTalent(curTalentPageId); }
    static bool GetIsNeedPreStrgory(int id);
    int GetIsCanUnlock(int id) const;  // fulfilled ways to unlock the talent, minus 1; below 0: locked
    void StudyStrategy(int id, int level);

    std::set<int> NeedSet;  // plans that have been changed and not saved
    void SetTalentPage(int page, bool isReset, Action action = {});
    // Sends changed plans, unless the window of strategies is open: it sends them when it closes.
    void SaveTalentPages();
    void ResetStrategy(int page, Action action);
    void UseTalentPage(int page, Action action);

    // ---- Active skills, which the player uses with a tap

    enum class SkillState { Ready, InEffect, CoolingDown };
    struct SkillTime {
        SkillState state = SkillState::Ready;
        int left = 0;  // seconds until the effect or the cooldown ends
    };
    SkillTime GetActiveSkillCd(int skilId) const;
    SkillTime GetActiveSkillCd(const Talent& tech) const { return GetActiveSkillCd(tech->GetPlayerActiveSkill()); }
    std::vector<Talent> GetActiveSkill() const;  // the talents that bring an active skill
    // Returns whether the request for the skill can be sent now. If the skill acts on the world map, returns false,
    // calls `action` and opens the map, where the skill is then used. If the skill would have no effect, returns false
    // and shows a notice.
    bool CanUseActiveSkill(const Skill& activeSkill, Action action);
    int useSkillParms = 0;  // number of wounded soldiers when the player last used the skill that heals them
    using UseResult = Ref<Msg::UsePlayerActiveSkillResult>;
    void UseActiveSkill(int skillId, Delegate<void(const UseResult&)> action);
    bool IsUsingSkill() const;  // whether the server's answer to a used skill is still missing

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
    OrderedMap<int32_t, int32_t> PlayerActiveSkillCd;  // time of the last use of each active skill, by its id
    int usedSkill_ = 0;                                // id of the skill in the latest request to use one
};
