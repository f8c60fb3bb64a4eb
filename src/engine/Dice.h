#pragma once
#include <random>

// All chance in the game and its server. After Seed, the same things happen again.
namespace engine::Dice {

int Roll(int least, int most);  // both can come
float Pick(float least, float most);

template <class List>
const auto& PickFrom(const List& list) {
    return list[static_cast<size_t>(Roll(0, static_cast<int>(list.size()) - 1))];
}

std::minstd_rand& Source();      // for shuffles and other distributions
std::minstd_rand& HandSource();  // how the hands of a test tremble, which changes nobody else's luck
void Seed(uint32_t seed);

}  // namespace engine::Dice
