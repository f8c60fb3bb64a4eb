#include "engine/Dice.h"

namespace engine {

std::minstd_rand& Dice::Source() {
    static std::minstd_rand source{std::random_device()()};
    return source;
}

std::minstd_rand& Dice::HandSource() {
    static std::minstd_rand source;
    return source;
}

// Mixes the bits of the seed, because after a small seed the first random numbers would be small, too.
void Dice::Seed(uint32_t seed) {
    std::seed_seq spread{seed};
    Source().seed(spread);
    HandSource().seed(spread);
}

int Dice::Roll(int least, int most) { return std::uniform_int_distribution(least, most)(Source()); }
float Dice::Pick(float least, float most) { return std::uniform_real_distribution(least, most)(Source()); }

}  // namespace engine
