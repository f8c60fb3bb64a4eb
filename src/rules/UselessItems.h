#pragma once

// Some items can be sold once the player no longer needs them; ItemNew names the condition. Client and server share
// this rule.
bool IsUseless(int condition, int vipLevel, int playerLevel);
