#pragma once
#include "TableScripts.h"

enum class Weight {
    Error,    // the game can't do without it
    Warning,  // the game shows a stand-in
};

struct Complaint {
    Weight weight;
    std::string kind;  // the fault: "no text", "twice"; or the kind of thing that only has a stand-in: "picture"
    std::string name;
    std::string place;  // the place that needs it: "heroes.lua:42: HeroNew 20001, Icon"
};

// Checks whether everything that the tables name exists: rows of other tables, texts in all languages, pictures,
// sounds, models, windows. `assets` is the folder of the readable sources.
std::vector<Complaint> CheckContent(const std::vector<DescribedTable>& tables, const std::string& assets);
