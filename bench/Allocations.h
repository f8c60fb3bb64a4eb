#pragma once
#include <cstdint>

// How often this program has asked for memory.
int64_t CountAllocations();
