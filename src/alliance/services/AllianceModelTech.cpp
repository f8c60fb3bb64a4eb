// The part of AllianceModel about technologies that the members of an alliance pay for together.
#include "alliance/members/AllianceModel.h"
#include "city/screen/EffectModel.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

// Replaces the stored state before it calls `arrived`, so the callback can read the new
// technologies through the model.
void AllianceModel::GetAllianceTech(Action arrived) {
    const auto take = [this, arrived](const Ref<Msg::AllianceTecInfo>& info) {
        allianceTech = info;
        arrived();
    };
    FetchFromServer<Msg::AllianceTecInfo>(Msg::GetAllianceTech{}, {this, take});
}

void AllianceModel::OpenAllianceTech(int page) { UIManager::OpenMenuUI(UIName::UI_AllianceTech, {page}); }

void AllianceModel::SetAllianceTech(const Ref<Msg::AllianceTecInfo>& info) {
    allianceTech = info;
    NotifyUI();
}

// Returns a copy. A technology without a stored state gets one with just its ID set and the other
// fields at their defaults, so callers needn't handle a missing entry.
Msg::AllianceTech AllianceModel::GetTechState(int id) const {
    const auto tech = GetAllianceTech(id);
    return tech ? *tech : Msg::AllianceTech{.id = id};
}

const std::vector<AllianceModel::Tech>& AllianceModel::GetLeagueTechsByType(int type) {
    // Inserts an empty list only if this type has none yet, and `isNew` tells which case it is.
    // The table is therefore scanned at the first request for a type, and a type without rows
    // keeps its empty list. The map size matters only during that scan; a list already present is
    // returned as it is.
    const auto [page, isNew] = LeagueTechs.try_emplace(type);
    if (isNew)
        for (const auto& [id, tech] : LeagueTechManager::Instance()->GetAllDataDict())
            if (tech->GetTable() == type && tech->GetServerZoneID() == MapGridManager::GetMapSize())
                page->second.push_back(tech);
    return page->second;
}

bool AllianceModel::IsBuildingMissing(const Ovren::GDS::LeagueTech& tech) const {
    // A building ID of 0 or less means that the technology needs no building, so nothing can be
    // missing.
    return tech.GetPreBuilding() > 0 && !GetTheAllianceBuilding(tech.GetPreBuilding());
}

std::string AllianceModel::GetTechEffect(const Tech& tech, int level) const {
    static constexpr float kWithoutBuilding = 0.8f;
    const auto& values = tech->GetEffectValue();
    // Levels count from 1, so level 1 reads values[0]. Level 0 and levels beyond the list have no
    // value and show "0".
    if (level < 1 || level > static_cast<int>(values.size())) return "0";
    // Only a technology marked with GetBuildingEffect loses a fifth of its value while its
    // building is missing.
    const float share = tech->GetBuildingEffect() && IsBuildingMissing(*tech) ? kWithoutBuilding : 1;
    // The cast drops the fraction: a value of 33 without the building gives 26.4, shown from 26.
    return Model<EffectModel>()->GetEffectValueForType(tech->GetEffectId(),
                                                       static_cast<int>(static_cast<float>(values[level - 1]) * share));
}

// ---- Donations and the recommendation ----

void AllianceModel::DonateAllianceTech(Donation kind, const Tech& tech, Action done, Action refused) {
    // The number of the Donation value goes to the server as it is, so renumbering that enum would
    // change the meaning of the order.
    SendOrder(Msg::DonateAllianceTech{.useType = static_cast<int32_t>(kind), .techId = tech->GetID()}, std::move(done),
              std::move(refused));
}

int64_t AllianceModel::GetDonateCd() const {
    // The player recorded as the alliance's creator has no waiting time.
    if (Model<PlayerInfoModel>()->IsMe(allianceInfo->createUid)) return 0;
    // The wait runs from the last departure if there is one, otherwise from joining. With a start
    // at 1000 and a limit of 600, the result at time 1200 is 400, and at 1700 it is -100. Callers
    // must treat 0 and negative results alike, as the end of the wait.
    const int64_t since = allianceInfo->leaveTime > 0 ? allianceInfo->leaveTime : allianceInfo->joinTime;
    return since + ServerConfigManager::Instance()->GetAllianceDonateLimitTime() - OvrenUtils::GetCurrentSeverTime();
}

// Makes this the recommended technology, or cancels that. If another technology is recommended, only shows a notice.
void AllianceModel::RecommendAllianceTech(const Tech& tech, Answer<bool> done) {
    const int current = allianceTech->recommendTechId;
    // Three cases follow. With 7 recommended, choosing 7 sends 0, which cancels it; choosing 9
    // stops at the notice. With nothing recommended, choosing 9 sends 9.
    const bool isNew = tech->GetID() != current;
    if (isNew && current > 0) return UIManager::ShowNoticeByLangueKey("Tips.RecommendedPrompts");
    const int id = isNew ? tech->GetID() : 0;
    const auto show = [this, tech, id, done] {
        // Changed before `done` runs, so that a redraw from there sees the new recommendation. The
        // member is read when the answer arrives, so the ID goes into the state that the model
        // holds by then.
        allianceTech->recommendTechId = id;
        done(id > 0);
        UIManager::ShowNoticeByLangueKey(id > 0 ? "Tips.RecommendedSettings" : "Tips.CancelledRecommendation",
                                         {LocalizationMgr::GetTextForKey(tech->GetLeagueTechName())});
    };
    SendOrder(Msg::RecommendAllianceTech{.techId = id}, {this, show});
}

// Fetches the ranking of donors, and sorts it: the server sends the members in any order.
void AllianceModel::GetAllianceDonateRankList(int period, Answer<Ref<Msg::RankS2C>> arrived) {
    const auto rank = [period, arrived](const Ref<Msg::AllianceDonateList>& list) {
        // Sorts a copy, which leaves the received message in its own order.
        auto infos = list->infos;
        // Highest value first. Members with equal values keep the order in which the server sent
        // them.
        std::stable_sort(infos.begin(), infos.end(), [](const auto& a, const auto& b) { return a->value > b->value; });
        const Msg::AllianceInfo& alliance = *Model<AllianceModel>()->GetAllianceInfo();
        auto result = MakeRef(Msg::RankS2C{.rankType = period});
        // Places count from 1 and equal values don't share one: 50, 50 and 20 get places 1, 2 and
        // 3.
        for (int place = 1; const auto& info : infos) {
            result->ranks.push_back(MakeRef(Msg::RankInfo{.rank = place,
                                                          .id = info->uid,
                                                          .playerName = info->name,
                                                          .allianceShortName = alliance.shortName,
                                                          .allianceName = alliance.name,
                                                          .rankValue = info->value,
                                                          .playerHead = info->headId,
                                                          .allianceLogo = alliance.logo}));
            // If the player isn't among the donors, `myRank` and `myValue` keep their defaults.
            if (Model<PlayerInfoModel>()->IsMe(info->uid)) {
                result->myRank = place;
                result->myValue = info->value;
            }
            ++place;
        }
        arrived(result);
    };
    FetchFromServer<Msg::AllianceDonateList>(Msg::GetDonateRankList{.type = period}, rank);
}
