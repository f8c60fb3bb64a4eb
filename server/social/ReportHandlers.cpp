// Events on the map are stored as reports, and mails refer to them.
#include "rules/BuffId.h"
#include "rules/ItemId.h"
#include "server/alliance/Alliance.h"
#include "server/city/Bag.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/social/BotPhrases.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"
#include "server/world/fights/Reports.h"
#include "server/world/map/NodeKind.h"

namespace server {

// How many mails and lines of the chat point to a report.
struct ReportHolders {
    int32_t count = 0;
    BOUND_RECORD(ReportHolders)
};
BIND(ReportHolders, count)

struct RaidComfort {
    int64_t time = 0;  // when the player last got a shield after a raid
    BOUND_RECORD(RaidComfort)
};
BIND(RaidComfort, time)

namespace {

using MailWords = std::vector<std::string>;

bool IsDefence(MailSubType kind) {
    using enum MailSubType;
    return kind == MailSubtypeBattleDefenceWin || kind == MailSubtypeBattleDefenceFail ||
           kind == MassedDefenceVictory || kind == MassedDefenceFailed;
}

Msg::Mail MailOfReport(World& world, const Report& report) {
    const MapNode& place = report.place;
    const auto mail = [&](MailType kind, MailWords words) {
        return Msg::Mail{.MailType = kind,
                         .MailSubType = static_cast<int32_t>(report.kind),
                         .ContentBriefArgs = std::move(words),
                         .ContentTargetId = report.id};
    };
    const std::string cid = std::to_string(place.cid), x = std::to_string(place.tile.x),
                      y = std::to_string(place.tile.y);
    if (const auto* trip = std::get_if<Msg::CollectionReport>(&report.content))
        return mail(MailTypeCollection, {cid, std::to_string(trip->GainCount)});
    if (report.kind >= Report::MailSubtypeMonstorSuccess) return mail(MailTypeMonster, {cid, "", "", "", x, y});
    // The mail names one player. After a fight this is the attacked player, even in that player's own mail. After a
    // scouting, each of the two players gets a mail that names the other.
    const int64_t holder = NodeKind::Of(place).HolderOf(world, place);
    const int64_t named = IsDefence(report.kind) ? holder : report.opponent;
    return mail(MailTypeBattle, {std::to_string(place.type), cid, NameOf(world, named),
                                 TagOf(world, named != 0 ? named : holder), x, y});
}

// Returns a stored report. Its id can be guessed, so the player needs a mail about it, or a chat line that shows it.
template <class Content>
Content KeptReport(Player& player, const std::string& id) {
    const auto number = NumberOfId(id);
    const Content* report = number ? player.world.Peek<Content>(*number) : nullptr;
    Require(report && (HasMailOfReport(player, id) || IsReportShownTo(player, id)), "ErrorCode_ReportIsGone");
    return *report;
}

template <class Content, class Request>
Content LookAtReport(Player& player, const Request& request) {
    return KeptReport<Content>(player, request.Id);
}

// Gives a raided player an hour of healing and a shield, at most once a day. If the player is away, it is put up at
// once: in the mail it wouldn't help against the next raids of the night. A player who is there, or whose troops are on
// the way to attack others, gets it by mail, but only if none is left. Otherwise friends could raid each other to hoard
// shields.
void Comfort(Player& player) {
    constexpr int64_t kShieldOfTheNight = 8 * 3600;  // seconds
    const auto isWaiting = [&](int content) {
        return std::ranges::any_of(player.Get<Msg::MailList>().Mails, [content](const auto& mail) {
            return mail->ContentStrId == content && mail->AttachmentState == MailAttachmentStateNotGot;
        });
    };
    int64_t& last = player.Get<RaidComfort>().time;
    if (player.Now() < last + kDay) return;
    if (!player.IsOnline() && !IsAtWar(player)) {
        last = player.Now();
        StartBuff(player, BuffId::Shield, kShieldOfTheNight);
        // Sends no second mail while the first one waits. A full mailbox deletes no mails with unclaimed items, so
        // these would pile up while a player is away for weeks.
        if (!isWaiting(SystemMailId::ShieldIsUp))
            SendSystemMail(player, SystemMailId::ShieldIsUp, {}, {{ItemId::SpeedUpHealing1H, 1}});
        return;
    }
    if (Bag(player).Count(ItemId::Shield8H) > 0 || isWaiting(SystemMailId::AfterRaid)) return;
    last = player.Now();
    SendSystemMail(player, SystemMailId::AfterRaid, {}, {{ItemId::Shield8H, 1}, {ItemId::SpeedUpHealing1H, 1}});
}

}  // namespace

bool HasMailOfReport(Player& player, const std::string& report) {
    return std::ranges::any_of(player.Get<Msg::MailList>().Mails, [&](const auto& mail) {
        return mail->MailType >= MailTypeBattle && mail->ContentTargetId == report;
    });
}

void HoldReport(World& world, const std::string& report) {
    if (const auto id = NumberOfId(report)) ++world.Get<ReportHolders>(*id).count;
}

void ReleaseReport(World& world, const std::string& report) {
    const auto id = NumberOfId(report);
    if (!id || --world.Get<ReportHolders>(*id).count > 0) return;
    world.Delete<ReportHolders>(*id);
    world.Delete<Msg::BattleReportInfo>(*id);
    world.Delete<Msg::SpyReport>(*id);
    world.Delete<Msg::MonsterReport>(*id);
    world.Delete<Msg::BossReport>(*id);
    world.Delete<Msg::CollectionReport>(*id);
}

static const OnReport becomesMail([](Player& player, const Report& report) {
    const int64_t id = NumberOfId(report.id).value();
    std::visit([&]<class Content>(const Content& content) { player.world.Get<Content>(id) = content; }, report.content);
    HoldReport(player.world, report.id);
    using enum MailSubType;
    PostMail(player, MailOfReport(player.world, report));
    const bool isLost = report.kind == MailSubtypeBattleDefenceFail || report.kind == MassedDefenceFailed;
    if (!isLost || report.place.type != MapRules::City || report.place.owner != player.uid) return;
    FinishedAlone::Add(player, &FinishedAlone::raiders, report.opponent);
    LetAllySpeak(player, kWasRaided);
    Comfort(player);
});

static const OnMailGone dropsReport([](Player& player, const Msg::Mail& mail) {
    if (mail.MailType >= MailTypeBattle) ReleaseReport(player.world, mail.ContentTargetId);
});

static const Handler onLookBattleReport([](Player& player, const Msg::LookBattleReport& request) {
    return KeptReport<Msg::BattleReportInfo>(player, request.battleId);
});

static const Handler onLookSpyReport(RouteName::LookSpyReport, &LookAtReport<Msg::SpyReport, Msg::LookSpyReport>);

static const Handler onLookMonsterReport(RouteName::LookMonsterReport,
                                         &LookAtReport<Msg::MonsterReport, Msg::LookMonsterReport>);
static const Handler onLookBossReport(RouteName::LookBossReport, &LookAtReport<Msg::BossReport, Msg::LookBossReport>);
static const Handler onLookCollectionReport(RouteName::LookCollectionReport,
                                            &LookAtReport<Msg::CollectionReport, Msg::LookCollectionReport>);

}  // namespace server
