#pragma once

// Tells the player that alliances need the alliance hall, and which level of the main ship the hall needs.
void TellHallIsMissing();
