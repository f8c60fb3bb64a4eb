#pragma once
#include "ui/text/LocalizationMgr.h"

// A player's or building's name on the map, behind the tag of the alliance if there is one.
inline std::string TaggedName(const std::string& tag, const std::string& name) {
    return tag.empty() ? name : Word("UI.TagAndName", {tag, name});
}
