#pragma once

// Some items can be sold once the player needs them no more; ItemNew names the condition. Game and server reckon alike.
bool IsUseless(int condition, int vipLevel, int playerLevel);
