#pragma once
#include "server/host/Handler.h"

namespace server {

// After the campaign has moved on: gives what its places of exploration bring, and a task for each new slot.
void OpenExplorations(Player& player);

}  // namespace server
