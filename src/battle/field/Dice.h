#pragma once

// The luck of a battle.
namespace Dice {

int Roll(int least, int most);  // both can come
float Pick(float least, float most);

template <class List>
const auto& PickFrom(const List& list) {
    return list[static_cast<size_t>(Roll(0, static_cast<int>(list.size()) - 1))];
}

}  // namespace Dice
