/*
 * Presents a target before a scout is sent there, and builds the notice about a finished scouting.
 * The window takes position and travel time from the tile, and name, portrait and power from the
 * optional details. OnClickScout passes the tile to the shared WorldMarchContainer and closes the
 * window. The notice works separately from a battle message, which it keeps so that a tap can
 * choose the right mails.
 */
#include "world/features/scouting/ScoutUiInfo.h"

#include "core/OvrenUtils.h"
#include "gds/MapBuildingType.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "rules/MarchRules.h"
#include "social/mail/MailData.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/SlideTipManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/Landmark.h"
#include "world/features/WorldHelpUI.h"
#include "world/map/TaggedName.h"
#include "world/map/WorldDataManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(ScoutUiInfo, icoImage, nameText, posText, powerText, timeText, OnClickScout, OpenWorldHelp)

namespace {

constexpr int kOwnScout = 1, kScoutOfAnother = 2;
// Exists for the side effect of its initializer, which registers ScoutSlideTips for notices of the
// type Scout without a call from elsewhere.
const bool isScoutTipKnown = SlideTipManager::AddKind<ScoutSlideTips>(SlideTipType::Scout);

}  // namespace

void ScoutUiInfo::InitUIData(const Values& parameters) {
    // The steps below dereference nodeData, so nothing is filled without a tile. The details may
    // be missing; UpdateHead checks for them.
    if (!parameters[0].Is<Ref<Msg::WorldNodeData>>()) return;
    nodeData = parameters[0].As<Ref<Msg::WorldNodeData>>();
    if (parameters[1].Is<Ref<Msg::S2CWorldScoutDetail>>())
        scoutDetail = parameters[1].As<Ref<Msg::S2CWorldScoutDetail>>();
    UpdateHead();
    ShowPos(*nodeData);
    ShowTime(*nodeData);
}

void ScoutUiInfo::UpdateHead() {
    // Stays empty as long as no power is known; the line is then hidden instead of showing 0. A
    // landmark has its own name and icon and shows no power, even if the details contain one.
    // Without details, only the power is set, from what WorldItemModel holds.
    std::optional<int64_t> power;
    if (scoutDetail) {
        const auto landmark = Landmark::Of(nodeData->type, nodeData->cid);
        const std::string &name = landmark ? landmark->name : nodeData->name, &tag = nodeData->allianceShortName;
        nameText->SetText(TaggedName(tag, name));
        landmark ? icoImage->SetSprite(landmark->icon) : RoleModel::SetHeadImage(icoImage, scoutDetail->headId);
        if (!landmark) power = scoutDetail->power;
    } else if (const auto& detail = Model<WorldItemModel>()->WorldGetDetail) {
        power = detail->power;
    }
    powerText->Owner().SetActive(power.has_value());
    if (power) powerText->SetText(Word("Investigation_CombatEffectiveness", {*power}));
}

void ScoutUiInfo::ShowPos(const Msg::WorldNodeData& node) { posText->SetText(OvrenUtils::GetPos(*node.point)); }

void ScoutUiInfo::ShowTime(const Msg::WorldNodeData& node) {
    const Msg::WPoint& home = *Model<PlayerInfoModel>()->GetPlayerInfo()->point;
    // The way is measured from the player's city, not from the place where the camera is.
    const int seconds =
        OvrenUtils::GetTimeInTwoPoint(home, *node.point, ServerConfigManager::Instance()->GetIntiSpySpeed(), 0);
    timeText->SetText(OvrenUtils::GetHoursString(MarchRules::Magnify(seconds, 0)));
}

void ScoutUiInfo::ShowTime(const Msg::S2CWorldScoutDetail& detail) {
    // Shows the time that the message carries; unlike in the overload for a tile, no distance is
    // involved.
    timeText->SetText(OvrenUtils::GetDataTimeString(detail.scoutTime));
}

void ScoutUiInfo::OnClickScout() {
    const auto draft = WorldMarchContainer::Instance();
    // OnWorldMarch takes no parameters and works with what the draft holds, so target and type
    // must be set first.
    draft->InitMarch(*nodeData->point, Msg::MarchType::Scout);
    draft->OnWorldMarch();
    CloseImmediate(false);
}

void ScoutUiInfo::OpenWorldHelp() { UIManager::OpenMenuUI(UIName::UI_WorldHelp_win, {WorldHelpUI::kScouting}); }

// ---- The notice ----

void ScoutSlideTips::InitData(const Values& parameters) {
    battle = parameters[0].Maybe<Ref<Msg::PushWorldMarchBattle>>();
    // Without a message, OnEnter isn't reached.
    if (!battle) return;
    constexpr Color kGood{0, 1, 0, 1}, kBad{1, 0, 0, 1};
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(battle->desType);
    const std::string place = kind ? Word(kind->GetKey()) : "";
    // For the player's own scouts, result 1 means success and gives a green title. In the other
    // case the player has been scouted, so the title is red whatever the result.
    if (battle->attackType == kOwnScout) {
        const bool hasSeen = battle->result == 1;
        Item->SetTitle(Word(hasSeen ? "Content105" : "Content106"), hasSeen ? kGood : kBad);
        Item->SetDes(Word("Msg105", {OvrenUtils::CovrtToALlName(battle->desAllianceShortName, ""),
                                     battle->desName.empty() ? battle->desAllianceName : battle->desName, place}));
    } else {
        const std::string tile =
            OvrenUtils::GetPos({std::to_string(battle->point->x), std::to_string(battle->point->y)});
        Item->SetTitle(Word("Content107"), kBad);
        Item->SetDes(Word("Msg107", {OvrenUtils::CovrtToALlName(battle->attackAlliancShortName, ""), battle->attackName,
                                     place, tile}));
    }
    Item->SetBgImageByIndex(SlideTipItem_BG_Scout);
    Item->SetheadImageByIndex(SlideTipItem_Head_Scout);
    Item->OnEnter();
}

void ScoutSlideTips::SlideClick() {
    // Own scouts with a result of 0 lead to the system's mails, and with 1 to the battle mails. If
    // attackType is 2, a result of 0 leads to the battle mails, too.
    const bool hasFailed = battle && battle->result != 1 && battle->attackType != kScoutOfAnother;
    UIManager::OpenMenuUI(UIName::UI_Mail, {hasFailed ? MailTypeSystem : MailTypeBattle});
}
