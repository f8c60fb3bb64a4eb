#include "alliance/kingdom/PlanetBattleModel.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityModel.h"
#include "gds/ActivityCenter.h"
#include "gds/LeagueBuilding.h"
#include "gds/NoticeInfo.h"
#include "rules/NoticeId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"
#include "ui/windows/MarQueesUI.h"

namespace {

constexpr int kFreeTextPriority = -1, kKickPriority = 999, kKickRepeats = 99;

// Returns the number at this place; 0 if the argument is missing or isn't a number.
int64_t NumberAt(const std::vector<std::string>& arguments, size_t place) {
    int64_t number = 0;
    if (place < arguments.size())
        std::from_chars(arguments[place].data(), arguments[place].data() + arguments[place].size(), number);
    return number;
}

}  // namespace

void ActivityModel::ReceiveMarQueesInfo(const Msg::PaoMaDengS2C& message) {
    if (message.id == NoticeId::NewKing && !message.args.empty())
        PlanetBattleModel::Celebrate(AsPlainText(message.args.front()));
    MarQueesEntity notice{kFreeTextPriority, message.args.empty() ? "" : message.args.back()};
    if (message.id < NoticeId::FirstFreeText) {
        const auto row = NoticeInfoManager::Instance()->GetDataByID(message.id);
        if (!row) return;
        notice = {row->Getpriority(), GetNoticeContent(message.id, message.args)};
    }
    marQueesList.push_back(MakeRef<MarQueesEntity>(std::move(notice)));
    std::ranges::stable_sort(marQueesList, {}, [](const auto& waiting) { return waiting->priority; });
    OvrenEventManager::SendMessage(EventName::ShowMarQuees);
}

std::string ActivityModel::GetNoticeContent(int id, const std::vector<std::string>& objs) const {
    const auto row = NoticeInfoManager::Instance()->GetDataByID(id);
    if (!row) return "";
    const auto subject = static_cast<int>(NumberAt(objs, 0));
    if (id == NoticeId::ActivityEnds) {
        const auto activity = ActivityCenterManager::Instance()->GetDataByID(subject);
        const auto listed = GetActivityInfo(subject);
        const std::string title = activity ? Word(activity->GetActivityTitle()) : listed ? listed->title : "";
        if (title.empty()) return "";
        const auto remaining = static_cast<int>(NumberAt(objs, 1) - OvrenUtils::GetCurrentSeverTime());
        return remaining <= 0 ? Word("NoticeInfo2040", {title})
                              : Word(row->GetContents(), {title, OvrenUtils::GetHoursString(remaining)});
    }
    Values parameters = PlainWords(objs);
    if (id == NoticeId::AllianceBuilding && !parameters.empty())
        if (const auto building = LeagueBuildingManager::Instance()->GetDataByID(subject))
            parameters[0] = Word(building->GetLeagueBuildingName());
    return Word(row->GetContents(), parameters);
}

Ref<MarQueesEntity> ActivityModel::GetMarQueesEntity() {
    if (marQueesList.empty()) return nullptr;
    const auto next = marQueesList.front();
    marQueesList.pop_front();
    return next;
}

void ActivityModel::ShowFtueServerUnderWay() {
    marQueesList.assign(kKickRepeats, MakeRef(MarQueesEntity{kKickPriority, Word("Kickplayer_2")}));
    OvrenEventManager::SendMessage(EventName::ShowMarQuees);
}
