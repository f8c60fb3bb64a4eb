/*
 * Fills three mail views, one each for attacks on monsters or bosses, rallies against a boss, and
 * gathering marches. In each view, ChangeData passes the mail to the base class and asks for the
 * report by the mail's ContentTargetId if ShowKept doesn't accept what ReportModel already has.
 * RefreshInfo then copies a report into the widgets. It also reads mailData, which the code here
 * never sets, so the base class's ChangeData has to come first.
 */
#include "social/mail/views/WildsReportViews.h"

#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "gds/Monster.h"
#include "net/ModelManager.h"
#include "rules/ItemId.h"
#include "social/mail/cells/ReportCells.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"

BIND(MailInformationShowMonsterReport, MaterialImage, canNextLevel, BossBleed, BossBleedObjs, BossBleedZero,
     ItemTransform, BossDeadItems, BossChanllageItems, ExtraitemInAlliance, ActivityItemsGrid, attackerTroopCount,
     attackerDeadCount, attackerInjuredCount, attackerAliveCount)
BIND(MailInfoShowBossMonsterReport, MaterialImage, health, KillBoss, FightBoss, LostCombate, WoundedSoliderCount,
     SoliderCount, AliveCount, TroopsTransform)
BIND(MailInformationShowCollectionReport, MaterialImage, GetCount, MailResTax, ItemTransform, ActivityItemsGrid)

// Shows the picture of a monster or a boss. `row` is its table row, or nothing.
template <class Row>
static void ShowPicture(Image& image, const Ref<Row>& row) {
    // Without a row, the image is only switched off and keeps its old sprite. That sprite can't
    // reappear, because a later call with a row sets a new one.
    image.SetEnabled(bool(row));
    if (row)
        image.SetSprite(
            AssetManager::Instance()->LoadSprite(row->GetModelShowInMail(), AssetManager::UISprite_Path_Bigimage));
}

// ---- Monsters

void MailInformationShowMonsterReport::ChangeData(const Ref<MailData>& mail) {
    // The base class is told about the mail even if it is null. The check below must stay ahead of
    // the first use of mail->mail.
    MailInfomationShowBase::ChangeData(mail);
    if (!mail) return RefreshEnd();
    ShowTitleAndSummary();
    const auto reportModel = Model<ReportModel>();
    const std::string& id = mail->mail->ContentTargetId;
    if (!ShowKept(reportModel->GetMonsterReportInfo(id))) reportModel->LookMonsterReport(id, WhileShown());
}

void MailInformationShowMonsterReport::RefreshInfo(const Value& info) {
    // Without a report the widgets keep their contents and only RefreshEnd runs. With one, the
    // method ends in WaitFor instead.
    if (!info) return RefreshEnd();
    const Msg::MonsterReport& report = *info.As<Ref<Msg::MonsterReport>>();
    ReportBody->SetActive(true);
    mWpoint = {.x = report.X, .y = report.Y};
    HandleLinks(MsgText);
    ShowQuarry(report);
    ShowRewards(report);
    attackerTroopCount->SetText(OvrenUtils::GetStrForNumber(report.total));
    attackerDeadCount->SetText(OvrenUtils::GetStrForNumber(report.LossScore));
    attackerInjuredCount->SetText(OvrenUtils::GetStrForNumber(report.wounded));
    attackerAliveCount->SetText(OvrenUtils::GetStrForNumber(report.alive));
    WaitFor(0.1f);
}

// Goes by the mail's subtype, because the report has just one id field, MonsterId, which is looked
// up in both tables.
bool MailInformationShowMonsterReport::IsAgainstBoss() const {
    return mailData->SubType() == MailSubType::KillBoss || mailData->SubType() == MailSubType::ChallengeBoss;
}

void MailInformationShowMonsterReport::ShowQuarry(const Msg::MonsterReport& report) {
    const auto monster = MonsterManager::Instance()->GetDataByID(report.MonsterId);
    const auto boss = IsAgainstBoss() ? BossManager::Instance()->GetDataByID(report.MonsterId) : nullptr;
    // The monster's row is the fallback if the mail isn't about a boss or the boss table has no
    // such id. If both rows are missing, ShowPicture switches the image off.
    boss ? ShowPicture(*MaterialImage, boss) : ShowPicture(*MaterialImage, monster);

    // The row is part of the condition because the hint reads its rank. For a monster of rank 4,
    // the text gets the numbers 4 and 5.
    const bool isFirstWin = monster && mailData->SubType() == MailSubType::MailSubtypeMonstorFirstWin;
    canNextLevel->Owner().SetActive(isFirstWin);
    if (isFirstWin) canNextLevel->SetText(Word("UI.MailFirstHitTips", {monster->GetRank(), monster->GetRank() + 1}));

    BossBleedObjs->SetActive(IsAgainstBoss());
    BossBleedZero->SetActive(mailData->SubType() == MailSubType::KillBoss);
    BossBleed->SetText(
        Word("UI.ChoseFleetHealth",
             {OvrenUtils::GetStringWithSpecialColor("-" + ReportModel::GetShare(report.leftHp), Color{1, 0, 0, 1})}));
}

// Gathers experience and items in one set, then lets the mail's subtype decide which grid gets it.
// Each grid gets a Show call for every report, with the empty `none` where nothing applies, so
// that no grid is left out when the view changes to another mail.
void MailInformationShowMonsterReport::ShowRewards(const Msg::MonsterReport& report) {
    using enum MailSubType;
    ReportModel::Amounts rewards;
    // A boss may have the same table id as a monster, whose experience must not be shown for it.
    const auto monster = IsAgainstBoss() ? nullptr : MonsterManager::Instance()->GetDataByID(report.MonsterId);
    if (monster && monster->GetExp() > 0) rewards.Set(ItemId::PlayerExp, monster->GetExp());
    for (const auto& [item, count] : report.items) rewards.Set(item, count);

    const MailSubType type = mailData->SubType();
    const ReportModel::Amounts none;
    // For a KillBoss mail, ItemTransform gets the rewards and BossDeadItems the extra items. For a
    // ChallengeBoss mail, only BossChanllageItems gets the rewards. A mail about a monster that is
    // neither a success nor a first win leaves all three with `none`.
    const bool isKill = type == MailSubtypeMonstorSuccess || type == MailSubtypeMonstorFirstWin || type == KillBoss;
    ItemTransform->Show(isKill ? rewards : none);
    BossDeadItems->Show(type == KillBoss ? report.extraitems : none);
    BossChanllageItems->Show(type == ChallengeBoss ? rewards : none);
    // These two lists don't depend on the subtype.
    ExtraitemInAlliance->Show(report.allianceItems);
    ActivityItemsGrid->Show(report.actItems);
}

// ---- Rallies against a boss

void MailInfoShowBossMonsterReport::ChangeData(const Ref<MailData>& mail) {
    MailInfomationShowBase::ChangeData(mail);
    if (!mail) return RefreshEnd();
    ShowTitleAndSummary();
    const auto reportModel = Model<ReportModel>();
    const std::string& id = mail->mail->ContentTargetId;
    if (!ShowKept(reportModel->GetBossReportInfo(id))) reportModel->LookBossReport(id, WhileShown());
}

void MailInfoShowBossMonsterReport::RefreshInfo(const Value& info) {
    constexpr int kFullHealth = 10'000;  // in hundredths of a percent
    if (!info) return RefreshEnd();
    const Msg::BossReport& report = *info.As<Ref<Msg::BossReport>>();
    ReportBody->SetActive(true);
    mWpoint = {.x = report.X, .y = report.Y};
    HandleLinks(MsgText);

    const auto boss = BossManager::Instance()->GetDataByID(report.BossId);
    // A missing row is logged but doesn't stop the report: the picture is switched off, the name
    // stays empty, and the health and troop numbers still appear.
    if (!boss) OvrenDebug::LogError(fmt::format("Boss has no row {}", report.BossId));
    ShowPicture(*MaterialImage, boss);
    // The cast prevents an integer division, which would give 0 for anything below full health.
    // For example, 2500 becomes 0.25.
    health->SetValue(static_cast<double>(report.leftHp) / kFullHealth);
    const std::string name = boss ? Word(boss->GetName()) : "", loss = "-" + ReportModel::GetShare(report.lossHp);
    // The two conditions exclude each other, so exactly one of the texts is active. Both are
    // filled anyway, which keeps the hidden one from holding the name of an earlier boss.
    KillBoss->Owner().SetActive(report.leftHp <= 0);
    KillBoss->SetText(Word("UI.KillWhale", {name, loss}));
    FightBoss->Owner().SetActive(report.leftHp > 0);
    FightBoss->SetText(Word("UI.FightWhale", {name, loss, ReportModel::GetShare(report.leftHp)}));

    TroopsTransform->SetActive(!report.troops.empty());
    OvrenUtils::AddItems(report.troops, TroopsTransform, TroopManagers, CellName::BossMonsterPlayerCell);
    LostCombate->SetText(fmt::format("-{}", report.LossScore));
    WoundedSoliderCount->SetText(OvrenUtils::GetStrForNumber(report.wounded));
    SoliderCount->SetText(OvrenUtils::GetStrForNumber(report.total));
    AliveCount->SetText(OvrenUtils::GetStrForNumber(report.alive));
    WaitFor(0.1f);
}

// ---- Gathering

void MailInformationShowCollectionReport::ChangeData(const Ref<MailData>& mail) {
    MailInfomationShowBase::ChangeData(mail);
    if (!mail) return;
    NameText->SetText(mail->GetMailTietle());
    const std::string& id = mail->mail->ContentTargetId;
    if (!ShowKept(Model<ReportModel>()->GetCollectionReportInfo(id)))
        ReportModel::LookCollectionReport(id, WhileShown());
}

// Works without a table row for the collection point too: the picture, the icon and the tax are
// then left out, while the amount, the place and the items are still shown.
void MailInformationShowCollectionReport::RefreshInfo(const Value& info) {
    constexpr int kIconSize = 32;
    if (!info) return RefreshEnd();
    const Msg::CollectionReport& report = *info.As<Ref<Msg::CollectionReport>>();
    const auto point = CollectPointManager::Instance()->GetDataByID(report.PointId);
    ReportBody->SetActive(true);
    GetCount->SetText(OvrenUtils::GetSymbolForNumber(report.GainCount));
    MaterialImage->SetEnabled(bool(point));
    // The tax line needs the row as well as a tax, because the name of the resource comes from the
    // row.
    MailResTax->Owner().SetActive(point && report.Tax > 0);

    // Stays empty without a row, so the message then begins directly with the mail's own text.
    std::string icon;
    if (point) {
        const std::string resource = ResourceModel::GetResourceName(point->GetDropType(), point->GetDropId());
        icon = OvrenUtils::GetImageRegexText(ResourceModel::GetMainUIResourceIconName(point->GetDropId()),
                                             AssetManager::Atlas_Common, kIconSize, kIconSize);
        MaterialImage->SetSprite(ResourceModel::GetResourceSprite(point->GetDropType(), point->GetDropId()));
        MailResTax->SetText(Word("UI.MailResTax", {resource, report.GainCount, resource, report.Tax}));
    }
    // The coordinates are coloured first, and the coloured text is then wrapped in the
    // "mailGather" link below.
    const std::string place = OvrenUtils::GetStringWithSpecialColor(
        OvrenUtils::GetPos({std::to_string(report.X), std::to_string(report.Y)}), "#73B464");
    mWpoint = {.x = report.X, .y = report.Y};
    MsgText->SetText(
        fmt::format("{}{} {}", icon, mailData->GetMailMsg(), OvrenUtils::GetLinkRegexText("mailGather", place)));
    // Has to follow SetText, because the link is part of the text that was just composed.
    HandleLinks(MsgText);
    ItemTransform->Show(report.items);
    ActivityItemsGrid->Show(report.actItems);
    WaitFor(0.1f);
}
