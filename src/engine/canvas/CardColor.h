#pragma once
#include "engine/Component.h"

namespace engine {

// Gives all panels inside its object another colour if they have the theme's colour of cards, so that the cards and
// rows of a window look as if they were made of its material.
class CardColor : public Component {
public:
    Color usual, here;

private:
    BOUND(CardColor)
};

}  // namespace engine
