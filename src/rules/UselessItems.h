#pragma once

// Returns whether an item can be sold because the player no longer needs it. ItemNew names the condition. Client and
// server share this rule.
bool IsUseless(int condition, int vipLevel, int playerLevel);
