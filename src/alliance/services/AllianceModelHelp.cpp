// The part of AllianceModel about help, with which members of an alliance shorten the time of each other's work.
#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueHelpEvent.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "social/mail/MailArgs.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

Ref<Ovren::GDS::BuildingLevel> LevelRow(int id) { return BuildingLevelManager::Instance()->GetDataByID(id); }

std::string NameOfBuilding(const Ovren::GDS::BuildingLevel& level) {
    const auto type = BuildingInfoModel::GetBuildingTypeForId(level.GetType());
    return type ? LocalizationMgr::GetTextForKey(type->GetName()) : "";
}

std::string TextOfWork(JobType::Id type) {
    switch (type) {
        case JobType::Upgrading_Build: return "UI.HelpUpgradeBuilding";
        case JobType::Upgrading_Tech: return "UI.LeagueHelpTechnology";
        case JobType::Treatment: return "UI.LeagueHelpTreat";
        default: return "";
    }
}

}  // namespace

// ---- Asking other members for help ----

bool AllianceModel::IsJobCanCallHelp(int blockId) const {
    const auto job = IsInAlliance() ? Model<JobModel>()->GetJobOperationByBlockId(blockId) : nullptr;
    return job && JobModel::IsJobCanCallHelp(*job);
}

static void RefreshBubblesOf(int blockId) {
    Model<BuildingInfoModel>()->DoSameBuildAction(
        blockId, [](int block) { OvrenEventManager::SendMessage(EventName::RefreshBuildTips, block); });
}

void AllianceModel::AddAllianceHelp(int blockId, int buildId, int jobType, Action refused) {
    const Msg::AddAllianceHelp request{.buildingId = buildId, .blockId = blockId, .type = jobType};
    const auto sent = [blockId] {
        UIManager::ShowNoticeByLangueKey("Tips.HasBeenSentHelp");
        RefreshBubblesOf(blockId);
    };
    SendOrder(request, sent, std::move(refused));
}

void AllianceModel::CallHelpForJob(int blockId) {
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(blockId);
    if (!job) return;
    job->HelpId = std::to_string(blockId);
    AddAllianceHelp(job->blockId, job->id, static_cast<int>(job->jobType), [job, blockId] {
        job->HelpId.clear();
        RefreshBubblesOf(blockId);
    });
}

// Refreshes the open lists of requests for help. If a member has helped the player, also shows a notice with the
// member's name.
void AllianceModel::SetHelpTips(const Msg::AllianceHelpTip& tip) {
    ScheduleListRefresh();
    if (tip.tipKeys.empty() || !UIManager::Instance()) return;
    const MailArgs words(tip.tipKeys);
    const auto level = LevelRow(words.Id(1));
    UIManager::ShowNoticeByLangueKey("Balloon.AllianceHelp", {words[0], level ? NameOfBuilding(*level) : ""});
}

// ---- Lists of requests for help ----

void AllianceModel::AskHelpList(Action arrived) {
    const auto take = [this, arrived](const Ref<Msg::AllianceHelpListResult>& list) {
        InitHelps(*list);
        arrived();
    };
    FetchFromServer<Msg::AllianceHelpListResult>(Msg::AllianceHelpList{}, {this, take});
}

void AllianceModel::InitHelps(const Msg::AllianceHelpListResult& list) {
    AllianceNeedHelpInfos.clear();
    AllianceHelpOherInfos.clear();
    for (const Help& request : list.helps)
        (Model<PlayerInfoModel>()->IsMe(request->uid) ? AllianceNeedHelpInfos : AllianceHelpOherInfos)
            .push_back(request);
}

void AllianceModel::IsNeedHelpOther() {
    if (!IsInAlliance()) return;
    AskHelpList({this, [this] {
                     if (!AllianceHelpOherInfos.empty()) HelpOther(true);
                 }});
}

void AllianceModel::ShowAllianceHelpOtherTips(const Msg::AllianceCanHelp& push) { HelpOther(push.help); }

// Shows or hides the bubble over the alliance hall which says that other members need help.
void AllianceModel::HelpOther(bool isNeeded) {
    if (isNeeded && !IsInAlliance()) return;
    isShowHelpOtherTips = isNeeded;
    RefreshWarShipTipsStatus();
}

std::string AllianceModel::GetHelpDesc(int jobType, const Values& parameters) {
    const std::string key = TextOfWork(static_cast<JobType::Id>(jobType));
    return key.empty() ? "" : Word(key, parameters);
}

std::string AllianceModel::DescribeHelp(const Msg::AllianceHelpInfo& request) {
    if (request.type == JobType::AidEvent) {
        const auto event = LeagueHelpEventManager::Instance()->GetDataByID(request.buildingId);
        return event ? Word(event->GetEventName()) : "--";
    }
    if (const auto level = LevelRow(request.buildingId))
        return GetHelpDesc(request.type, {level->GetLevel(), NameOfBuilding(*level)});
    return request.buildingId == -1 ? GetHelpDesc(request.type, {}) : "--";
}

// ---- Helping other members ----

// Returns the names of the members who wait for help, without repetitions: the first three, and how many others there
// are.
std::string AllianceModel::NamesOfHelped() const {
    constexpr size_t kShown = 3;
    std::vector<std::string> names;
    for (const Help& request : AllianceHelpOherInfos)
        if (std::ranges::count(names, request->name) == 0) names.push_back(request->name);
    const size_t others = names.size() - std::min(names.size(), kShown);
    names.resize(names.size() - others);
    return fmt::format("{}{}", fmt::join(names, ", "), others > 0 ? fmt::format(" +{}", others) : "");
}

// Helps another member. The request for help then leaves the list, even if the server has refused.
void AllianceModel::HelpOher(const Help& request, Action done) {
    const auto drop = [this, request, done] {
        std::erase_if(AllianceHelpOherInfos, [&](const Help& other) { return other->ID == request->ID; });
        if (AllianceHelpOherInfos.empty()) {
            RemoveAllianceRedPoint(AllianceRedPointType::Help);
            HelpOther(false);
        }
        done();
    };
    const auto thank = [request, drop] {
        AudioManager::PlayFrequent("help_given");
        // An aid event has no work that could be done sooner.
        const bool isWork = request->type != JobType::AidEvent;
        UIManager::ShowNoticeByLangueKey(isWork ? "Tips.HelpWithWork" : "Tips.HelpThisLeagueMember",
                                         {request->name, DescribeHelp(*request)});
        drop();
    };
    SendOrder(Msg::AllianceHelp{.id = request->ID}, {this, thank}, {this, drop});
}

void AllianceModel::AllianceHelpAll(Action done) {
    // By the time of the response, a push may have changed the list.
    const auto thank = [this, done, names = NamesOfHelped()] {
        AudioManager::PlayFrequent("help_given");
        AllianceHelpOherInfos.clear();
        done();
        UIManager::ShowNoticeByLangueKey(names.empty() ? "Tips.HelpAllLeagueMember" : "Tips.HelpThisLeagueMember",
                                         {names});
        HelpOther(false);
        RemoveAllianceRedPoint(AllianceRedPointType::Help);
    };
    const auto refused = [this] { RemoveAllianceRedPoint(AllianceRedPointType::Help); };
    SendOrder(Msg::AllianceHelpAll{}, {this, thank}, {this, refused});
}

// ---- Events for which the player needs allies ----

void AllianceModel::InitAllianceAidEventList(const Ref<Msg::AllianceAidEventList>& list) {
    AidEventList = list;
    NotifyUI();
    // The bubble over the alliance hall shows the events that need the help of allies. If the player has no alliance,
    // the bubble is only updated when the list is empty, so that it disappears.
    if (IsInAlliance() || !HasAidEvents()) RefreshWarShipTipsStatus();
}

// Asks allies for help with an event. The server's next push removes the event from the list. The response is checked
// here, because the shared callback IfAgreed takes negative error codes for success.
void AllianceModel::RequestAidEnvent(const std::string& helpId) {
    SendUnlessPending(Msg::RequestAllianceAidEvent{.helpId = helpId}, [](const Msg::Result& answer) {
        if (answer.errorCode != 0) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        UIManager::ShowNoticeByLangueKey("Tips.AllianceAid");
    });
}
