#pragma once
#include <vector>

#include "engine/motion/AnimationClip.h"

namespace pugi {
class xml_node;
}

namespace engine {

class XmlFile;

// Returns the clips that an element holds, for files of clips and of figures.
std::vector<AnimationClip> ReadClips(const XmlFile& file, const pugi::xml_node& parent);

}  // namespace engine
