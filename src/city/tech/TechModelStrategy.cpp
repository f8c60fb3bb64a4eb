#include "city/tech/SkillShow.h"
#include "city/tech/TechModel.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/PlayerLevel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kTrees = 2;

int TotalPoints() {
    const int level = Model<PlayerInfoModel>()->GetPlayerInfo()->level;
    if (const auto row = PlayerLevelManager::Instance()->GetDataByID(level)) return row->GetTotalTalent();
    OvrenDebug::LogError(fmt::format("{}不存在于表格：PlayerLevel", level));
    return level;
}

int SpentOn(const Msg::TalentPage& page) {
    int sum = 0;
    for (const auto& [talent, level] : page.Points) sum += level;
    return sum;
}

std::vector<int32_t> TalentsBefore(int id) {
    const auto talent = PlayerTechManager::Instance()->GetDataByID(id);
    return talent ? talent->GetPrePlayerTech() : std::vector<int32_t>();
}

}  // namespace

// ---- The trees

void TechModel::InitStrategyTree() {
    StrategysAll.clear();
    for (const auto& [id, talent] : PlayerTechManager::Instance()->GetAllDataDict())
        if (talent->GetType() >= 1 && talent->GetType() <= kTrees)
            StrategysAll[talent->GetType()][talent->GetPosX()].push_back(talent);
    for (auto& [type, tree] : StrategysAll) SortColumns(tree);
    lastTree_ = kTrees;
}

const TechModel::Tree<TechModel::Talent>& TechModel::GeStrategyByType(int type) {
    lastTree_ = type;
    return StrategysAll[type];
}

int TechModel::GetStrategyPreAxisX(int key) const {
    const auto tree = StrategysAll.find(lastTree_);
    return tree == StrategysAll.end() ? -1 : PlaceIn(tree->second, key);
}

// ---- Plans

void TechModel::ReceiveTalentInfo(const Msg::TalentInfo& info) {
    curPage_ = info.CurPage;
    for (const auto& page : info.Pages)
        // Keeps a plan with unsaved changes, because the push would undo them.
        if (!NeedSet.contains(page->PageId)) telentPageInfos[page->PageId] = page;
}

int TechModel::LevelOn(int page, int talent) const {
    const auto found = telentPageInfos.find(page);
    const int32_t* level = found == telentPageInfos.end() ? nullptr : found->second->Points.Find(talent);
    return level ? *level : 0;
}

int TechModel::GetTypeUseStrategy(int page, int type) const {
    const auto tree = StrategysAll.find(type);
    if (tree == StrategysAll.end()) return 0;
    int spent = 0;
    for (const auto& [column, talents] : tree->second)
        for (const Talent& talent : talents) spent += LevelOn(page, talent->GetID());
    return spent;
}

int TechModel::GetCurResidueTalent(int curPage) const {
    const auto found = telentPageInfos.find(curPage);
    return TotalPoints() - (found == telentPageInfos.end() ? 0 : SpentOn(*found->second));
}

int TechModel::GetLastStrategyValue() const {
    int left = TotalPoints();
    for (const auto& [id, page] : telentPageInfos) left -= SpentOn(*page);
    return left;
}

bool TechModel::GetIsNeedPreStrgory(int id) {
    return std::ranges::any_of(TalentsBefore(id), [](int before) { return before > 0; });
}

// Returns the number of fulfilled ways to unlock the talent, minus 1. Each talent that leads to it is such a way, and
// is fulfilled at its highest level.
int TechModel::GetIsCanUnlock(int id) const {
    const auto isOpen = [this](int before) {
        const Talent needed = PlayerTechManager::Instance()->GetDataByID(before);
        return before == 0 || (needed && GetStrategyLevleById(before) >= std::max(1, needed->GetMaxLevel()));
    };
    return static_cast<int>(std::ranges::count_if(TalentsBefore(id), isOpen)) - 1;
}

bool TechModel::ResetBtnGray(int page) const {
    const auto found = telentPageInfos.find(page);
    return found != telentPageInfos.end() && !found->second->Points.empty();
}

// ---- Changing talents

void TechModel::StudyStrategy(int id, int level) {
    auto& page = telentPageInfos[curTalentPageId];
    page = MakeRef<Msg::TalentPage>(page ? *page : Msg::TalentPage{.PageId = curTalentPageId});
    page->Points.Set(id, level);
    NeedSet.insert(curTalentPageId);
}

// Sends the changed plan. Changes that the player makes before the answer arrives need another request.
void TechModel::SetTalentPage(int page, bool isReset, Action action) {
    const auto found = telentPageInfos.find(page);
    if (found == telentPageInfos.end()) return;
    const auto saved = [page, isReset, action] {
        if (isReset) UIManager::ShowNoticeByLangueKey("Tips.StrategySkill");
        OvrenEventManager::SendMessage(EventName::UpdateStrategyInfo, page);
        action();
    };
    NeedSet.erase(page);
    SendOrder({RouteName::TalentPage, isReset ? Msg::TalentPage{.PageId = page} : *found->second}, {this, saved},
              {this, [this, page] { NeedSet.insert(page); }});
}

void TechModel::SaveTalentPages() {
    if (UIManager::IsHasBaseUi(UIName::UI_Strategy)) return;  // the window of strategies saves the plans when it closes
    for (const int page : std::set(NeedSet)) SetTalentPage(page, /*isReset=*/false);
}

void TechModel::ResetStrategy(int page, Action action) {
    if (!ResetBtnGray(page)) return;
    SetTalentPage(page, /*isReset=*/true, [this, page, action] {
        telentPageInfos.erase(page);
        action();
    });
}

void TechModel::UseTalentPage(int page, Action action) {
    const auto agreed = [this, page, action] {
        curPage_ = page;  // doesn't wait for the server's push about the new plan
        action();
    };
    SendOrder(Msg::UseTalentPage{.Page = page}, {this, agreed});
}

// ---- Skills

SkillKind KindOf(const Ovren::GDS::PlayerActiveSkill& skill) {
    const auto& effects = skill.GetEffect();
    return effects.empty() || effects[0].empty() ? SkillKind::None : static_cast<SkillKind>(effects[0][0]);
}

void TechModel::ReceiveActiveSkillCdInfo(const Msg::PlayerActiveSkillCDS& times) {
    PlayerActiveSkillCd = times.UsedTimes;
    OvrenEventManager::SendMessage(EventName::ChangeBuff);
}

std::vector<TechModel::Talent> TechModel::GetActiveSkill() const {
    std::vector<Talent> active;
    for (const auto& [type, tree] : StrategysAll)
        for (const auto& [column, talents] : tree)
            std::ranges::copy_if(talents, std::back_inserter(active),
                                 [](const Talent& talent) { return talent->GetPlayerActiveSkill() > 0; });
    return active;
}

TechModel::SkillTime TechModel::GetActiveSkillCd(int skilId) const {
    const int32_t* used = PlayerActiveSkillCd.Find(skilId);
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(skilId);
    if (!used || !skill) return {};
    const int64_t now = OvrenUtils::GetCurrentSeverTime(), ends = int64_t{*used} + skill->GetLastTime(),
                  ready = ends + skill->GetCoolDown();
    if (now < ends) return {SkillState::InEffect, static_cast<int>(ends - now)};
    if (now < ready) return {SkillState::CoolingDown, static_cast<int>(ready - now)};
    return {};
}

bool TechModel::CanUseActiveSkill(const Skill& activeSkill, Action action) {
    switch (KindOf(*activeSkill)) {
        case SkillKind::HiddenStores:
        case SkillKind::Interference:
        case SkillKind::Homecoming: SkillShow::Instance()->UseSkillAfterEffect(activeSkill, action); return false;
        case SkillKind::Emergency:
            useSkillParms = TroopModel::CountOf(Model<TroopModel>()->GetWoundedSoiders());
            if (useSkillParms < 1) UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt2");
            return useSkillParms > 0;
        default: return true;
    }
}

void TechModel::UseActiveSkill(int skillId, Delegate<void(const UseResult&)> action) {
    const auto answered = [action](const UseResult& answer) {
        answer->errorCode < 1 ? action(answer) : OvrenUtils::ErrorCodeShow(answer->errorCode);
    };
    usedSkill_ = skillId;
    SendUnlessPending<UseResult>(Msg::UsePlayerActiveSkill{.SkillId = skillId}, answered);
}

bool TechModel::IsUsingSkill() const { return IsAskedTwice(Msg::UsePlayerActiveSkill{.SkillId = usedSkill_}); }
