#pragma once
#include <string>

#include "engine/Ref.h"

namespace pugi {
class xml_node;
}

namespace engine {

class ClassInfo;
class Template;

// Writes the window, panel or list cell of a class that has no template yet, from the fields and operations that
// the class binds, in their order. Its elements are those of the theme, so a plain window looks like the others.
class PlainWindow {
public:
    static Ref<Template> Make(const ClassInfo& info, const std::string& name);

    // The elements, as XML, for everything of the class that the file around `written` does not mention.
    static std::string Describe(const ClassInfo& info, const pugi::xml_node& written);

    // Whether a cell is shown as a picture with a caption, many side by side, rather than as a line of a list.
    static bool IsTile(const ClassInfo& info);
};

}  // namespace engine
