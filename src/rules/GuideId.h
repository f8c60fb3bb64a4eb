#pragma once

// Guides that the code uses, as ids in the table GuideType.
namespace GuideId {
enum Id : int32_t {
    Tutorial = 1,
    Opening = 2,
    Sunrise = 608,
    FirstAlliance = 701,
    HeroOfTomorrow = 706,
    FirstChoice = 707,
    GoodNight = 708,
    SecondChoice = 709,
    PaintChoice = 710,
    Arrival = 711,
    TitanChoice = 712,
    SkillLesson = 1503,
};

// Returns whether the guide opens an event in the city by itself.
constexpr bool IsChoice(int guide) {
    return guide == FirstChoice || guide == SecondChoice || guide == PaintChoice || guide == TitanChoice;
}

// Level of the main ship from which the guide Arrival no longer greets the player.
constexpr int kArrivalUntilShip = 12;
}  // namespace GuideId
