/*
 * Draws the numbers from one shared generator, which is seeded on first use.
 */
#include "battle/field/Dice.h"

#include <random>

static std::minstd_rand& Source() {
    static std::minstd_rand source{std::random_device()()};
    return source;
}

// `least` mustn't exceed `most`, so PickFrom needs a list with at least one element.
int Dice::Roll(int least, int most) { return std::uniform_int_distribution(least, most)(Source()); }
float Dice::Pick(float least, float most) { return std::uniform_real_distribution(least, most)(Source()); }
