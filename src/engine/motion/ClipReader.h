#pragma once
#include "engine/motion/AnimationClip.h"

namespace pugi {
class xml_node;
}

namespace engine {

class XmlFile;

// Returns the clips inside an XML element. Files of clips, of animators and of figures contain them in the same form.
std::vector<AnimationClip> ReadClips(const XmlFile& file, const pugi::xml_node& parent);

}  // namespace engine
