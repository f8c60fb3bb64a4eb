#pragma once

// Returns whether the kingdom's limit lets a main ship of this level grow.
bool MayShipGrow(const Msg::ShipLvLimitInfo& limit, int shipLevel, int64_t now);

// Highest level of the main ship with which a player can move to another server.
inline constexpr int kLargestShipToMove = 5;
