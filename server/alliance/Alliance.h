#pragma once
#include "msg/alliance.h"
#include "msg/dataModel.h"
#include "rules/AllianceRules.h"
#include "rules/TaskKindId.h"
#include "server/host/Handler.h"

namespace server {

// What the world keeps of an alliance, by the alliance's id.
struct AllianceRecord {
    std::string name, tag, flag, notice;
    int32_t language = 0;
    bool isOpen = true;                  // whoever wants to join need not ask
    int32_t giftLevel = 1, giftExp = 0;  // of its presents
    int32_t funds = 0;                   // its members earn them
    int64_t founder = 0;
    std::vector<int64_t> members, applicants;
    std::vector<int64_t> friends, enemies;  // other alliances
    BOUND_RECORD(AllianceRecord)
};

// What it keeps of a player's life among others, by his uid.
struct Membership {
    int64_t alliance = 0;              // 0: none
    int32_t position = 0;              // 0 to 4
    int32_t joined = 0, left = 0;      // times
    int64_t lastSeen = 0;              // when he last came
    int32_t giftLevel = 0;             // he has had what the alliance's levels of presents up to this one bring
    std::vector<int64_t> invitations;  // of alliances
    std::vector<int64_t> declined;     // those whose invitation he did not want
    BOUND_RECORD(Membership)
};

using FactForMember = std::function<void(Player& member, Msg::AllianceInfo& seen)>;  // see AllianceFact

// An alliance of players, for all parts of the game that have to do with it.
class Alliance {
public:
    static constexpr int kLeader = AlliancePositionType::Position4, kOfficer = AlliancePositionType::Position3,
                         kVeteran = AlliancePositionType::Position2;

    Alliance(World& world, int64_t id) : world_(world), id_(id) {}
    static Alliance Of(Player& player, int lowestPosition = 0);  // refuses when he has none, or no such rank in it
    using Right = AllianceRightId::Id;
    static Alliance WithRight(Player& player, Right right);  // refuses when he lacks it
    static Alliance Find(World& world, int64_t id);          // refuses when there is none
    static std::vector<Alliance> All(World& world);          // the strongest first
    static Alliance Found(World& world, const AllianceRecord& record, int64_t leader);

    int64_t Id() const { return id_; }
    World& Where() const { return world_; }
    AllianceRecord& Get() const { return world_.Get<AllianceRecord>(id_); }
    const AllianceRecord& Read() const { return world_.Read<AllianceRecord>(id_); }
    bool IsFull() const;
    int64_t Leader() const;
    int64_t Power() const;
    int64_t Kills() const;
    int Place() const;  // among all, by power
    int RelationTo(int64_t other) const;

    void Admit(int64_t uid, int position = 0);
    void Part(int64_t uid);  // the last one takes the alliance with him
    void Tell() const;       // the members who are there get it as it is now; the others when they come
    using Event = AllianceEventId::Id;
    void Log(Event event, std::vector<std::string> words = {}) const;
    // One for each member, by rows of LeagueGift.
    void Give(int gift, int64_t giver, bool hidesName = false) const { GiveTo(Read().members, gift, giver, hidesName); }
    void GiveTo(const std::vector<int64_t>& members, int gift, int64_t giver, bool hidesName = false) const;

    Msg::AllianceInfo ShowTo(int64_t viewer) const { return ShowTo(viewer, Portray(Place())); }
    // Those that fit, the strongest first. They are ranked once for the whole list.
    static std::vector<Ref<Msg::AllianceInfo>> List(Player& viewer, const std::function<bool(const Alliance&)>& fits,
                                                    size_t most = SIZE_MAX);

private:
    friend void ShowAlliance(Player& player);
    struct Inside {  // what only members see, found once for all of them
        explicit Inside(const Alliance& alliance);
        std::vector<FactForMember> facts;
        std::vector<int32_t> marks;
    };
    Msg::AllianceInfo Portray(int place) const;  // as it looks to everybody
    Msg::AllianceInfo ShowTo(int64_t viewer, Msg::AllianceInfo portrait, const Inside* inside = nullptr) const;
    void TellMember(Player& member, const Msg::AllianceInfo& portrait, const Inside& inside) const;
    int64_t Sum(int64_t (*valueOf)(World& world, int64_t uid)) const;

    World& world_;
    int64_t id_;
};

// What a part of the game adds to what members see of their alliance. It looks at the alliance once for all of them:
//     static const AllianceFact level([](const Alliance& alliance) {
//         return [level = alliance.Get().giftLevel](Player& member, Msg::AllianceInfo& seen) { seen.giftLv = level; };
//     });
struct AllianceFact : Registry<AllianceFact, FactForMember(const Alliance& alliance)> {
    using Registry::Registry;
};

// What else waits for all members, by the client's numbers of red marks. Alliance::Tell lets them know.
struct AllianceMark : Registry<AllianceMark, void(const Alliance& alliance, std::vector<int32_t>& marks)> {
    using Registry::Registry;
};

// When a player comes into an alliance. What the others have earned before is not for him.
struct OnJoining : Moment<OnJoining> {
    using Moment::Moment;
};

// When a player comes into an alliance, or into the game as a member of one.
struct OnMember : Moment<OnMember> {
    using Moment::Moment;
};

void AskForAid(Player& player, int event);                  // a request for help, by rows of LeagueHelpEvent
void InviteEverybody(const Alliance& alliance);             // who has none; refuses when nobody can come
void RequireFlag(const std::string& flag);                  // refuses what is not made of the tables' parts
void RequireNotice(const std::string& notice);              // refuses one that is too long
void CountDonation(World& world, int64_t uid, int points);  // for the ranking of those who give most
void CountForAlliance(Player& player, TaskKindId::Id deed, int amount);  // for the tasks of his alliance
void MailTaskRewards(Player& player);  // sends a member who leaves the rewards that are still to be taken

void ForgetRequestsForHelp(World& world, int64_t alliance);  // with the alliance
void ShowAlliance(Player& player);                           // his client gets his own alliance, or that he has none
std::string NameOf(World& world, int64_t uid);
int64_t AllianceIdOf(World& world, int64_t uid);           // 0: he has none
std::string TagOf(World& world, int64_t uid);              // of his alliance
bool AreAllies(World& world, int64_t one, int64_t other);  // everybody is his own
Ref<Msg::AlliancePlayerInfo> DescribeMember(World& world, int64_t uid);

}  // namespace server
