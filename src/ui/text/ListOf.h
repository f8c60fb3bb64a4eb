#pragma once
#include <string>
#include <vector>

// "Metal, energy, velium", with the commas of the player's language.
std::string ListOf(const std::vector<std::string>& entries);
