#pragma once

// Without the alliance hall nobody joins an alliance. Says so, and which level of the ship it waits for.
void TellHallIsMissing();
