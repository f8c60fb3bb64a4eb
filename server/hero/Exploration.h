#pragma once
#include "server/host/Handler.h"

namespace server {

// Call it after progress in the campaign. It applies the effects of the places of exploration, and adds a task for each
// new slot.
void OpenExplorations(Player& player);

}  // namespace server
