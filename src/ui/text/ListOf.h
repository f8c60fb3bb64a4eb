#pragma once

// Joins the entries with the comma of the player's language: "Metal, energy, velium".
std::string ListOf(const std::vector<std::string>& entries);
