#pragma once
#include <cstdint>
#include <vector>

// A kind of notes from which heroes learn: how many the player has, and how many of them a hero is to read.
struct ExpsItem {
    int ItemId = 0;
    int AddExpValue = 0;  // the experience that one gives
    int count = 0;
    int AddExpNeedCount = 0;

    static std::vector<ExpsItem> Held();  // by their ids
    // Chooses as many as give that much experience, with as little too much as possible.
    static std::vector<ExpsItem> Choose(std::vector<ExpsItem> held, int64_t experience);
    static int64_t SumOf(const std::vector<ExpsItem>& items);  // of the chosen ones
};
