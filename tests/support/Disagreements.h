#pragma once

class Playthrough;

// What client and server do not agree on, of all that the player owns. One line for each; none when all is well.
std::vector<std::string> FindDisagreements(Playthrough& game);
