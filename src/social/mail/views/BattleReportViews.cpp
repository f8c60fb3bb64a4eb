/*
 * Fills the windows that show a battle report, whether it belongs to a mail or was shared in the
 * chat. Both ways call SetReport, which replaces absent parts of the report, and then ShowReport,
 * which relies on them. ShowSides hands the two armies to ReportModel and draws from the sums that
 * it gets back; ShowEffects reads the same model, so it has to come after. Battles with at most
 * one troop on each side are shown with their details and effects, larger ones as sums with a
 * button for the details.
 */
#include "social/mail/views/BattleReportViews.h"

#include "city/troops/TroopPortrait.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/HeroNew.h"
#include "hero/titan/slots/TitanBattleInfo.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "rules/ReportRules.h"
#include "social/chat/ChatData.h"
#include "social/mail/MailArgs.h"
#include "social/mail/cells/ArmyCells.h"
#include "social/mail/cells/ReportCells.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/UIManager.h"

BIND(BattleReportSide, Icon, fighters, OwnerName, HeroFightValue, FightValue, TroopCount, DeadCount, InjuredCount,
     AliveCount, AllianceCount, standing, HerosGrid, enemySky)
BIND(BattleReportView, BackImage, ReviewButton, ShowTroopButton, TroopBuffTitleText, TroopBuffTipsTitleText, Attacker,
     Defender, titanBattle, ResourceTitle, MemberDetailsTitle, BattleDetailslist, TroopBuffObj, BuffGrid,
     ResourceTitleText, ResourceCountShows, SideCells, ShareButton, DescObj, DescText, Review, ShowTroopDetail)
BIND(MailInfomationShowBattleReport)
BIND(ShareBattleInfo)

// ---- A side

void BattleReportSide::ShowOwner(const Msg::BattleReportArmy& army) {
    ShowOwner(ReportModel::GetBattleTroopName(army),
              RoleModel::GetHeadIconSprite(ReportModel::GetBattleTroopHeadId(army)));
}

void BattleReportSide::ShowOwner(const std::string& name, const Ref<Sprite>& icon) {
    OwnerName->SetText(name);
    Icon->SetSprite(icon);
    Icon->SetEnabled(bool(icon));
}

void BattleReportSide::ShowTroops(const Msg::BattleReportTroop& sum, size_t players, bool withHeroes) {
    using View = MailInfomationShowBase;
    HeroFightValue->SetText(OvrenUtils::GetSymbolForNumber(sum.heroFightScore));
    FightValue->SetText(View::lossFightValue(sum.lossScore));
    TroopCount->SetText(View::TextValue(sum.soldierTotal));
    DeadCount->SetText(View::DeadValue(sum.dead));
    InjuredCount->SetText(View::TextValue(sum.wounded));
    AliveCount->SetText(View::AliveValue(sum.alive));
    // This is the share of survivors: 300 alive of 1200 give 0.25. The lower limit of 1 prevents a
    // division by zero for a side without soldiers.
    standing->SetValue(static_cast<double>(sum.alive) / std::max(sum.soldierTotal, 1));
    AllianceCount->SetText(View::TextValue(static_cast<int64_t>(players)));
    ShowFighters(sum);
    HerosGrid->SetActive(withHeroes);
    if (withHeroes)
        OvrenUtils::AddItems(
            ReportModel::GetFullCountList(ReportModel::GetReportHeroDatas(sum.heros), BattleHeroInfoCell::kSlots),
            HerosGrid, heroes_, CellName::ReportBattleHeroCell);
}

// Heroes are collected before soldiers, so they get the front places. Surplus pictures are
// dropped; if there are too few, the last is repeated: two pictures on four places give the
// indices 0, 1, 1, 1.
void BattleReportSide::ShowFighters(const Msg::BattleReportTroop& sum) {
    std::vector<Ref<Sprite>> pictures;
    const auto add = [&](const Ref<Sprite>& picture) {  // in a rally, several players may have brought the same hero
        if (std::ranges::find(pictures, picture) == pictures.end()) pictures.push_back(picture);
    };
    for (const auto& hero : sum.heros)
        if (const auto row = HeroNewManager::Instance()->GetDataByID(hero->heroId))
            add(AssetManager::Instance()->LoadSprite(row->GetIcon(), AssetManager::UISprite_Path_BustPath));
    for (const auto& soldier : sum.soldier)
        if (const auto unit = ArmyManager::Instance()->GetDataByID(soldier->soldierId))
            add(TroopPortrait::PictureOf(*unit));
    for (size_t place = 0; place < fighters.size(); ++place) {
        // Without pictures, the places are hidden and no index is computed, because size() - 1
        // would wrap around on an empty list.
        fighters[place]->SetEnabled(!pictures.empty());
        if (!pictures.empty()) fighters[place]->SetSprite(pictures[std::min(place, pictures.size() - 1)]);
    }
}

void BattleReportSide::SetEnemy(bool isEnemy) {
    enemySky->SetActive(isEnemy);
    const auto red =
        isEnemy ? AssetManager::Instance()->LoadMaterial("ImageEnemy", AssetManager::Material_Path) : nullptr;
    for (const auto& fighter : fighters) fighter->SetMaterial(red);
}

// ---- The report

void BattleReportView::SetReport(const Ref<Msg::BattleReportInfo>& info) {
    ReportInfo = info;
    // The report may lack an army or its place. Empty ones stand in for them, because the methods
    // below read these parts without a check. The change is made in the shared report itself, not
    // in a copy.
    if (!info->attackerInfo) info->attackerInfo = MakeRef<Msg::BattleReportArmy>();
    if (!info->defencerInfo) info->defencerInfo = MakeRef<Msg::BattleReportArmy>();
    if (!info->pos) info->pos = MakeRef<Msg::BattleReportPostion>();
}

bool BattleReportView::IsSingleCombat() const {
    return ReportInfo->attackerInfo->BattleTroops.size() < 2 && ReportInfo->defencerInfo->BattleTroops.size() < 2;
}

// `buildingId` is passed separately because RefreshInfo takes it from the mail's arguments for
// alliance buildings, and from the report's place otherwise.
void BattleReportView::ShowReport(int64_t buildingId) {
    ReportBody->SetActive(true);
    UIManager::SetButtonInteractable(ReviewButton, !ReportInfo->battleProcess.empty());
    ShowTroopButton->SetActive(!IsSingleCombat());
    mWpoint = {.x = ReportInfo->pos->X, .y = ReportInfo->pos->Y};
    HandleLinks(MsgText);
    Attacker->ShowOwner(*ReportInfo->attackerInfo);
    ShowDefender(buildingId);
    ShowResources();
    ShowSides();
    ShowEffects();
}

// A castle or an alliance building is shown by its own name and icon in place of its owner. An
// alliance building takes the tag from the defending army, a castle from the place. Elsewhere, or
// if the building isn't found, the defending army's owner is shown.
void BattleReportView::ShowDefender(int64_t buildingId) {
    const Msg::BattleReportPostion& place = *ReportInfo->pos;
    const bool isAlliances = ReportModel::IsLeagueBuildInfoByType(place.MapType);
    if (const auto building = ReportModel::FindBuilding(place.MapType, buildingId)) {
        const std::string& tag = isAlliances ? ReportInfo->defencerInfo->OwnerAllianceName : place.OwnerAllianceName;
        return Defender->ShowOwner(OvrenUtils::CovrtToALlName(tag, building->name), building->icon);
    }
    if (isAlliances) OvrenDebug::LogError(fmt::format("LeagueBuilding has no row {}", buildingId));
    Defender->ShowOwner(*ReportInfo->defencerInfo);
}

void BattleReportView::ShowResources() {
    const auto& amounts = ReportInfo->resources;
    bool isAnyShown = false;
    // Resource types start at 1 and are also the indices of the amounts, so entry 0 isn't read.
    // With three entries, the views for types 1 and 2 get their amounts, and later views get 0.
    for (int resource = 1; const auto& view : ResourceCountShows) {
        // `|=` calls InitData on each view; `||` would stop filling them after the first one
        // shown.
        isAnyShown |= view->InitData(resource, resource < std::ssize(amounts) ? amounts[resource] : 0);
        ++resource;
    }
    ResourceTitle->SetActive(isAnyShown);
    ResourceTitleText->SetText(Word(IsSingleCombat() ? "Title.PlunderResource" : "UI.MyResourcesPlunder"));
}

void BattleReportView::ShowSides() {
    const auto reportModel = Model<ReportModel>();
    const Msg::BattleReportArmy &attackers = *ReportInfo->attackerInfo, &defenders = *ReportInfo->defencerInfo;
    reportModel->InitAttackReportTroopData(attackers);
    reportModel->InitDefenceReportTroopData(defenders);
    const Msg::BattleReportTroop &attack = *reportModel->AttackBattleReport,
                                 &defence = *reportModel->DefenceBattleReport;

    // Exactly one side is marked as the enemy. For a viewer who belongs to neither side, which can
    // happen with a shared report, it is the defenders.
    const bool isAttacked = ReportModel::IsAttacked(attackers, defenders);
    Attacker->SetEnemy(isAttacked);
    Defender->SetEnemy(!isAttacked);

    const bool isSingle = IsSingleCombat();
    // Both sides get the same value, so if just one has heroes, the other shows empty slots beside
    // them.
    const bool withHeroes = isSingle && !(attack.heros.empty() && defence.heros.empty());
    Attacker->ShowTroops(attack, attackers.BattleTroops.size(), withHeroes);
    Defender->ShowTroops(defence, defenders.BattleTroops.size(), withHeroes);
    // Both results are stored before they are combined. With `||` directly between the calls,
    // SetDefence would be skipped whenever the attackers have a titan.
    const bool hasAttackTitan = titanBattle->SetAttack(attack.titan),
               hasDefenceTitan = titanBattle->SetDefence(defence.titan);
    titanBattle->Owner().SetActive(isSingle && (hasAttackTitan || hasDefenceTitan));

    const bool hasUnits =
        withHeroes || attack.titan || defence.titan || !attack.soldier.empty() || !defence.soldier.empty();
    MemberDetailsTitle->SetActive(isSingle && hasUnits);
    BattleDetailslist->SetActive(isSingle);
    // The index follows ReportModel: 0 for the attackers, 1 for the defenders. The cells get this
    // number and no data, so the armies must have been set in the model before.
    for (int index = 0; const auto* side : {&attackers, &defenders}) {
        const bool isShown = isSingle && !side->BattleTroops.empty();
        SideCells.at(index)->Owner().SetActive(isShown);
        if (isShown) SideCells[index]->SetItem(index, nullptr);
        ++index;
    }
}

void BattleReportView::ShowEffects() {
    // The entries are empty, and their number alone counts: five effects make five cells. Battles
    // with several troops on a side get none, whatever the model contains.
    const int rows = IsSingleCombat() ? Model<ReportModel>()->GetAttrCount() : 0;
    TroopBuffObj->SetActive(rows > 0);
    OvrenUtils::AddItems(Values(rows), BuffGrid, Buffs, CellName::BattleDetailBuffCell);
}

void BattleReportView::Review() {
    if (!ReportInfo) return;
    if (ReportInfo->battleProcess.empty()) return UIManager::ShowNoticeByLangueKey("UI.ComBatRecordBlank");
    UIManager::OpenPopupByName(UIName::UI_MailComBatRecord_win, {ReportInfo});
}

void BattleReportView::ShowTroopDetail() { UIManager::OpenPopupByName(UIName::UI_BattleReportDetai_win, {ReportInfo}); }

// ---- In a mail

void MailInfomationShowBattleReport::ChangeData(const Ref<MailData>& mail) {
    // The cooldown for sharing belongs to one report. If another mail is opened, its report can be shared at once.
    if (mail && !IsShowing(*mail)) cdLastTime = 0;
    MailInfomationShowBase::ChangeData(mail);
    if (!mail) return RefreshEnd();
    const bool wasRefused = mail->SubType() == MailSubType::AttackNoEnoughCambate;
    // Until the new report has arrived, Share and Review find nothing, and so can't act on the
    // report of the mail shown before.
    ReportInfo = nullptr;
    ShowTitleAndSummary();
    mail->SetMailBackIcon(BackImage);
    DescObj->SetActive(wasRefused);
    ShareButton->SetActive(!wasRefused);
    ReviewButton->SetActive(!wasRefused);
    ShowTroopButton->SetActive(false);
    if (wasRefused) return ShowRefusedAttack();
    const std::string& id = mail->mail->ContentTargetId;
    if (!ShowKept(Model<ReportModel>()->GetBattleReportInfo(id))) ReportModel::CheckBattleReport(id, WhileShown());
}

// A refused attack has no report to fetch, so the text is made from the mail's arguments. With
// fewer than six there are no coordinates, and the sentence gets an empty link.
void MailInfomationShowBattleReport::ShowRefusedAttack() {
    const MailArgs args(mailData->mail->ContentBriefArgs);
    std::string link;
    if (args.size() > 5) {
        link = OvrenUtils::GetLinkRegexText("battle", OvrenUtils::GetPos({args[4], args[5]}));
        mWpoint = {.x = args.Id(4), .y = args.Id(5)};
        HandleLinks(DescText);
    }
    ReportBody->SetActive(false);
    ShowDescription(Word("Mail.GapTooLarge", {OvrenUtils::CovrtToALlName(args[3], ""), args[2], link}));
    RefreshEnd();
}

// Shows the text in a box whose height fits the number of lines.
void MailInfomationShowBattleReport::ShowDescription(const std::string& message) {
    // A single character is set to measure the height of one line. With a line height of 30, a
    // text 950 long in a room 400 wide needs ceil(2.375) = 3 lines, thus 90 plus the margins. The
    // message itself is set last.
    DescText->SetText("0");
    const auto lineHeight = static_cast<float>(OvrenUtils::CalculateTextHeight(*DescText));
    const auto length = static_cast<float>(OvrenUtils::CalculateLengthOfText(message, *DescText));
    const Handle<UIRect> box = DescObj->Rect();
    const UIRect& room = DescText->GetRect();
    const float margins = box->Height() - room.Height();
    box->SetHeight(std::ceil(length / room.Width()) * lineHeight + margins);
    DescText->SetText(message);
}

void MailInfomationShowBattleReport::RefreshInfo(const Value& info) {
    if (!info) return RefreshEnd();
    SetReport(info.As<Ref<Msg::BattleReportInfo>>());
    const bool isAlliances = ReportModel::IsLeagueBuildInfoByType(ReportInfo->pos->MapType);
    ShowReport(isAlliances ? MailArgs(mailData->mail->ContentBriefArgs).Id(1) : ReportInfo->pos->ID);
    // This needs the sum of the defenders and the position that ShowReport has just set, so it
    // can't come earlier.
    ExplainEmptyCity();
    TroopBuffTitleText->SetText(Word("Title.TroopBuff"));
    TroopBuffTipsTitleText->SetText(
        Word(Model<ReportModel>()->GetAttrCount() > 0 ? "UI.ShowUnitBuffOnly" : "Tips.BattleReportBUFFDesc"));
    WaitFor(0.1f);
}

// If nobody defended the player's city, the summary says so, and what helps next time.
void MailInfomationShowBattleReport::ExplainEmptyCity() {
    const Msg::BattleReportPostion& place = *ReportInfo->pos;
    if (mailData->SubType() == MailSubType::MailSubtypeBattleDefenceFail && place.MapType == MapTypeMainCity &&
        Model<ReportModel>()->DefenceBattleReport->soldierTotal == 0)
        MsgText->SetText(
            Word("Report.EmptyCity", {OvrenUtils::GetLinkRegexText("battle", OvrenUtils::GetPos(mWpoint))}));
}

void MailInfomationShowBattleReport::Share() {
    if (!ReportInfo) return;
    const Msg::BattleReportArmy &attack = *ReportInfo->attackerInfo, &defence = *ReportInfo->defencerInfo;
    // The chat gets the report's id with names and other key facts, not the whole report. NpcId is
    // the attackers' owner if that is an NPC, and the defenders' owner otherwise, so it must be
    // read together with the owner types.
    const Msg::MsgContentBattleReport battle{
        .ReportId = ReportInfo->battleId,
        .AttackName = attack.OwnerName,
        .AttackAllianceName = attack.OwnerAllianceName,
        .DefenceName = defence.OwnerName,
        .DefenceAllianceName = defence.OwnerAllianceName,
        .MapType = ReportInfo->pos->MapType,
        .Cid = static_cast<int32_t>(ReportInfo->pos->ID),
        .MailSubType = ReportInfo->type,
        .AttackHeadId = attack.HeadId,
        .DefenceHeadId = defence.HeadId,
        .AttackerType = attack.OwnerType,
        .DefenceerType = defence.OwnerType,
        .NpcId = static_cast<int32_t>((attack.OwnerType == kNpcOwner ? attack : defence).OwnerId)};
    ShareInChat(
        {.MsgType = ChatContentType::ChatBattleReport, .ShareBattle = MakeRef<Msg::MsgContentBattleReport>(battle)});
}

// ---- A report that another player has shared in the chat

void ShareBattleInfo::ShowShared(const Ref<Msg::BattleReportInfo>& info,
                                 const Ref<Msg::MsgContentBattleReport>& content) {
    // Fill runs later and takes no arguments, so the report and the chat's content are stored
    // first. The body stays hidden until ShowReport turns it on.
    SetReport(info);
    battle = content;
    ReportBody->SetActive(false);
    ScrollToTop();
    CallAfter(0.05, &ShareBattleInfo::Fill);
}

void ShareBattleInfo::Fill() {
    const Msg::BattleReportPostion& pos = *ReportInfo->pos;
    const auto building = ReportModel::FindBuilding(pos.MapType, pos.ID);
    const std::string place = building ? building->name : ReportModel::GetCityTypeName(pos.MapType);
    // The order matches BattleSummary, as both fill the same texts. Here the position is plain
    // text, not a link, and one name serves for both the kind of the place and the place itself.
    const Values words{OvrenUtils::CovrtToALlName(pos.OwnerAllianceName, ""),
                       ReportModel::NameOfHolder(pos.MapType, pos.OwnerName, pos.OwnerAllianceName), place,
                       OvrenUtils::GetPos({.x = pos.X, .y = pos.Y}), place};
    MailData::ShowBackground(BackImage, MailData::GetSubTypBackIcon(static_cast<MailSubType>(battle->MailSubType)));
    SetMailTime(ReportInfo->time);
    // The title follows the type in the report; the summary and the background follow the subtype
    // in the chat's content. Share copies the one into the other, so they agree.
    NameText->SetText(ReportModel::Coloured(ReportModel::GetSubTypeMsg(ReportInfo->type), ReportInfo->type));
    MsgText->SetText(
        ReportModel::Coloured(ReportModel::GetReportDesc(battle->MailSubType, words), battle->MailSubType));
    ShowReport(pos.ID);
    TroopBuffTitleText->SetText(Word(IsSingleCombat() ? "Title.TroopBuff" : "UI.CaptainAddition"));
    TroopBuffTipsTitleText->SetText(
        Word(IsSingleCombat() ? "Tips.BattleReportBUFFDesc" : "UI.GatheringSoldierAttributes"));
    ScrollToTop();
    WaitFor(0);
}
