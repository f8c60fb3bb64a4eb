#pragma once

// Returns whether an item can be sold because the player no longer needs it. `condition` comes from the item's row in
// ItemNew, and stands for example for the highest VIP level. Client and server share this rule.
bool IsUseless(int condition, int vipLevel, int playerLevel);
