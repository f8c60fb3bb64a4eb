#pragma once

// The rounds in which a fight is heard. Players stop hearing what is always equally loud. So blows and music swell
// until a round ends, rest for a moment, and swell again.
class FightRounds {
public:
    // The state of the fight that decides when a round begins and ends.
    struct Fight {
        int fighters = 0;         // number of units of both sides that fight
        int husks = 0;            // number of living enemies
        int heroes = 0;           // number of the player's heroes who have landed
        int fallenHeroes = 0;     // number of those who are down
        int falls = 0;            // number of times that they have fallen so far
        bool isLastWave = false;  // whether the last wave of enemies has come
        bool hasBoss = false;     // whether a living boss is among the enemies
        bool isNearEnd = false;   // whether the time is nearly over, or a base is about to fall
        bool isSilent = false;    // whether the last seconds pass, in which no blow is heard
    };

    // Begins or ends a round if it is time for that. Returns how fierce the fight sounds now, from 0 to 1.
    float Follow(const Fight& fight);
    void ExpectWave() { mostHusks_ = 0; }  // call this when a wave of enemies comes
    void End();                            // ends the round, unless it has just begun
    // Returns whether two fifths of the last wave are beaten, and no boss is left.
    bool IsLastWaveBeaten() const { return isLastWaveBeaten_; }
    // Returns whether units fought in the last seconds. After a pause in which they didn't, a new fight counts only
    // after some seconds, because the music of the fight would stutter.
    bool HasFoughtLately() const;
    // Returns whether most of the player's heroes are down, or have fallen in the last seconds.
    bool AreHeroesBeaten() const { return areHeroesBeaten_; }

private:
    void CountFalls(const Fight& fight);
    bool HasHeroFallen() const;  // returns whether one of the player's heroes has just fallen

    double lastFight_ = -1e9;  // game time when units last fought, for HasFoughtLately
    double roundEnds_ = -1e9;  // game time when the present round ends, or has ended
    double roundLasts_ = 0;    // seconds from its beginning to its end, unless its wave is beaten sooner
    double breath_ = 0;        // seconds that the fight rests after the present round
    int round_ = 0;            // number of rounds that have begun
    int mostHusks_ = 0;        // highest number of enemies since this round began or a wave came
    bool isRest_ = true;       // whether the fight rests between two rounds, or hasn't begun
    double restEnded_ = -1e9;  // game time when the last rest ended
    bool isLastWaveBeaten_ = false, areHeroesBeaten_ = false;
    std::vector<double> falls_;  // game times when the player's heroes fell
};
