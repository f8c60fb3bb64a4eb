#pragma once
#include "engine/content/Template.h"
#include "engine/content/TemplatePart.h"
#include "engine/content/Theme.h"

namespace pugi {
class xml_node;
}

namespace engine {

class XmlFile;

// Turns XML into a template. An element in lower case becomes an object of that kind, which the theme or
// another template describes; a capitalised one becomes a component of the object around it.
class TemplateReader {
public:
    explicit TemplateReader(const XmlFile& file);

    // Reads the whole file: one element with everything inside it.
    Ref<Template> ReadFile();
    // Creates the replacement for a missing template, which shows the file's name to the player.
    Ref<Template> ReadStandIn();
    // Reads the definition of an element, such as <button>, from the theme.
    Ref<Template> ReadKind(const pugi::xml_node& element);

    // For scenes, which are read step by step: adds an object at the top level.
    void AddObject(const pugi::xml_node& element);
    Ref<Template> Finish();

private:
    // The objects that were created for an XML element.
    struct Element {
        // The indices of the element's objects: from `part` up to, but not including, `end`.
        int part = 0, end = 1;
        const Template* kind = nullptr;
    };
    struct Placement {
        int part;
        TemplateSpan x, y;
    };

    void ReadElement(const pugi::xml_node& node, int parent);
    void ReadOnce(const pugi::xml_node& node, int parent);
    void ReadObject(const pugi::xml_node& node, int parent);
    void ReadChildren(const pugi::xml_node& node, const Element& element);
    void ReadComponent(const pugi::xml_node& node, int part);
    void ReadRecord(const pugi::xml_node& node, int part);
    std::vector<TemplateSetting> ReadSolid(const pugi::xml_node& node, const Theme::Style& usual,
                                           const ClassInfo& info);
    void AddStandIn(int parent, const std::string& text);

    Ref<Template> FindKind(std::string_view name);
    Ref<Template> FindCopied(const pugi::xml_node& node);
    Element Insert(const Template& kind, int parent);
    enum class Naming { Attribute, Element };
    int AddComponent(int part, std::string_view className, Naming naming);

    // Returns the object of this name inside the element, or -1.
    int FindPart(const Element& element, std::string_view name) const;
    // Set an attribute: `Set` for the element as a whole, `SetAt` for one object or component of it.
    void Set(const Element& element, std::string_view name, std::string_view value);
    void SetAt(int part, int component, std::string_view name, std::string_view value);
    std::string Numbered(std::string_view value) const;
    bool SetOfObject(int part, std::string_view name, std::string_view value);
    void ApplyStyle(const Element& element, std::string_view names);
    void ApplyPlacements();
    void BindId(int part, std::string_view id);

    template <class Step>
    void Try(const pugi::xml_node& node, const Step& step);

    const XmlFile& file_;
    Ref<Template> result_;
    std::vector<TemplatePart>& parts_;
    std::vector<Placement> placements_;
    // For each repeated element around the current one, the number of the repetition from 0; the innermost element
    // comes last.
    std::vector<int> numbers_;
    std::ptrdiff_t source_ = -1;  // offset of the element that is being read, for messages
    bool isKind_ = false, isFull_ = false;
};

}  // namespace engine
