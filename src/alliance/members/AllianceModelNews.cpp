// The part of AllianceModel about the log of an alliance, and its flag.
#include "alliance/members/AllianceModel.h"
#include "engine/data/WholeNumber.h"
#include "gds/ItemNew.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueEvent.h"
#include "gds/LeagueFlag.h"
#include "net/ServerRequests.h"
#include "rules/AllianceRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"

namespace {

int ToNumber(std::string_view text) { return ParseWhole(text).value_or(0); }

template <class Table>
auto RowsOfType(Table& table, int type) {
    std::vector<decltype(table.GetDataByID(0))> rows;
    for (const auto& [id, row] : table.GetAllDataDict())
        if (row->GetType() == type) rows.push_back(row);
    return rows;
}

void AskForLog(int64_t allianceId, Delegate<void(const Ref<Msg::AllianceLogsResult>&)> arrived) {
    FetchFromServer<Msg::AllianceLogsResult>(Msg::AllianceLogs{.allianceId = allianceId}, std::move(arrived));
}

std::string Sentence(const Msg::AllianceLogInfo& entry) {
    const auto row = LeagueEventManager::Instance()->GetDataByID(entry.id);
    if (!row) return "";
    Values words = PlainWords(entry.key);
    // In entries about promotions, demotions and orders, the third parameter of the text is the id of a rank or an
    // item. It is replaced by the name.
    if (entry.key.size() > 2) {
        if (entry.id == AllianceEventId::Promoted || entry.id == AllianceEventId::Demoted)
            words[2] = AllianceModel::GetAllianceJob(ToNumber(entry.key[2]));
        if (const auto item = ItemNewManager::Instance()->GetDataByID(ToNumber(entry.key[2]));
            entry.id == AllianceEventId::Ordered && item)
            words[2] = LocalizationMgr::GetTextForKey(item->GetName());
    }
    return LocalizationMgr::GetTextForKey(row->GetDes(), words);
}

}  // namespace

// ---- News ----

void AllianceModel::GeAllianceLogs(int64_t allianceId, Answer<News> arrived) {
    AskForLog(allianceId, [arrived](const auto& answer) { arrived(AllianceLogsList(answer->infos)); });
}

void AllianceModel::GeAllianceLogs(int64_t allianceId, Answer<std::string> arrived) {
    AskForLog(allianceId, [arrived](const auto& answer) { arrived(AllianceLogs(answer->infos)); });
}

AllianceModel::News AllianceModel::AllianceLogsList(const Log& log) {
    News news;
    for (const auto& entry : log) news.push_back({Sentence(*entry), entry->time});
    std::ranges::stable_sort(news, std::greater(), &AllianceNewsData::Times);
    return news;
}

std::string AllianceModel::AllianceLogs(const Log& log) {
    std::string text;
    for (const char* between = ""; const auto& entry : log) text += std::exchange(between, "\n") + Sentence(*entry);
    return text;
}

// ---- The flag ----

std::vector<int> AllianceModel::SplitLogo(std::string_view logo) {
    std::vector<int> parts;
    for (const auto part : std::views::split(logo, '_')) parts.push_back(ToNumber({part.begin(), part.end()}));
    return parts;
}

int AllianceModel::GetLogoIdByIndex(int part) const {
    const std::vector<int> parts = SplitLogo(allianceInfo->logo);
    return part >= 0 && part < std::ssize(parts) ? parts[part] : 0;
}

void AllianceModel::InitFlag() {
    LeagueFlagBottoms = RowsOfType(*LeagueFlagManager::Instance(), FlagPartId::Bottom);
    LeagueFlagPattems = RowsOfType(*LeagueFlagManager::Instance(), FlagPartId::Pattern);
    LeagueFlagColorBottoms = RowsOfType(*LeagueColorManagerManager::Instance(), FlagPartId::Bottom);
    LeagueFlagColorPattems = RowsOfType(*LeagueColorManagerManager::Instance(), FlagPartId::Pattern);
}

void AllianceModel::SetAllianceLogo(const std::string& logo, Action done) {
    SendOrder(Msg::SetAllianceLogo{.logo = logo}, std::move(done));
}
