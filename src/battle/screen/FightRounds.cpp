#include "battle/screen/FightRounds.h"

#include "core/AudioManager.h"

namespace {

// Seconds without a fight after which the music is calm, and for which it then stays so at least.
constexpr double kLull = 4.5, kShortestCalm = 3;
// Seconds for which the fall of a hero counts. In a fight that is being lost, heroes come back, but soon fall again.
constexpr double kFallCounts = 30;
constexpr double kDespair = 16;  // seconds after the last fall for which beaten heroes stay so at least
// Each round swells for a random time between the first two, in seconds, so that players can't foresee its end. If a
// wave is beaten, down to the share `kBeaten` of its enemies, the round ends sooner, but at least `kShortestRound`
// seconds after the last rest: otherwise, quick victories would stutter. Then the fight rests for a random time between
// the next two: the music is softer, and blows are silent for the share `kSilence` of it. If at least
// `kCrowd` units fight on, the blows are soft instead, with the fierceness `kSoftBlows`. Then the armies clash for
// `kClash` seconds. Near the end, rounds last `kShortestRound` seconds and are louder than the others, and only a
// beaten wave brings a rest.
constexpr double kLeastUsual = 14, kLongestRound = 21, kShortestRound = 10;
constexpr double kShortestBreath = 1.5, kLongestBreath = 5.5, kSilence = 0.75, kClash = 2.5;
constexpr int kCrowd = 8;
constexpr float kSoftBlows = 0.2f;
constexpr double kMourning = 3;  // seconds after a hero's fall in which the fight doesn't rest
constexpr float kBeaten = 0.3f;
// How fierce the first round becomes, and by how much each one surpasses the one before. Near the end, the fight is as
// fierce as it can be.
constexpr float kFirstRound = 0.25f, kClimb = 0.25f;
// Share of its fierceness with which a round begins: usually, and near the end.
constexpr float kBeginning = 0.3f, kFierceBeginning = 0.4f;

}  // namespace

bool FightRounds::HasFoughtLately() const { return Clock::GameTime() - lastFight_ < kLull; }

void FightRounds::End() {
    constexpr double kJustBegun = 5;  // seconds
    const double now = Clock::GameTime();
    if (now >= restEnded_ + kJustBegun && !HasHeroFallen() && !std::exchange(isRest_, true)) roundEnds_ = now;
}

bool FightRounds::HasHeroFallen() const { return !falls_.empty() && Clock::GameTime() - falls_.back() < kMourning; }

void FightRounds::CountFalls(const Fight& fight) {
    const double now = Clock::GameTime();
    if (std::ssize(falls_) < fight.falls) falls_.resize(fight.falls, now);
    const auto since = [&](double seconds) {
        return std::ranges::count_if(falls_, [&](double fall) { return now - fall < seconds; });
    };
    const bool isBeaten = 2 * std::max<int64_t>(fight.fallenHeroes, since(kFallCounts)) > fight.heroes;
    areHeroesBeaten_ = isBeaten || (areHeroesBeaten_ && since(kDespair) > 0);
}

float FightRounds::Follow(const Fight& fight) {
    const double now = Clock::GameTime();
    const double calm = now - lastFight_ - kLull;  // seconds for which the music has been calm; below 0 if it isn't
    if (fight.fighters > 0 && (calm < 0 || calm >= kShortestCalm)) lastFight_ = now;
    if (fight.isSilent) return 0;
    mostHusks_ = std::max(mostHusks_, fight.husks);
    CountFalls(fight);
    const bool isBeaten =
        !fight.isLastWave && static_cast<float>(fight.husks) < kBeaten * static_cast<float>(mostHusks_);
    isLastWaveBeaten_ = fight.isLastWave && !fight.hasBoss && 5 * fight.husks <= 3 * mostHusks_;
    const bool isWaveOver = isBeaten && now >= restEnded_ + kShortestRound;
    const bool isRoundOver = isWaveOver || (now >= roundEnds_ && !fight.isNearEnd);
    if (isRoundOver && !HasHeroFallen() && !std::exchange(isRest_, true)) {
        roundEnds_ = now;
        if (fight.fighters < kCrowd) AudioManager::SilenceShots(kSilence * breath_);
    }
    if ((now >= roundEnds_ + breath_ || (isRest_ && HasHeroFallen())) && fight.fighters > 0) {
        static std::minstd_rand chance{std::random_device()()};  // `Dice` would change the result of the battle
        const auto between = [](double least, double most) {
            return std::uniform_real_distribution(least, most)(chance);
        };
        roundLasts_ = fight.isNearEnd ? kShortestRound : between(kLeastUsual, kLongestRound);
        breath_ = between(kShortestBreath, kLongestBreath);
        roundEnds_ = now + roundLasts_;
        ++round_;
        if (!fight.isLastWave) mostHusks_ = fight.husks;
        if (std::exchange(isRest_, false)) restEnded_ = now;
    }
    if (isRest_) return fight.fighters < kCrowd ? 0 : kSoftBlows;
    const float fiercest = fight.isNearEnd ? 1 : std::min(kFirstRound + kClimb * static_cast<float>(round_ - 1), 1.0f);
    if (now < restEnded_ + kClash) return fiercest;
    // share of the round that is still to come
    const auto left = static_cast<float>(std::clamp((roundEnds_ - now) / roundLasts_, 0.0, 1.0));
    const float swell = now < roundEnds_ ? 1 - left * left : 0;
    return fiercest * Lerp(fight.isNearEnd ? kFierceBeginning : kBeginning, 1, swell);
}
