#pragma once
#include "engine/data/Bytes.h"

// A script of patches as it is delivered, signed by the game's makers.
struct PatchPackage {
    std::string script;
    int64_t time = 0;  // time of signing, in Unix seconds; 0 if the package has none, like those of earlier builds

    Bytes Sign(std::span<const uint8_t> privateKey) const;
    // Reads a package. Returns nothing if it isn't signed with the private half of `publicKey`.
    static std::optional<PatchPackage> Read(std::string_view package, std::span<const uint8_t> publicKey);
};
