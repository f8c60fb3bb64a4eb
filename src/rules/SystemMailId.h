#pragma once

// The mails of the game itself, as ids in the table SystemMailNew.
namespace SystemMailId {
enum Id : int32_t {
    FirstWelcome = 1001,  // contains the reward for joining the first alliance
    AlliesHaveCome = 1002,
    Refund = 1003,
    Welcome = 1004,
    NewLeader = 1005,  // to a leader who has been replaced during a long absence
    Silenced = 1006,
    AfterRaid = 1007,  // contains a shield
    ApplicationDeclined = 1008,
    ShieldIsUp = 1009,  // to a player who was raided while away
    Leadership = 1010,  // a bot has made the player the leader of the alliance
    BackAgain = 1011,   // a present for a player who was away for a week or more
    StageOver = 1101,
    GoalsReached = 1102,
    RankingOfDay = 1106,
    EventOver = 1111,
    RewardsOfAlliance = 1112,
    SwarmBroken = 1113,
    LastBlow = 1114,
    NewAlliance = 1120,
    BuildingAttacked = 1121,
    TargetGone = 2101,
    TargetProtected = 2102,
    TargetTaken = 2103,
    RallyTargetGone = 2104,
    GarrisonFull = 2105,
    GoodsReceived = 2201,
    GoodsRefused = 2202,
    GuardArrived = 2203,
    GoodsDelivered = 2204,
    GuardRecalled = 2301,
    GuardSentHome = 2302,
    CityMoved = 2303,
    NothingToScout = 2401,
    ScoutsTurnedAway = 2403,
    RallyCalledOff = 2501,
    SentOutOfRally = 2502,
    TooLateForRally = 2503,
    DepositEmpty = 2601,
    DepositLost = 2602,
    CastleWarComes = 3001,
    CastleWon = 3002,
    CastleLost = 3003,
    GiftOfLord = 3004,
    CastleWarOver = 3005,
    NewOffice = 3006,
    NewKing = 3008,
    ShipHasGrown = 4001,
    ThanksForPurchase = 4005,
    AlliesHelped = 4007,
    GiftCode = 4010,
    LeftOver = 7001,  // rewards that the player hasn't collected in time, for example of an event
    Mark = 7002,      // a reward for reaching a number of points in a contest
    News = 9999,
};
}
