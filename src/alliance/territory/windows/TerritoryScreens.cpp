/*
 * Works out whether a building can be placed, what condition it is in and how many beacons are
 * left, using AllianceModel's data and the tables. Prospects and Condition take their values from
 * the model when constructed. Condition then derives the durability and the remaining waits from
 * the server time, so a screen can refresh itself from one object without a new request. The free
 * functions build on the same records for checks, notices and texts.
 */
#include "alliance/territory/windows/TerritoryScreens.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/TerritoryRules.h"
#include "ui/text/InlineText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace TerritoryScreens {

// An id of 0 means that no previous building is needed. The rank only has to reach the required
// one: 3 is enough for 3.
Prospects::Prospects(const Building& building)
    : row(building),
      isOpen(Model<AllianceModel>()->GetTheBuildIsOpen(building)),
      isHadPre(building->GetPreBuilding() == 0 || Stands(building->GetPreBuilding())),
      hasRight(Model<AllianceModel>()->GetAllianceInfo()->position >= building->GetAuthority()) {}

// Call this only while IsUnlocked() is false. If the alliance itself falls short, that is told
// first, even when the previous building is missing too.
std::string Prospects::WhyLocked() const {
    const auto& alliance = *Model<AllianceModel>()->GetAllianceInfo();
    // With enough power, only members can be lacking, so the text gives their number: 30 needed
    // and 24 present makes 6.
    if (!isOpen && alliance.fightPower >= row->GetBattleNum())
        return Word("UI.LeagueBuildMembers", {row->GetMember() - alliance.playerCount});
    if (!isOpen) return Word("UI.LeagueBuildUnlock", {row->GetMember(), row->GetBattleNum()});
    const auto first = LeagueBuildingManager::Instance()->GetDataByID(row->GetPreBuilding());
    return Word("UI.LeagueBuildingUnlock", {Word(first->GetLeagueBuildingName())});
}

Condition::Condition(const Building& building, const Ref<Msg::AllianceBuilding>& record)
    : isFallen(record->reTime > 0),
      fire(Countdown::Until(record->fireTime)),
      most(Model<AllianceModel>()->GetDurability(building)),
      building_(building),
      durability_(record->durability),
      since_(Model<AllianceModel>()->GetBuildingTime()) {
    // reTime is a span that counts from since_, while fireTime is already a point in time. With
    // since_ at 1000, a reTime of 600 ends at 1600.
    if (isFallen) recovery = Countdown::Until(since_ + record->reTime);
}

std::string Condition::WaitText() const {
    if (recovery.IsOver()) return "";
    return Word("UI.TextAndRest", {Word("UI.LeagueRecoveryTime"), OvrenUtils::GetHoursString(recovery.Left())});
}

int Condition::Durability() const {
    // Both times are passed as spans from since_. With since_ at 1000, the time now at 1100 and
    // the fire's end at 1040, they are 100 and 40; the second is negative if the fire ended before
    // since_.
    return TerritoryRules::DurabilityAfter(OvrenUtils::GetCurrentSeverTime() - since_, fire.End() - since_, durability_,
                                           most, *building_);
}

std::string Condition::DurabilityText() const { return OvrenUtils::OutOf(Durability(), most); }

bool Stands(int building) {
    const auto record = Model<AllianceModel>()->GetTheAllianceBuilding(building);
    // A fallen building still has a record, so a record alone does not prove that the building
    // stands.
    return record && record->reTime < 1;
}

bool HeadquartersStands() { return Stands(ServerConfigManager::Instance()->GetLeagueHeadquarters()); }

int BeaconsPlaced() {
    const auto& placed = Model<AllianceModel>()->GetBuildingInfo().flagInfo;
    // No flagInfo counts as no beacons placed.
    return placed ? placed->count : 0;
}

int BeaconsLeft() { return AllianceModel::GetBeaconCountAll() - BeaconsPlaced(); }

void TellNoBeaconIsLeft() {
    static constexpr int kPageOfLand = 2;
    if (Model<AllianceModel>()->GetBeaconTechIsMax()) return UIManager::ShowNoticeByLangueKey("Tips.LeagueLimitNumber");
    UIManager::OpenConfirmPopupUI({Word("UI.LeagueBeaconLimit"), 0, Word("Btn.go")},
                                  [] { AllianceModel::OpenAllianceTech(kPageOfLand); });
}

bool MayPlaceBeacon() {
    // Rank comes first, then the number of beacons, then the headquarters. Only the first obstacle
    // is told, so a player whose rank is too low is not sent to the research.
    if (!Prospects(LeagueBuildingManager::Instance()->GetDataByID(TerritoryRules::kBeacon)).hasRight)
        UIManager::ShowNoticeByLangueKey("Tips.LowRightLeagueBuilding");
    else if (BeaconsLeft() < 1)
        TellNoBeaconIsLeft();
    else if (!HeadquartersStands())
        UIManager::ShowNoticeByLangueKey("Tips.FirstSetLeagueHead");
    else
        return true;
    return false;
}

void ShowCoordinate(const Handle<InlineText>& text, const Ref<Msg::WPoint>& point) {
    // A null tile clears the text, so that no earlier coordinate stays visible.
    if (!point) return text->SetText("");
    const std::string place = OvrenUtils::GetPos({std::to_string(point->x), std::to_string(point->y)});
    text->SetText(Word("UI.LeagueCoordinate", {OvrenUtils::GetLinkRegexText({}, place)}));
    OvrenUtils::QuickMoveLinke(text, *point);
}

void ShowIcon(const Handle<Image>& image, const Building& building) {
    image->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(building->GetIcon(), AssetManager::Atlas_Alliance_Building));
}

}  // namespace TerritoryScreens
