#pragma once
#include <string>

// Signs assets/patches/HotFix.lua and puts it into the package, together with the key by which the game knows that it
// is ours. Throws when the game would refuse the script. Whoever has the private key can change what the game does. It
// is made once, in the folder `keys` beside the assets, and never leaves this machine.
void WritePatches(const std::string& assets, const std::string& package);
