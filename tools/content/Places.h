#pragma once

// Draws the pictures that windows show behind their content, unless they are there already: Places/City.jpg in the
// package is the scene PlaceCity.
void WritePlaces(const std::string& assets, const std::string& package);
