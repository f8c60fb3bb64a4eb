#pragma once

// Draws the screen and waits until it is done.
void DrawNow();
