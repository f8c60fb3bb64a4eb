#pragma once
#include "engine/motion/AnimationClip.h"

namespace pugi {
class xml_node;
}

namespace engine {

class XmlFile;

// Returns the clips inside an XML element. Files of clips and of animators contain them in the same form.
std::vector<AnimationClip> ReadClips(const XmlFile& file, const pugi::xml_node& parent);

}  // namespace engine
