// The players' mailboxes: mails are added, fetched and deleted, and their items collected.
#include "engine/data/WholeNumber.h"
#include "server/alliance/Neighbours.h"
#include "server/city/Bag.h"
#include "server/social/Chat.h"
#include "server/social/Mail.h"

namespace server {

struct MailClock {
    int64_t last = 0;
    BOUND_RECORD(MailClock)
};
BIND(MailClock, last)
BIND(Correspondents, uids)

namespace {

constexpr int kMaxOfAKind = 100;

std::vector<Ref<Msg::Mail>>& MailboxOf(Player& player) { return player.Get<Msg::MailList>().Mails; }

void ThrowAway(Player& player, const Ref<Msg::Mail> mail) {
    OnMailGone::RunAll(player.world, player.uid, player, *mail);
    std::erase_if(MailboxOf(player), [&](const auto& kept) { return kept->Id == mail->Id; });
}

// Makes room for a new mail: if the mailbox is full of this kind, deletes the oldest one. If the sender wrote at least
// half of them, their own oldest mail is deleted. Otherwise letters from players to whom this player hasn't written go
// first. Mails with items that are still to be collected are neither counted nor deleted.
void MakeRoom(Player& player, const Msg::Mail& newest) {
    const auto& mails = MailboxOf(player);
    const auto canGo = [&](const auto& mail) {
        return mail->MailType == newest.MailType && mail->AttachmentState != MailAttachmentStateNotGot;
    };
    if (std::ranges::count_if(mails, canGo) < kMaxOfAKind) return;
    const auto isOfSender = [&](const auto& mail) { return canGo(mail) && mail->SendUid == newest.SendUid; };
    const auto isOfStranger = [&](const auto& mail) {
        return canGo(mail) && std::ranges::count(player.Get<Correspondents>().uids, mail->SendUid) == 0;
    };
    const bool isHalfTheirs = std::ranges::count_if(mails, isOfSender) >= kMaxOfAKind / 2;
    const auto first =
        isHalfTheirs ? std::ranges::find_if(mails, isOfSender) : std::ranges::find_if(mails, isOfStranger);
    ThrowAway(player, *(first != mails.end() ? first : std::ranges::find_if(mails, canGo)));
}

// Delivers a mail that an earlier version has held back, because the player's mailbox was damaged.
const Timer mailWaits("MailWaits", [](Player& player, int64_t id) {
    PostMail(player, player.world.Get<Msg::Mail>(id));
    player.world.Delete<Msg::Mail>(id);
});

// Returns whether the mail reports only what happens all the time, or what went well anyway: a load, a beaten husk, a
// raid that has failed, a war of others. Such reports arrive as read. Otherwise they would hide letters and gifts in
// the number of unread mails.
bool IsRoutine(const Msg::Mail& mail) {
    using enum MailSubType;
    switch (static_cast<MailSubType>(mail.MailSubType)) {
        case MailSubtypeBattleAttackSuccess:
        case MailSubtypeBattleDefenceWin:
        case MailSubtypeBattleScouted:
        case MailSubtypeMassedAttackVictory:
        case MassedDefenceVictory:
        case MassedAttackVictory:
        case MailSubtypeMonstorSuccess:
        case MailSubtypeMonstorFirstWin:
        case KillBoss:
        case KillingAssemblyBoss:
        case MailSubtypeAllianceContributeRank: return true;
        default: return mail.MailType == MailTypeCollection || mail.ContentStrId == SystemMailId::CastleWarOver;
    }
}

}  // namespace

std::optional<int64_t> NumberOfId(const std::string& id) { return ParseWhole<int64_t>(id); }

int64_t NextMailTime(World& world) {
    int64_t& last = world.Get<MailClock>(0).last;
    return last = std::max(world.Now() * 1'000'000'000, last + 1);
}

Ref<Msg::Mail> FindMail(Player& player, const std::string& id) {
    return FindWith(MailboxOf(player), &Msg::Mail::Id, id);
}

void PostMail(Player& player, Msg::Mail mail) {
    if (IsNeighbour(player.world, player.uid)) return;
    if (mail.Id.empty()) mail.Id = std::to_string(player.world.NewId());
    mail.NanoSeconds = NextMailTime(player.world);
    mail.AttachmentState = mail.Items.empty() ? MailAttachmentStateNull : MailAttachmentStateNotGot;
    mail.ReadState |= IsRoutine(mail);
    std::erase_if(MailboxOf(player), [&](const auto& kept) { return kept->Id == mail.Id; });
    MakeRoom(player, mail);
    player.Push(mail);
    mail.ChatMsgs.clear();
    MailboxOf(player).push_back(MakeRef<Msg::Mail>(std::move(mail)));
}

void SendSystemMail(Player& player, int content, std::vector<std::string> words,
                    const OrderedMap<int32_t, int32_t>& items) {
    Msg::Mail mail{.MailType = MailTypeSystem,
                   .MailSubType = static_cast<int32_t>(MailSubType::MailSubtypeSystemClient),
                   .ContentStrId = content,
                   .ContentArgs = std::move(words)};
    for (const auto& [item, count] : items)
        if (count > 0) mail.Items.Set(std::to_string(item), count);
    PostMail(player, std::move(mail));
}

static void DeleteEarlier(Player& player, const std::function<bool(const Msg::Mail&)>& isSame) {
    const auto mails = MailboxOf(player);  // a copy, because ThrowAway changes the mailbox
    for (const auto& mail : mails)
        if (isSame(*mail)) ThrowAway(player, mail);
}

void RepeatSystemMail(Player& player, int content, std::vector<std::string> words) {
    DeleteEarlier(player, [&](const auto& mail) { return mail.ContentStrId == content && mail.ContentArgs == words; });
    SendSystemMail(player, content, std::move(words));
}

void SendAllianceMail(Player& player, MailSubType kind, int64_t alliance, std::vector<std::string> words) {
    const std::string target = std::to_string(alliance);
    DeleteEarlier(player, [&](const auto& mail) {
        return mail.MailType == MailTypeAlliance && mail.MailSubType == static_cast<int32_t>(kind) &&
               mail.ContentTargetId == target && mail.ContentBriefArgs == words;
    });
    PostMail(player, {.MailType = MailTypeAlliance,
                      .MailSubType = static_cast<int32_t>(kind),
                      .ContentBriefArgs = std::move(words),
                      .ContentTargetId = target});
}

// Returns whether the client lists this mail. Letters from a blocked player are hidden until the block ends.
static bool IsShown(const Player& player, const Msg::Mail& mail) {
    return mail.MailType != MailTypePrivate || !HasBlocked(player.world, player.uid, mail.SendUid);
}

static const OnEnter hearsOfHisMail([](Player& player) {
    Msg::AllMailIds held;
    for (const auto& mail : MailboxOf(player))
        if (IsShown(player, *mail)) held.ids.push_back(mail->Id);
    player.Push(held);
});

static const Handler onGetMailList([](Player& player, const Msg::GetMailList& request) {
    Msg::MailList newer;
    for (const auto& mail : MailboxOf(player))
        if ((request.MailType < 0 || mail->MailType == request.MailType) && mail->NanoSeconds > request.NanoSeconds &&
            IsShown(player, *mail)) {
            mail->ReadState |= IsRoutine(*mail);  // in earlier versions, only some of these arrived as read
            newer.Mails.push_back(mail);
        }
    return newer;
});

// Gives the player the items of mails that are still to be collected. If a mail was collected on another device, this
// one doesn't know it yet, so the mail is sent again.
static const Handler onRecvItem([](Player& player, const Msg::RecvItem& request) {
    for (const std::string& id : request.id) {
        const auto mail = FindMail(player, id);
        if (!mail) continue;
        if (mail->AttachmentState != MailAttachmentStateNotGot) {
            player.Push(*mail);
            continue;
        }
        mail->AttachmentState = MailAttachmentStateGot;
        mail->ReadState = true;
        for (const auto& [item, count] : mail->Items) Bag(player).Give(std::stoi(item), count);
    }
});

// Deletes mails. Refuses if one has items that are still to be collected. Ignores mails that have already been deleted
// to make room.
static const Handler onDeleteMail([](Player& player, const Msg::DeleteMail& request) {
    for (const std::string& id : request.id)
        if (const auto mail = FindMail(player, id)) {
            Require(mail->AttachmentState != MailAttachmentStateNotGot, "ErrorCode_TooEarly");
            ThrowAway(player, mail);
        }
});

}  // namespace server
