#include "engine/canvas/CardColor.h"

namespace engine {

BIND(CardColor, usual, here)

}  // namespace engine
