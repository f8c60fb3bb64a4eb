#pragma once
#include "msg/alliance.h"
#include "msg/dataModel.h"
#include "rules/AllianceRules.h"
#include "rules/TaskKindId.h"
#include "server/host/Handler.h"

namespace server {

// An alliance as the world stores it, by the alliance's id.
struct AllianceRecord {
    std::string name, tag, flag, notice;
    int32_t language = 0;
    bool isOpen = true;                  // players join without an application
    int32_t giftLevel = 1, giftExp = 0;  // level and experience of the alliance's presents
    int32_t funds = 0;  // the alliance's money from donations; pays for the shop's goods and for buildings
    int64_t founder = 0;
    std::vector<int64_t> members, applicants;
    std::vector<int64_t> friends, enemies;  // ids of other alliances
    BOUND_RECORD(AllianceRecord)
};

// A player's alliance and invitations, stored by the player's uid.
struct Membership {
    int64_t alliance = 0;              // 0: none
    int32_t position = 0;              // rank in the alliance, from 0 to 4; 4 is the leader's
    int32_t joined = 0, left = 0;      // times; 0 means never
    int64_t lastSeen = 0;              // time of the last login
    int32_t giftLevel = 0;             // the highest present level whose rewards the player has taken
    std::vector<int64_t> invitations;  // ids of alliances that have invited the player
    std::vector<int64_t> declined;     // ids of alliances whose invitation the player has declined
    BOUND_RECORD(Membership)
};

// Writes a fact into what one member sees of the alliance; see AllianceFact.
using FactForMember = std::function<void(Player& member, Msg::AllianceInfo& seen)>;

// An alliance of players, for all parts of the game that have to do with it.
class Alliance {
public:
    static constexpr int kLeader = AlliancePositionType::Position4, kOfficer = AlliancePositionType::Position3,
                         kVeteran = AlliancePositionType::Position2;

    Alliance(World& world, int64_t id) : world_(world), id_(id) {}
    // Refuses if the player has no alliance, or a lower position in it.
    static Alliance Of(Player& player, int lowestPosition = 0);
    using Right = AllianceRightId::Id;
    static Alliance WithRight(Player& player, Right right);  // refuses if the player's position lacks the right
    static Alliance Find(World& world, int64_t id);          // refuses if no alliance has this id
    static std::vector<Alliance> All(World& world);          // returns all alliances, the strongest first
    static Alliance Found(World& world, const AllianceRecord& record, int64_t leader);

    int64_t Id() const { return id_; }
    World& Where() const { return world_; }
    AllianceRecord& Get() const { return world_.Get<AllianceRecord>(id_); }
    const AllianceRecord& Read() const { return world_.Read<AllianceRecord>(id_); }
    bool IsFull() const;
    int64_t Leader() const;
    int64_t Power() const;
    int64_t Kills() const;
    int Place() const;  // place among all alliances, by power
    int RelationTo(int64_t other) const;

    void Admit(int64_t uid, int position = 0);
    void Part(int64_t uid);  // removes a member; if it was the last one, the alliance is deleted
    // Shows online members the alliance's current state. The others get it at their next login.
    void Tell() const;
    using Event = AllianceEventId::Id;
    void Log(Event event, std::vector<std::string> words = {}) const;
    // Gives each member one present, a row of LeagueGift.
    void Give(int gift, int64_t giver, bool hidesName = false) const { GiveTo(Read().members, gift, giver, hidesName); }
    void GiveTo(const std::vector<int64_t>& members, int gift, int64_t giver, bool hidesName = false) const;

    Msg::AllianceInfo ShowTo(int64_t viewer) const { return ShowTo(viewer, Portray(Place())); }
    // Returns at most `most` alliances for which `fits` returns true, the strongest first.
    static std::vector<Ref<Msg::AllianceInfo>> List(Player& viewer, const std::function<bool(const Alliance&)>& fits,
                                                    size_t most = SIZE_MAX);

private:
    friend void ShowAlliance(Player& player);
    struct Inside {  // the facts that only members see, collected once for all of them
        Inside(const Alliance& alliance, int64_t member);  // if collecting fails, the log names this member
        std::vector<FactForMember> facts;  // results of AllianceFact; empty functions where collecting has failed
        std::vector<int32_t> marks;
    };
    Msg::AllianceInfo Portray(int place) const;  // returns what players outside the alliance may see of it, too
    Msg::AllianceInfo ShowTo(int64_t viewer, Msg::AllianceInfo portrait, const Inside* inside = nullptr) const;
    void TellMember(Player& member, const Msg::AllianceInfo& portrait, const Inside& inside) const;
    int64_t Sum(int64_t (*valueOf)(World& world, int64_t uid)) const;

    World& world_;
    int64_t id_;
};

// Adds a fact to what members see of their alliance. The outer function looks at the alliance once for all members:
//     static const AllianceFact level([](const Alliance& alliance) {
//         return [level = alliance.Get().giftLevel](Player& member, Msg::AllianceInfo& seen) { seen.giftLv = level; };
//     });
struct AllianceFact : Registry<AllianceFact, FactForMember(const Alliance& alliance)> {
    using Registry::Registry;
};

// Adds red marks for all members of an alliance, as numbers of AllianceRedPointType. Alliance::Tell sends them.
struct AllianceMark : Registry<AllianceMark, void(const Alliance& alliance, std::vector<int32_t>& marks)> {
    using Registry::Registry;
};

// Runs when a player joins an alliance, for example to exclude the player from what the others have earned before.
struct OnJoining : Moment<OnJoining> {
    using Moment::Moment;
};

// Runs when a player joins an alliance, and when a member logs in.
struct OnMember : Moment<OnMember> {
    using Moment::Moment;
};

void AskForAid(Player& player, int event);  // sends a request for help with an event, a row of LeagueHelpEvent
// Answers an invitation in the world chat: neighbours without an alliance join, one after the other. Refuses if the
// alliance is full, if no active player is without one, or if all of these have been invited already.
void InviteEverybody(const Alliance& alliance);
void RequireFlag(const std::string& flag);                  // refuses a flag that isn't made of the tables' parts
void RequireNotice(const std::string& notice);              // refuses a notice that is too long
void CountDonation(World& world, int64_t uid, int points);  // adds points to the ranking of donors
// Counts an action for the tasks of the player's alliance.
void CountForAlliance(Player& player, TaskKindId::Id deed, int amount);
void MailTaskRewards(Player& player);  // sends a member who leaves the rewards that are still to be taken

// Deletes the alliance's requests for help, when the alliance itself is deleted.
void ForgetRequestsForHelp(World& world, int64_t alliance);
void ShowAlliance(Player& player);  // sends the player's client its alliance, or that there is none
std::string NameOf(World& world, int64_t uid);
int64_t AllianceIdOf(World& world, int64_t uid);           // 0 means none
std::string TagOf(World& world, int64_t uid);              // the short name of the player's alliance
bool AreAllies(World& world, int64_t one, int64_t other);  // a player counts as their own ally
Ref<Msg::AlliancePlayerInfo> DescribeMember(World& world, int64_t uid);

}  // namespace server
