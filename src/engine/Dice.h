#pragma once
#include <random>

// The random numbers of the game and its server. After `Seed` with the same number, the same sequence follows.
namespace engine::Dice {

int Roll(int least, int most);  // returns a number from `least` to `most`, both included
float Pick(float least, float most);

template <class List>
const auto& PickFrom(const List& list) {
    return list[static_cast<size_t>(Roll(0, static_cast<int>(list.size()) - 1))];
}

std::minstd_rand& Source();  // the generator, for std::shuffle and the distributions of the standard library
// Returns a separate generator for the tremble of the finger that tests simulate. Using it doesn't change the other
// random numbers.
std::minstd_rand& HandSource();
void Seed(uint32_t seed);

}  // namespace engine::Dice
