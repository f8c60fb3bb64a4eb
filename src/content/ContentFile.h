#pragma once
#include "engine/data/Bytes.h"

// Rules for content files that the content builder and the game share.

// Returns the key by which the game finds a file of the folder `assets`, always in lower case. For
// "Prefab2/Shop.xml" it is "prefab2/shop.prefab".
std::string ContentKeyOf(std::string_view file);

// Returns the 64-bit FNV-1 hash of all bytes. To hash a file in pieces, pass the result of each piece as `soFar` of the
// next.
uint64_t GetFnv64(std::span<const uint8_t> bytes, uint64_t soFar = 0xcbf29ce484222325);
// Returns the file's hash; nothing if it can't be read.
std::optional<uint64_t> GetFnv64OfFile(const std::string& path);

// Masks the beginning of a protected bundle, so that other programs don't take it for an archive.
void MaskBundle(Bytes& file);
void UnmaskBundle(Bytes& file);
