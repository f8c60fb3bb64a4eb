#pragma once
#include "msg/building.h"

// What time does to the rampart: fire eats a share of it, but never the last tenth, and otherwise it is mended slowly.
// Brings it up to this moment of the server's clock; a fire that is over by then is out.
void LetTimePass(Msg::BridgeInfo& rampart, int64_t now);
