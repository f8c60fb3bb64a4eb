#pragma once
#include "tests/support/Playthrough.h"

// Plays on in a copy of this process, and returns what `play` does. This game, its server and its files stay as they
// are, so a test can let several things happen from the same moment. It waits meanwhile: the copy has both ends of its
// connection.
std::string InACopy(Playthrough& game, const std::function<std::string()>& play);
