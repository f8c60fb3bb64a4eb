/*
 * Wraps a mail from the server for display. The constructor turns attachments into items and, for
 * private mails, builds the lines; the getters derive texts and pictures from the type and subtype
 * on demand. OutcomeOf is the shared basis of the battle and monster pictures, so a report without
 * an outcome has neither icon nor background.
 */
#include "social/mail/MailData.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "gds/SystemMailNew.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "social/mail/MailArgs.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/PlainText.h"

ReportOutcome OutcomeOf(MailSubType type) {
    switch (type) {
        using enum MailSubType;
        case MailSubtypeBattleAttackSuccess:
        case MailSubtypeBattleDefenceWin:
        case MailSubtypeBattleScoutWin:
        case MailSubtypeMassedAttackVictory:
        case MassedDefenceVictory:
        case MassedAttackVictory:
        case MailSubtypeMonstorSuccess:
        case MailSubtypeMonstorFirstWin:
        case KillBoss:
        case ChallengeBoss:
        case KillingAssemblyBoss:
        case ChallengeAssemblyBoss: return ReportOutcome::Win;
        case MailSubtypeBattleAttackFail:
        case MailSubtypeBattleDefenceFail:
        case MailSubtypeBattleScoutFail:
        // A mail about being scouted is shown like a lost battle.
        case MailSubtypeBattleScouted:
        case MailSubtypeAssemblingAttackFailed:
        case MassedDefenceFailed:
        case MassedAttackFailed:
        case AttackNoEnoughCambate:
        case MailSubtypeMonstorFail: return ReportOutcome::Loss;
        default: return ReportOutcome::None;
    }
}

// ---- A line

MailMsgInfo::MailMsgInfo(const Msg::Mail& mail, const Ref<Msg::MailChatMsg>& line)
    : mailChatMsg(line),
      msg(line ? AsPlainLetter(line->content)
               : Word("UI.AllMail", {AsPlainLetter(MailArgs(mail.ContentBriefArgs).Raw(0))})),
      msgTime(line ? line->NanoSeconds : mail.NanoSeconds),
      uId(line ? line->SpeakUid : mail.SendUid) {
    // A null `line` makes the mail itself the source of the time and the sender, and its first
    // summary argument the source of the text.
    const auto player = Model<PlayerInfoModel>();
    IsMine = player->IsMe(uId);
    if (IsMine) SendHead = player->GetPlayerInfo()->HeadId;
}

std::string MailMsgInfo::IsShowTime(int64_t LastTime) const {
    constexpr int64_t kPause = 61 * MailData::kSecond;
    // A line written 60 seconds after the last one gets no time, one written 61 seconds after it
    // does. GetDataTimeLocal is given seconds, hence the division.
    return msgTime - LastTime < kPause ? "" : OvrenUtils::GetDataTimeLocal(msgTime / MailData::kSecond);
}

// ---- A mail

MailData::MailData(Ref<Msg::Mail> message)
    : mail(std::move(message)), TypeOfMail(static_cast<MailType>(mail->MailType)), MailTime(mail->NanoSeconds) {
    for (const auto& [key, count] : mail->Items) {
        // An unreadable key is logged and skipped, so ItemDatas can be shorter than mail->Items.
        if (const auto id = MailArgs::Parse32(key))
            ItemDatas.push_back(ItemInfoEntity::Of(*id, count));
        else
            OvrenDebug::LogError(key + ":is not a itemId ");
    }
    // For other types MsgInfos stays empty, and MailTime keeps the mail's own time.
    if (TypeOfMail != MailTypePrivate) return;

    // A mail to the whole alliance gets one null line for each of its ContentArgs, and MailMsgInfo
    // fills it from the mail. Without arguments there are no lines.
    const bool isToAll = SubType() == MailSubType::MailSubtypePrivateAlliance;
    for (const auto& line : isToAll ? std::vector<Ref<Msg::MailChatMsg>>(mail->ContentArgs.size()) : mail->ChatMsgs)
        MsgInfos.push_back(MakeRef<MailMsgInfo>(*mail, line));
    // The sort makes front() the oldest line, which the next step needs; lines with equal times
    // keep their order.
    std::ranges::stable_sort(MsgInfos, {}, [](const auto& line) { return line->msgTime; });
    if (!MsgInfos.empty()) MailTime = MsgInfos.front()->msgTime;
}

std::string MailData::GetMailSender() const {
    if (TypeOfMail == MailTypeSystem || TypeOfMail == MailTypeBattle) return Word("Sender.System");
    if (TypeOfMail != MailTypePrivate && TypeOfMail != MailTypeAlliance) return "";
    const std::string name = OvrenUtils::CovrtToALlName(mail->sendAllianceShortName, mail->SendName);
    return SubType() == MailSubType::MailSubtypePrivateAlliance ? Word("UI.AllMail", {name}) : name;
}

std::string MailData::GetMailTietle() const { return ReportModel::GetReportTitle(*this); }

std::string MailData::GetMailMsg() const { return Model<ReportModel>()->GetReportMsg(*this, /*isInMailItem=*/true); }

std::string MailData::GetMailTime() const { return OvrenUtils::GetDataTimeLocal(MailTime / kSecond); }

Ref<Sprite> MailData::GetMailIcon() const {
    const auto load = [](const std::string& name) {
        return name.empty() ? nullptr : AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_UI);
    };
    switch (TypeOfMail) {
        case MailTypePrivate: return RoleModel::GetHeadIconSprite(mail->SendHead);
        case MailTypeAlliance: return load("Mail_Legion");
        case MailTypeSystem: return load("Mail_System_mail");
        case MailTypeBattle:
        case MailTypeMonster: return load(GetSubTypIcon(SubType()));
        case MailTypeCollection: {
            // Id gives 0 for a missing or unreadable argument; if no point has the id, the mail
            // has no icon.
            const auto point = CollectPointManager::Instance()->GetDataByID(MailArgs(mail->ContentBriefArgs).Id(0));
            return point ? load(point->GetIconId()) : nullptr;
        }
        default: return nullptr;
    }
}

std::string MailData::GetSubTypIcon(MailSubType type) {
    using enum MailSubType;
    if (OutcomeOf(type) != ReportOutcome::Win)
        return OutcomeOf(type) == ReportOutcome::Loss ? "Mail_Combat_failure" : "";
    // Wins are told apart by their numeric value in MailSubType. Group bosses are tested first,
    // since each test also accepts all higher values. A new winning subtype thus gets its icon
    // from its place in the enum.
    if (type >= KillingAssemblyBoss) return "Mail_GroupBossmonster";
    if (type >= KillBoss) return "Mail_WorldBossmonster";
    return type >= MailSubtypeMonstorSuccess ? "Mail_monster" : "Mail_Battle_victory";
}

std::string MailData::GetSubTypBackIcon(MailSubType type) {
    if (OutcomeOf(type) != ReportOutcome::Win) return OutcomeOf(type) == ReportOutcome::Loss ? "Mail_bg_Lost" : "";
    // The background knows only two kinds of win, so bosses at or above this value share the
    // monsters' picture.
    return type >= MailSubType::MailSubtypeMonstorSuccess ? "Mail_bg_Monster" : "Mail_bg_Win";
}

void MailData::SetMailBackIcon(const Handle<Image>& back) const {
    switch (TypeOfMail) {
        case MailTypePrivate: {
            const auto head = GetMailIcon();
            back->SetSprite(head);
            // Without a portrait the image is disabled.
            return back->SetEnabled(bool(head));
        }
        case MailTypeAlliance: return ShowBackground(back, "Mail_Legion");
        case MailTypeSystem: {
            const auto row = SystemMailNewManager::Instance()->GetDataByID(mail->ContentStrId);
            // A mail without a row in the table falls back to the general background; a row with
            // an empty name hides the image.
            return ShowBackground(back, row ? row->GetMailMap() : "Mail_bg_System");
        }
        case MailTypeBattle:
        case MailTypeMonster: return ShowBackground(back, GetSubTypBackIcon(SubType()));
        default: return ShowBackground(back, "");
    }
}

void MailData::ShowBackground(const Handle<Image>& back, const std::string& name) {
    const auto picture =
        name.empty() ? nullptr : AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_MailBgPath);
    back->SetSprite(picture);
    // The image is also hidden if a name yields no sprite, not just if the name is empty.
    back->SetEnabled(bool(picture));
}
