#pragma once

// The types of activities. The type decides which panel shows the activity.
namespace ActivityType {
enum : int32_t {
    Calendar = -1,
    LoopActivity = 1,
    RewardsActivity = 2,
    ExchangeActivity = 3,
    SevenDaysActivity = 4,
    NotifyActiviy = 5,
    WheelActivity = 6,
    PlanetWar = 7,
    ImperialCity = 8,
    Share = 9,
    BossGroup = 10,
    FundActivity = 11,
    BigRewardsActivity = 12,
    OperatorTasks = 13,
    RepeatedTasks = 14,
    PersonRankActivity = 15,
    AllianceRankActivity = 16,
    Drops = 17,
    ExChangeActivity = 18,
    DrawCardSkin = 20,
    WeekGiftActivity = 40,
    MonthCardActivity = 41,
    SubActivity = 42,
};
}

// The ids of the activities that lead to a page of the game on the web.
namespace ShareActivity {
enum : int32_t { Page = 9, Community = 22 };
}

// What a player does to find the items of an activity.
namespace DropSource {
enum : int32_t { Gathering = 1, Collecting = 2, Fighting = 3 };
}
