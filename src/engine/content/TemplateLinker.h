#pragma once
#include "engine/content/TemplatePart.h"

namespace engine {

class XmlFile;

// Connects the objects of a template once all of them are known. It resolves fields that refer to other objects, and
// the operations that controls call. It also passes on the sizes that elements ask of the layout around them.
class TemplateLinker {
public:
    // Whether a template stands alone (`Whole`) or is an element of other templates (`Element`). Names that aren't
    // found in an element may refer to the template that uses it.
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
