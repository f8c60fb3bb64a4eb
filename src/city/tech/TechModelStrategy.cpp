#include "city/tech/TechModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/PlayerLevel.h"
#include "msg/talent.h"
#include "msg/tech.h"
#include "net/AskServer.h"
#include "net/ModelManager.h"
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

int SumOf(const OrderedMap<int32_t, int32_t>& points) {
    int sum = 0;
    for (const auto& [talent, level] : points) sum += level;
    return sum;
}

}  // namespace

// ---- Plans

void TechModel::ReceiveTalentInfo(const Msg::TalentInfo& info) {
    curPage_ = info.CurPage;
    for (const auto& page : info.Pages)
        if (!NeedSet.contains(page->PageId)) telentPageInfos[page->PageId] = page;  // else it would undo the changes
    NotifyUI();
}

int TechModel::GetCurrentPageId() const { return curPage_; }

int TechModel::GetStrategyLevleById(int page, int talent) const {
    const auto found = telentPageInfos.find(page);
    const int32_t* level = found == telentPageInfos.end() ? nullptr : found->second->Points.Find(talent);
    return level ? *level : 0;
}

int TechModel::GetTypeUseStrategy(int page, int type) const {
    int spent = 0;
    for (const Talent& talent : GeStrategyByType(type)) spent += GetStrategyLevleById(page, talent->GetID());
    return spent;
}

int TechModel::GetCurResidueTalent(int page) const {
    const auto found = telentPageInfos.find(page);
    return TotalPoints() - (found == telentPageInfos.end() ? 0 : SumOf(found->second->Points));
}

// One of those before it has to be complete.
bool TechModel::GetIsCanUnlock(int page, const Ovren::GDS::PlayerTech& talent) const {
    const auto& before = talent.GetPrePlayerTech();
    return before.empty() || std::ranges::any_of(before, [&](int id) {
               const Talent needed = PlayerTechManager::Instance()->GetDataByID(id);
               return !needed || GetStrategyLevleById(page, id) >= needed->GetMaxLevel();
           });
}

bool TechModel::ResetBtnGray(int page) const {
    const auto found = telentPageInfos.find(page);
    return found != telentPageInfos.end() && !found->second->Points.empty();
}

std::vector<TechModel::Talent> TechModel::GeStrategyByType(int type) {
    std::vector<Talent> talents;
    for (const auto& [id, talent] : PlayerTechManager::Instance()->GetAllDataDict())
        if (talent->GetType() == type) talents.push_back(talent);
    return talents;
}

// ---- Changing them

void TechModel::StudyStrategy(int page, int talent, int level) {
    const auto found = telentPageInfos.find(page);
    auto changed = found == telentPageInfos.end() ? Msg::TalentPage{.PageId = page} : *found->second;
    changed.Points.Set(talent, level);
    telentPageInfos[page] = MakeRef<Msg::TalentPage>(std::move(changed));
    NeedSet.insert(page);
}

void TechModel::SetTalentPage(int page) {
    if (!NeedSet.contains(page)) return;
    SendPage(telentPageInfos[page], {});
}

void TechModel::ResetStrategy(int page, Action action) {
    if (!ResetBtnGray(page)) return;
    const auto empty = MakeRef<Msg::TalentPage>(Msg::TalentPage{.PageId = page});
    SendPage(empty, [empty, action] {
        Model<TechModel>()->telentPageInfos[empty->PageId] = empty;
        UIManager::ShowNoticeByLangueKey("Tips.StrategySkill");
        action();
    });
}

// It counts as changed until the server has it.
void TechModel::SendPage(const Ref<Msg::TalentPage>& page, Action action) {
    AskServer(RouteName::TalentPage, *page, [page, action] {
        Model<TechModel>()->NeedSet.erase(page->PageId);
        action();
        OvrenEventManager::SendMessage(EventName::UpdateStrategyInfo, page->PageId);
    });
}

void TechModel::UseTalentPage(int page, Action action) {
    AskServer(RouteName::UseTalentPage, Msg::UseTalentPage{.Page = page}, std::move(action));
}

// ---- Skills

void TechModel::ReceiveActiveSkillCdInfo(const Msg::PlayerActiveSkillCDS& times) {
    PlayerActiveSkillCd = times.UsedTimes;
    OvrenEventManager::SendMessage(EventName::ChangeBuff);
}

std::vector<TechModel::Talent> TechModel::GetActiveSkill() {
    std::vector<Talent> talents;
    for (int tree = 1; tree <= kTrees; ++tree)
        for (const Talent& talent : GeStrategyByType(tree))
            if (talent->GetPlayerActiveSkill() > 0) talents.push_back(talent);
    return talents;
}

TechModel::SkillTime TechModel::GetActiveSkillCd(int skillId) const {
    const int32_t* used = PlayerActiveSkillCd.Find(skillId);
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(skillId);
    if (!used || !skill) return {};
    const int64_t now = OvrenUtils::GetCurrentSeverTime(), ends = int64_t{*used} + skill->GetLastTime(),
                  ready = ends + skill->GetCoolDown();
    if (now < ends) return {SkillState::InEffect, static_cast<int>(ends - now)};
    if (now < ready) return {SkillState::CoolingDown, static_cast<int>(ready - now)};
    return {};
}

void TechModel::UseActiveSkill(int skillId, Delegate<void(const UseResult&)> action) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        RouteName::UsePlayerActiveSkill, Msg::UsePlayerActiveSkill{.SkillId = skillId},
        [action](const UseResult& answer) {
            if (answer->errorCode >= 1) return OvrenUtils::ErrorCodeShow(answer->errorCode);
            action(answer);
        },
        /*isBlock=*/true);
}
