#pragma once
#include "engine/OrderedMap.h"
#include "gds/LibiaryTech.h"
#include "gds/PlayerActiveSkill.h"
#include "gds/PlayerTech.h"
#include "net/BaseModel.h"

namespace Msg {
struct PlayerActiveSkillCDS;
struct TalentInfo;
struct TalentPage;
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

// What the laboratory has found out and is working on, and the player's strategies: talents that he chooses with the
// points of his level, on several plans of which one is in use. Some of them give him skills that he can call for.
class TechModel : public BaseModel {
public:
    using Tech = Ref<Ovren::GDS::LibiaryTech>;
    using Talent = Ref<Ovren::GDS::PlayerTech>;
    using Action = Delegate<void()>;  // once the server has agreed

    // ---- Research (TechModel.cpp)

    int GetCurrentTechLevelById(int id) const;
    static int GetMaxLevel(const Ovren::GDS::LibiaryTech& tech);
    TechState GetState(const Ovren::GDS::LibiaryTech& tech) const;
    static int GetLibraryLevel();  // 0: there is none
    bool IsStudied(int id) const { return id == 0 || GetCurrentTechLevelById(id) > 0; }

    int CurrentStudyTechId() const;  // 0: none
    int CurrentStudyStudyEndSec() const;

    static std::vector<Tech> GetTeches(int group);
    std::vector<Tech> GetCanUpgrade() const;  // what can be researched now, the lowest levels first
    int IsCanGetMoreQueueCount() const;       // the next technology that allows one more march; 0: none
    static std::string GetTechGroupName(int group);
    static bool IsGroupOpen(int group);

    static void ResearchTech(int techId, bool usemoney, Action action = {});
    static void CancelResearchTech(Action action = {});
    static void InstantUpgradingTech(Action action = {});  // for nothing in its last minutes, else for diamonds
    // The button beside the running research: for nothing, with the help of allies, or with items.
    static void SpeedUpResearch();
    static std::string GetSpeedUpName();

    // ---- Talents (TechModelStrategy.cpp). Changes are kept here until a plan is saved.

    int GetCurrentPageId() const;  // in use; -1: not known yet
    int GetStrategyLevleById(int page, int talent) const;
    int GetTypeUseStrategy(int page, int type) const;  // points that are spent on one of the trees
    int GetCurResidueTalent(int page) const;           // points that are left
    bool GetIsCanUnlock(int page, const Ovren::GDS::PlayerTech& talent) const;
    bool ResetBtnGray(int page) const;  // there is something to take back
    static std::vector<Talent> GeStrategyByType(int type);

    void StudyStrategy(int page, int talent, int level);
    void SetTalentPage(int page);  // saves it, if it has changed
    void ResetStrategy(int page, Action action);
    static void UseTalentPage(int page, Action action);

    // ---- Skills that the player calls for

    enum class SkillState { Ready, InEffect, CoolingDown };
    struct SkillTime {
        SkillState state = SkillState::Ready;
        int left = 0;  // seconds
    };
    SkillTime GetActiveSkillCd(int skillId) const;
    static std::vector<Talent> GetActiveSkill();  // the talents that give one
    using UseResult = Ref<Msg::UsePlayerActiveSkillResult>;
    static void UseActiveSkill(int skillId, Delegate<void(const UseResult&)> action);

    void InitAddServerMsgHandler() override;

private:
    void ReceiveTechnologyInfo(const Ref<Msg::TechnologyInfo>& info);
    void TellProgress(const Msg::TechnologyInfo& before) const;
    void NotifyFinishUpgradingTech(const Ref<struct JobOperation>& job);
    void ReceiveTalentInfo(const Msg::TalentInfo& info);
    void ReceiveActiveSkillCdInfo(const Msg::PlayerActiveSkillCDS& times);
    void SendPage(const Ref<Msg::TalentPage>& page, Action action);

    Ref<Msg::TechnologyInfo> technology;

    int curPage_ = -1;
    std::map<int, Ref<Msg::TalentPage>> telentPageInfos;
    std::set<int> NeedSet;                             // plans that have been changed and not saved
    OrderedMap<int32_t, int32_t> PlayerActiveSkillCd;  // when each skill was last used
};
