#pragma once

// Signs assets/patches/HotFix.lua and puts it into the package, together with the public key by which the game checks
// the signature. Throws if the game would refuse the script. The private key is created in the folder `keys` beside the
// assets, if it is missing. It must never leave this machine, because it allows its owner to change the game.
void WritePatches(const std::string& assets, const std::string& package);
