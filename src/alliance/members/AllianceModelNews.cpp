// What has happened in an alliance, and its flag.
#include "alliance/members/AllianceModel.h"
#include "gds/ItemNew.h"
#include "gds/LeagueEvent.h"
#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/text/LocalizationMgr.h"

namespace {

enum Event { kPromotion = 5, kDemotion = 6, kOrder = 8 };

int ToNumber(const std::string& text) { return std::atoi(text.c_str()); }

std::string Sentence(const Msg::AllianceLogInfo& entry) {
    const auto row = LeagueEventManager::Instance()->GetDataByID(entry.id);
    if (!row) return "";
    Values words(entry.key.begin(), entry.key.end());
    // The third word of some is a number that stands for something.
    if (entry.key.size() > 2) {
        if (entry.id == kPromotion || entry.id == kDemotion)
            words[2] = AllianceModel::GetAllianceJob(ToNumber(entry.key[2]));
        if (const auto item = ItemNewManager::Instance()->GetDataByID(ToNumber(entry.key[2]));
            entry.id == kOrder && item)
            words[2] = LocalizationMgr::GetTextForKey(item->GetName());
    }
    return LocalizationMgr::GetTextForKey(row->GetDes(), words);
}

}  // namespace

void AllianceModel::GeAllianceLogs(int64_t allianceId, Answer<std::vector<AllianceNewsData>> arrived) {
    AskServerFor<Msg::AllianceLogsResult>(
        RouteName::AllianceLogs, Msg::AllianceLogs{.allianceId = allianceId}, [arrived](const auto& answer) {
            std::vector<AllianceNewsData> news;
            for (const auto& entry : answer->infos) news.push_back({Sentence(*entry), entry->time});
            std::stable_sort(news.begin(), news.end(), [](const auto& a, const auto& b) { return a.Times > b.Times; });
            arrived(news);
        });
}

void AllianceModel::SetAllianceLogo(const std::string& logo, Action done) {
    AskServer(RouteName::SetAllianceLogo, Msg::SetAllianceLogo{.logo = logo}, std::move(done));
}
