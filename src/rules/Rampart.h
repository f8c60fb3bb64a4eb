#pragma once

// Updates the rampart's defence points to the time `now`. While the rampart burns it loses points, but never the last
// tenth of its maximum. After the fire it slowly gets them back.
void UpdateRampart(Msg::BridgeInfo& rampart, int64_t now);
