#pragma once

// Without the alliance hall nobody joins an alliance. Says so, and from which level of the ship on it can be opened.
void TellHallIsMissing();
