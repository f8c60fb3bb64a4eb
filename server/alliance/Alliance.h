#pragma once
#include "rules/AllianceRules.h"
#include "rules/AllianceWeek.h"
#include "rules/TaskKindId.h"
#include "server/host/Handler.h"

namespace server {

// An alliance as the world stores it, by the alliance's id.
struct AllianceRecord {
    std::string name, tag, flag, notice;
    int32_t language = 0;
    bool isOpen = true;  // whether players can join without an application
    // The alliance's gift level, and its experience towards the next level. Each present that a member opens brings
    // experience. Each new level brings every member a reward.
    int32_t giftLevel = 1, giftExp = 0;
    int32_t funds = 0;  // the alliance's money from donations; pays for the shop's goods and for buildings
    int64_t founder = 0;
    std::vector<int64_t> members, applicants;
    std::vector<int64_t> removed;           // former members who can only come back if an application is accepted
    std::vector<int64_t> friends, enemies;  // ids of the alliances that this one has marked as friends or enemies
    BOUND_RECORD(AllianceRecord)
};

// A player's alliance and invitations, stored by the player's uid.
struct Membership {
    int64_t alliance = 0;  // id of the player's alliance; 0 means none
    int32_t position = 0;  // rank in the alliance, from 0 to 4; 4 is the leader's
    // When the player last joined an alliance, and last left one by choice; 0 means never.
    int32_t joined = 0, left = 0;
    int64_t lastSeen = 0;  // when the player last entered the game, or joined an alliance while in it
    // The highest gift level whose reward the player has taken, or can't take because the alliance had reached that
    // level before the player joined.
    int32_t giftLevel = 0;
    std::vector<int64_t> invitations;  // ids of alliances that have invited the player
    std::vector<int64_t> declined;     // ids of alliances whose invitation the player has declined
    // Ids of alliances into which another player, not only a bot, has ever invited this one.
    std::vector<int64_t> friendly;
    // Id of the alliance that the player has last left by choice, and can join again without a wait; 0 means none. It
    // stays if the player comes back, until the player joins another one.
    int64_t former = 0;
    int32_t formerPosition = 0;  // the rank that the player had there, and gets back; officers come back as veterans
    // Whether a bot has made the player the leader, which happens once.
    bool hasBeenHandedTheLead = false;
    // Returns whether the player left an alliance so recently that most others don't admit the player yet.
    bool HasJustLeft(int64_t now) const;
    BOUND_RECORD(Membership)
};

// A function that writes one value, such as the gift level, into the message that shows a member the alliance. See
// AllianceFact.
using FactForMember = std::function<void(Player& member, Msg::AllianceInfo& seen)>;

// Gives access to one alliance: its record, its members, and what they see of it.
class Alliance {
public:
    static constexpr int kLeader = AlliancePositionType::Position4, kOfficer = AlliancePositionType::Position3,
                         kVeteran = AlliancePositionType::Position2;

    Alliance(World& world, int64_t id) : world_(world), id_(id) {}
    // Returns the player's alliance. Throws a Refusal if there is none, or if the player's rank in it is below
    // `lowestPosition`.
    static Alliance Of(Player& player, int lowestPosition = 0);
    using Right = AllianceRightId::Id;
    // Returns the player's alliance. Throws a Refusal if the player's rank in it is too low for `right`.
    static Alliance WithRight(Player& player, Right right);
    // Returns the alliance with this id. Throws a Refusal if there is none.
    static Alliance Find(World& world, int64_t id);
    static std::vector<Alliance> All(World& world);  // returns all alliances, the strongest first
    static Alliance Found(World& world, const AllianceRecord& record, int64_t leader);

    int64_t Id() const { return id_; }
    World& Where() const { return world_; }
    AllianceRecord& Get() const { return world_.Get<AllianceRecord>(id_); }
    const AllianceRecord& Read() const;  // returns an empty record if the alliance has been dissolved
    bool IsFull() const;
    bool IsOpenTo(int64_t uid) const;  // returns whether the player can join without an application
    // Returns whether at least three human members have blocked this player. Bots don't keep such a member.
    // Members of less than a week don't count: otherwise three new accounts could get a player removed.
    bool IsBlockedByMany(int64_t uid) const;
    int64_t Leader() const;
    int64_t Power() const;
    int64_t Kills() const;
    int Place() const;  // returns the alliance's rank by power; 1 is the strongest
    int RelationTo(int64_t other) const;

    void Admit(int64_t uid, int position = 0);
    // Ends a membership. If it was the last one, the alliance is deleted. Players who leave have to wait before they
    // can join another alliance; those who are removed needn't. The old alliance is open to them at once, but only if
    // they leave once in this time: otherwise they could come and go all the time.
    void Part(int64_t uid, bool isRemoved = false);
    // Shows online members the alliance's current state. The others get it at their next login.
    void Tell() const;
    using Event = AllianceEventId::Id;
    void Log(Event event, std::vector<std::string> words = {}) const;
    // Gives each member a present: `gift` is its id in the table LeagueGift, `giver` the player whom the members should
    // thank for it, or 0. If `hidesName` is true, they don't learn the giver's name.
    void Give(int gift, int64_t giver, bool hidesName = false) const { GiveTo(Read().members, gift, giver, hidesName); }
    void GiveTo(const std::vector<int64_t>& members, int gift, int64_t giver, bool hidesName = false) const;

    Msg::AllianceInfo ShowTo(int64_t viewer) const { return ShowTo(viewer, Portray(Place())); }
    // Returns at most `most` alliances for which `fits` returns true, the strongest first.
    static std::vector<Ref<Msg::AllianceInfo>> List(Player& viewer, const std::function<bool(const Alliance&)>& fits,
                                                    size_t most = SIZE_MAX);

private:
    friend void ShowAlliance(Player& player);
    // Data that only the alliance's members get. It is computed once for all members, and then written into the message
    // to each of them.
    struct Inside {
        // `member`: the player whom the log names if computing a value fails.
        Inside(const Alliance& alliance, int64_t member);
        // The functions that write values, such as the alliance's gift level, into the message to one member: one for
        // each registered AllianceFact. If a value couldn't be computed, its function is empty.
        std::vector<FactForMember> facts;
        std::vector<int32_t> marks;
    };
    // Returns the part of the alliance's data that any player may see. `place` is the alliance's rank among all
    // alliances.
    Msg::AllianceInfo Portray(int place) const;
    Msg::AllianceInfo ShowTo(int64_t viewer, Msg::AllianceInfo portrait, const Inside* inside = nullptr) const;
    void TellMember(Player& member, const Msg::AllianceInfo& portrait, const Inside& inside) const;
    int64_t Sum(int64_t (*valueOf)(World& world, int64_t uid)) const;

    World& world_;
    int64_t id_;
};

// Adds a value to the message that shows members their alliance. The outer function computes the value once for all
// members. It returns a function that writes the value into the message for one member:
//     static const AllianceFact level([](const Alliance& alliance) {
//         return [level = alliance.Get().giftLevel](Player& member, Msg::AllianceInfo& seen) { seen.giftLv = level; };
//     });
using AllianceFact = Registry<struct AllianceFactList, FactForMember(const Alliance& alliance)>;

// Registers a function that marks buttons of the alliance's window with a red dot for all members, because something
// waits for them there. It appends values of AllianceRedPointType to `marks`.
using AllianceMark = Registry<struct AllianceMarkList, void(const Alliance& alliance, std::vector<int32_t>& marks)>;

// Registers a function that is called before a player joins or leaves an alliance, for example to pay out what the
// player has earned in the old alliance. It isn't called for bots.
using OnAllianceChange = Moment<struct OnAllianceChangeList>;

// Registers a function that is called when a player joins an alliance, for example to exclude the player from what the
// other members have earned before. It isn't called for bots.
using OnJoining = Moment<struct OnJoiningList>;

// Registers a function that is called when a player joins an alliance, and when a member enters the game. It isn't
// called for bots.
using OnMember = Moment<struct OnMemberList>;

// Asks the player's allies for help with an aid event, such as a dust storm in the player's city. `event` is its id in
// the table LeagueHelpEvent.
void AskForAid(Player& player, int event);
// Called when this alliance invites players in the world chat: lets the bots without an alliance join it, one after the
// other. Throws a Refusal if the alliance is full, or if no player is left to invite: players who have an alliance
// don't count, nor do those who haven't been in the game for three days, nor bots that still have to answer the last
// invitation.
void InviteEverybody(const Alliance& alliance);
// Returns the alliance that "Join any" leads to, or nothing if the player can't join one now.
std::optional<Alliance> AllianceFor(Player& player);
// Throws a Refusal if the flag has a part or a colour that isn't in the tables.
void RequireFlag(const std::string& flag);
// Throws a Refusal if an alliance's notice is too long or insults somebody.
void RequireNotice(const std::string& notice);
void CountDonation(World& world, int64_t uid, int points);  // counts a donation in the alliance's ranking of donors
bool HasDonated(World& world, int64_t uid);                 // returns whether the member has donated since Monday
// Counts an action for the tasks of the player's alliance.
void CountForAlliance(Player& player, TaskKindId::Id deed, int amount);
// Mails a member who leaves the alliance the rewards of its weekly tasks that the member hasn't taken yet.
void MailTaskRewards(Player& player);

// Deletes the alliance's requests for help. Call it when the alliance itself is deleted.
void ForgetRequestsForHelp(World& world, int64_t alliance);
void ShowAlliance(Player& player);  // sends the player the state of the player's alliance, or that there is none
std::string NameOf(World& world, int64_t uid);
std::string NamesOf(World& world, const std::vector<int64_t>& uids);  // returns the names with commas between them
int64_t AllianceIdOf(World& world, int64_t uid);  // returns the id of the player's alliance; 0 means none
std::string TagOf(World& world, int64_t uid);     // returns the short name of the player's alliance, or an empty text
// Returns whether both players are in the same alliance, or are the same player.
bool AreAllies(World& world, int64_t one, int64_t other);
Ref<Msg::AlliancePlayerInfo> DescribeMember(World& world, int64_t uid);

}  // namespace server
