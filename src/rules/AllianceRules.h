#pragma once

// The ranks of an alliance's members, the lowest first; Position4 is the leader's. Max stands for the members of all
// ranks.
struct AlliancePositionType {
    enum : int { Position0, Position1, Position2, Position3, Position4, Max };
};

inline constexpr int kMaxOfficers = 5;  // largest number of members with the rank Position3

// The rights of members, as ids in the table LeagueAuthority. This table names the ranks that have each right.
namespace AllianceRightId {
enum Id : int32_t {
    ChangeRank = 1,
    Applications = 2,
    Leave = 3,
    Invite = 4,
    RightsTable = 5,
    OtherAlliances = 6,
    Relations = 7,
    Notice = 8,
    JoinSettings = 9,
    Disband = 10,
    HandOver = 11,
    Language = 12,
    Remove = 13,
    MailToAll = 14,
    Depot = 15,
    Technology = 17,
    Shop = 19,
    Donations = 22,
    Flag = 23,
    Profile = 24,  // to see a member's profile; the only right that also counts for members of other alliances
};
}

// The kinds of news in an alliance, as ids in the table LeagueEvent. This table contains a sentence with placeholders
// for each kind.
namespace AllianceEventId {
enum Id : int32_t {
    Joined = 1,
    Left,
    Removed,
    NewLeader,
    Promoted,
    Demoted,
    NewFlag,
    Ordered,
    NewNotice,
    Researched,
    Recommended,
    Placed,
    TakenBack,
    Destroyed,
    Attacked,
    Won,
    Lost,
    Rallied,
    Friends,
    Enemies,
    ColossusHasFallen,
    SwarmIsBroken,
    HeldOut,
    Risen,   // the alliance has overtaken another one in power
    Fallen,  // another alliance has overtaken this one
    BestGivers,
};
}

// The relation of one alliance to another. In lists, Max stands for friends and enemies together.
namespace AllianceRelationType {
enum Id : int32_t { NeutralCoord, FriendlyCoord, EnemyCoord, Max, Own = Max };
}

// The reasons for a red point, which tells a member of an alliance that something waits.
namespace AllianceRedPointType {
enum Id : int32_t { Applications = 1, Attacks = 2, Defences = 3, Help = 4, Gifts = 5 };
}

// The state of an attack in the list of wars: a WarPhase before the fight, a WarResult after it.
enum WarPhase { kWarGathers = 0, kWarMarches = 1 };
enum WarResult { kAttackerWon = 1, kDefenderWon = 2 };

// The two parts of an alliance's flag: the ground, and the pattern on it. Each has shapes and colours of its own.
namespace FlagPartId {
enum : int32_t { Bottom = 1, Pattern = 2 };
}
