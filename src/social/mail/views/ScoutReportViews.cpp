/*
 * Fills the view of a scouting report, in a mail or from the chat, with as much as SpyLevel
 * allows. ShowReport stores the report, adds an empty place or army where one is missing, and then
 * fills place, troops, effects and guards, which read ReportInfo unchecked. In a mail, ChangeData
 * resets the view and shows a kept report or requests one; RefreshInfo then draws it and switches
 * on the buttons. ShowShared gets the report along with its chat content and builds the texts from
 * both.
 */
#include "social/mail/views/ScoutReportViews.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "social/chat/ChatData.h"
#include "social/mail/MailArgs.h"
#include "social/mail/cells/ArmyCells.h"
#include "social/mail/cells/ReportCells.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

BIND(ScoutReportView, GarrisonObjs, GarrisonBtn, OwnerInfo, BuildingObjs, ResourceObjs, HeroObjs, HerosTransform,
     attackerIcon, BuildIcon, attackerNameText, attackerValue, BuildName, BuildDesc, titanText, ResourceCountShows,
     TroopTotalGroup, NotTroop, TroopsTransform, attackerFightValue, attackerTroopCount, AllAttributes,
     AllAttributesObj, NoBuffLevel, NoAllBuffInfoLevel, NoBuff, BuffGrid, DefenseTroopLevelNotEnough,
     HaveDefenseTroopLevelNotEnough, GarrisonPlayerCount, GarrisonTroopCount, GarrisonFightValue, ShareButton, FireObj,
     StatusText, FireValue, ShowGarrisonDetials)
BIND(MailInformationShowScoutingReport)
BIND(ShareScoutInfo)

void ScoutReportView::ShowReport(const Ref<Msg::SpyReport>& info) {
    ReportInfo = info;
    // The steps below and Share dereference both, so missing ones are replaced here. They are
    // written into the passed report itself, so other holders of the same Ref see them too.
    if (!info->Target) info->Target = MakeRef<Msg::BattleReportPostion>();
    if (!info->cityArmy) info->cityArmy = MakeRef<Msg::SpyFriendArmy>();
    ReportBody->SetActive(true);
    mWpoint = {.x = info->Target->X, .y = info->Target->Y};
    HandleLinks(MsgText);
    SetMailTime(info->Time);
    ShowPlace();
    ShowTroops();
    ShowEffects();
    ShowGuards();
    WaitFor(0.1f);
}

void ScoutReportView::ShowPlace() {
    const Msg::BattleReportPostion& place = *ReportInfo->Target;
    // Below the required level the number is withheld and an empty text goes in. City walls and
    // alliance buildings both use the result.
    const std::string durability = OvrenUtils::GetFuzzyString(
        ReportInfo->SpyLevel >= ScoutInsight::Durability ? std::to_string(ReportInfo->ShipDefence) : "");
    const bool isDeposit = place.MapType == MapTypeNormalResource || place.MapType == MapTypeSuperResource;
    // All four parts go off first, so each branch switches on just what it needs, and a map type
    // that no branch knows leaves them hidden.
    for (const auto& part : {OwnerInfo, BuildingObjs, ResourceObjs, HeroObjs}) part->SetActive(false);
    TroopTotalGroup->SetActive(!ReportModel::IsLeagueBuildInfoByType(place.MapType));

    // A deposit counts as occupied once it has an owner's name: without one it shows its resources
    // like a monster, with one it shows the collector and the heroes instead.
    if (place.MapType == MapTypeMonster || (isDeposit && place.OwnerName.empty())) {
        ShowResourceObjs();
    } else if (isDeposit) {
        ShowOwner(Word("UI.ResourcesBeingCollected"));
        ShowHeroObjs();
    } else if (place.MapType == MapTypeMainCity) {
        if (!place.OwnerName.empty()) ShowOwner(Word("UI.CityWallDurability", {durability}));
        ShowResourceObjs();
        ShowHeroObjs();
    } else if (ReportModel::IsCastle(place.MapType)) {
        ShowBuilding(place.OwnerAllianceName.empty() ? place.OwnerName
                                                     : Word("UI.OccupationAlliance", {place.OwnerAllianceName}));
    } else if (ReportModel::IsLeagueBuildInfoByType(place.MapType)) {
        ShowBuilding(Word("UI.BuildingDurability", {durability}));
    }
}

void ScoutReportView::ShowOwner(const std::string& status) {
    OwnerInfo->SetActive(true);
    RoleModel::SetHeadImage(attackerIcon, ReportInfo->HeadId);
    attackerNameText->SetText(ReportInfo->Target->OwnerName);
    attackerValue->SetText(status);
}

void ScoutReportView::ShowBuilding(const std::string& status) {
    // If no building is found, the icon is switched off and the name left blank, but the status
    // still shows.
    const auto building = ReportModel::FindBuilding(ReportInfo->Target->MapType, ReportInfo->Target->ID);
    BuildingObjs->SetActive(true);
    BuildIcon->SetEnabled(bool(building));
    if (building) BuildIcon->SetSprite(building->icon);
    BuildName->SetText(building ? building->name : "");
    BuildDesc->SetText(status);
}

void ScoutReportView::ShowResourceObjs() {
    ResourceObjs->SetActive(true);
    // Types count from 1 and views from 0, so the third view asks for entry 3 of RobotRSS. The
    // order of the views decides which amount each one gets.
    for (int resource = 1; const auto& view : ResourceCountShows) {
        view->InitData(resource, OvrenUtils::GetFuzzyString(MailArgs(ReportInfo->RobotRSS)[resource]));
        ++resource;
    }
}

void ScoutReportView::ShowHeroObjs() {
    const Msg::SpyFriendArmy& army = *ReportInfo->cityArmy;
    const bool seesTitans = ReportInfo->SpyLevel >= ScoutInsight::Titan;
    HeroObjs->SetActive(true);
    OnePlayerTroopDetailItemInfo::ShowScoutedHeroes(army, ReportInfo->SpyLevel, HerosTransform, HeroManagers, Titan);
    // A missing titan can mean two things: at the Titan level or above there is none, below it the
    // scout could not tell. The two hints keep these apart.
    titanText->SetText(army.titan ? Word("UI.TitanFightingCapacity", {army.titan->FightScore})
                                  : Word(seesTitans ? "UI.TitanMailTips01" : "UI.TitanMailTips02"));
}

void ScoutReportView::ShowTroops() {
    const Msg::SpyFriendArmy& army = *ReportInfo->cityArmy;
    attackerFightValue->SetText(OvrenUtils::GetFuzzyString(army.SoldierScoreTotal));
    attackerTroopCount->SetText(OvrenUtils::GetFuzzyString(army.SoldierTotal));
    NotTroop->SetActive(army.Soldiers.empty());
    TroopsTransform->SetActive(!army.Soldiers.empty());
    OvrenUtils::AddItems(ReportModel::InitSpySoliders(army.Soldiers), TroopsTransform, TroopManagers,
                         CellName::TroopUnitCell);
}

void ScoutReportView::ShowEffects() {
    const auto& effects = ReportInfo->cityArmy->effects;
    // With SumOfEffects as the lower level there are three stages: below it just a hint, from
    // there the total together with NoAllBuffInfoLevel, and from EachEffect the single effects.
    const bool seesSum = ReportInfo->SpyLevel >= ScoutInsight::SumOfEffects,
               seesEach = ReportInfo->SpyLevel >= ScoutInsight::EachEffect;
    NoBuffLevel->SetActive(!seesSum);
    AllAttributesObj->SetActive(seesSum);
    AllAttributes->SetText(ReportModel::GetSpyBuffAll(effects));
    NoAllBuffInfoLevel->SetActive(seesSum && !seesEach);
    NoBuff->SetActive(seesEach && !effects.empty());
    BuffGrid->SetActive(seesEach && !effects.empty());
    if (!seesEach) return;
    Model<ReportModel>()->InitSpyBuffKeys(effects);
    OvrenUtils::AddItems(effects, BuffGrid, Buffs, CellName::SpyDetailBuffCell);
}

void ScoutReportView::ShowGuards() {
    const int level = ReportInfo->SpyLevel;
    DefenseTroopLevelNotEnough->SetActive(level < ScoutInsight::Guards);
    // Between the two levels the scout learns that guards exist but not how many; with an empty
    // list this hint stays off.
    HaveDefenseTroopLevelNotEnough->SetActive(level >= ScoutInsight::Guards && level < ScoutInsight::CountOfGuards &&
                                              !ReportInfo->FriendArmys.empty());
    GarrisonObjs->SetActive(HasCountedGuards());
    GarrisonPlayerCount->SetText(std::to_string(ReportInfo->FriendArmys.size()));
    GarrisonTroopCount->SetText(OvrenUtils::GetFuzzyString(ReportInfo->FriendSoldierTotal));
    GarrisonFightValue->SetText(OvrenUtils::GetFuzzyString(ReportInfo->FriendSoldierScoreTotal));
}

void ScoutReportView::ShowGarrisonDetials() {
    Model<ReportModel>()->CurSpy = ReportInfo;
    UIManager::OpenPopupByName(UIName::UI_MailTroopGarrisonDetail, {ReportInfo});
}

// ---- In a mail

void MailInformationShowScoutingReport::ChangeData(const Ref<MailData>& mail) {
    MailInfomationShowBase::ChangeData(mail);
    if (!mail) return RefreshEnd();
    // Drops the previous mail's report, so Share does nothing until the new one arrives.
    ReportInfo = nullptr;
    for (const auto& hidden : {ReportBody, ShareButton, GarrisonBtn}) hidden->SetActive(false);
    ShowTitleAndSummary();
    const MailArgs args(mail->mail->ContentBriefArgs);
    // Arguments 4 and 5 hold the coordinates. Mails without a report keep this point; otherwise
    // ShowReport replaces it with the report's own.
    mWpoint = {.x = args.Id(4), .y = args.Id(5)};
    HandleLinks(MsgText);

    const bool hasReport = mail->SubType() == MailSubType::MailSubtypeBattleScoutWin;
    StatusText->Owner().SetActive(!hasReport);
    StatusText->SetText(Word(mail->SubType() == MailSubType::MailSubtypeBattleScouted ? "UI.MailBeingInvestigated"
                                                                                      : "Mail.InvestigationFailure"));
    if (!hasReport) return RefreshEnd();
    const std::string& id = mail->mail->ContentTargetId;
    // The report is requested only when ShowKept returns false for the model's copy.
    if (!ShowKept(Model<ReportModel>()->GetScoutingReportInfo(id))) ReportModel::CheckScoutingReport(id, WhileShown());
}

void MailInformationShowScoutingReport::RefreshInfo(const Value& info) {
    if (!info) return RefreshEnd();
    ShowReport(info.As<Ref<Msg::SpyReport>>());
    ShareButton->SetActive(true);
    // The button leads to the list of single armies, so in a mail it takes the EachGuard level on
    // top of the counted guards. HasCountedGuards reads ReportInfo, so ShowReport must come first.
    GarrisonBtn->SetActive(HasCountedGuards() && ReportInfo->SpyLevel >= ScoutInsight::EachGuard);
    FireObj->SetActive(ReportInfo->fireLeftTime > 0);
    FireValue->SetText(OvrenUtils::GetTimeString(ReportInfo->fireLeftTime, OvrenUtils::kAllUnits));
}

void MailInformationShowScoutingReport::Share() {
    if (!ReportInfo) return;
    const Msg::BattleReportPostion& place = *ReportInfo->Target;
    // ContentTargetId is the id under which ChangeData asks for the report. The place id is
    // narrowed to 32 bits, so it must fit that range.
    const Msg::MsgContentSpy spy{.ReportId = mailData->mail->ContentTargetId,
                                 .SpyName = Model<PlayerInfoModel>()->GetPlayerInfo()->name,
                                 .SpyAllianceName = Model<AllianceModel>()->GetAllianceInfo()->shortName,
                                 .OtherName = place.OwnerName,
                                 .OtherAllianceName = place.OwnerAllianceName,
                                 .MapType = place.MapType,
                                 .Cid = static_cast<int32_t>(place.ID),
                                 .MailSubType = mailData->mail->MailSubType};
    ShareInChat({.MsgType = ChatContentType::ChatScout, .ShareSpy = MakeRef<Msg::MsgContentSpy>(spy)});
}

// ---- From the chat

void ShareScoutInfo::ShowShared(const Ref<Msg::SpyReport>& info, const Msg::MsgContentSpy& msg) {
    // Must run first: it sets ReportInfo, which HasCountedGuards reads, and mWpoint, from which
    // the position in the text is made.
    ShowReport(info);
    GarrisonBtn->SetActive(HasCountedGuards());
    // GetReportDesc gets these as a plain list, so their order matters. Names and map type come
    // from the chat content, the coordinates from the report.
    const Values words{OvrenUtils::CovrtToALlName(msg.OtherAllianceName, ""),
                       ReportModel::NameOfHolder(msg.MapType, msg.OtherName, msg.OtherAllianceName),
                       ReportModel::GetCityTypeName(msg.MapType), OvrenUtils::GetPos(mWpoint),
                       ReportModel::GetPlaceName(msg.MapType, std::to_string(msg.Cid))};
    NameText->SetText(ReportModel::Coloured(ReportModel::GetSubTypeMsg(msg.MailSubType), msg.MailSubType));
    MsgText->SetText(ReportModel::Coloured(ReportModel::GetReportDesc(msg.MailSubType, words), msg.MailSubType));
}
