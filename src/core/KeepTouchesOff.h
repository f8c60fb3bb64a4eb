#pragma once

// Takes all touches from the player until the routine is stopped. Switching them off once is not enough: the next
// window that has entered gives them back.
Routine KeepTouchesOff();
