#pragma once
#include "ui/text/LocalizationMgr.h"

// Returns the name of a player or a building for the map, with the alliance's tag in front if there is one.
inline std::string TaggedName(const std::string& tag, const std::string& name) {
    return tag.empty() ? name : Word("UI.TagAndName", {tag, name});
}
