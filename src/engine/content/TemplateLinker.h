#pragma once
#include <string_view>
#include <vector>

#include "engine/content/TemplatePart.h"

namespace engine {

class XmlFile;

// Connects the objects of a template with each other, once all of them are known: fields that hold other objects,
// operations that controls call, and the room that elements ask of the group around them.
class TemplateLinker {
public:
    // What an element of other templates leads to may be known only where it is used.
    enum class Use { Whole, Element };
    TemplateLinker(std::vector<TemplatePart>& parts, const XmlFile& file, Use use)
        : parts_(parts), file_(file), use_(use) {}
    void Link();

private:
    void AskForRoom(int part);
    void Connect(int part, const ClassInfo& owner, TemplateSetting& setting);
    void ConnectCall(int part, TemplateSetting& call);
    int FindPart(int from, std::string_view name, const FieldType* type = nullptr) const;
    bool IsInside(int part, int ancestor) const;
    bool HasComponent(int part, const ClassInfo& info) const;

    std::vector<TemplatePart>& parts_;
    const XmlFile& file_;
    Use use_;
};

}  // namespace engine
