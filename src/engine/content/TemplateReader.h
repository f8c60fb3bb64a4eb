#pragma once
#include <string>
#include <vector>

#include "engine/content/Template.h"
#include "engine/content/TemplatePart.h"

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

    // The whole file: one element with all it holds.
    Ref<Template> ReadFile();
    // In place of a template that is missing: the file's name, where a player can see it.
    Ref<Template> ReadStandIn();
    // What a theme says that a kind of element consists of.
    Ref<Template> ReadKind(const pugi::xml_node& element);

    // For scenes, which are read bit by bit: adds one object to those at the top.
    void AddObject(const pugi::xml_node& element);
    Ref<Template> Finish();

private:
    // What one XML element has become.
    struct Element {
        int part = 0, end = 1;  // its objects
        const Template* kind = nullptr;
    };
    struct Placement {
        int part;
        TemplateSpan x, y;
    };

    void ReadElement(const pugi::xml_node& node, int parent);
    void ReadObject(const pugi::xml_node& node, int parent);
    void ReadChildren(const pugi::xml_node& node, int parent);
    void ReadRest(const pugi::xml_node& node, int parent);
    void ReadComponent(const pugi::xml_node& node, int part);
    void ReadFields(const pugi::xml_node& node, const ClassInfo& info, std::vector<TemplateSetting>& settings);
    void AddStandIn(int parent, const std::string& text);

    Ref<Template> FindKind(const pugi::xml_node& node);
    Element Insert(const Template& kind, int parent);
    enum class Naming { Attribute, Element };
    int AddComponent(int part, std::string_view className, Naming naming);

    // Attributes, from the element as a whole down to one field.
    void Set(const Element& element, std::string_view name, std::string_view value);
    void SetAt(int part, int component, std::string_view name, std::string_view value);
    bool SetOfObject(int part, std::string_view name, std::string_view value);
    bool SetPlacement(int part, std::string_view name, std::string_view value);
    bool SetField(TemplateComponent& component, std::string_view name, std::string_view value);
    void ApplyStyle(const Element& element, std::string_view name);
    void ApplyPlacements();
    void BindId(int part, std::string_view id);

    // References between the objects, once all of them are known.
    void Connect(int part, const ClassInfo& owner, TemplateSetting& setting);
    void ConnectCall(int part, TemplateSetting& call);
    int FindPart(int from, std::string_view name) const;
    bool IsInside(int part, int ancestor) const;
    bool HasComponent(int part, const ClassInfo& info) const;

    template <class Step>
    void Try(const pugi::xml_node& node, const Step& step);

    const XmlFile* file_;
    Ref<Template> result_;
    std::vector<TemplatePart>& parts_;
    std::vector<Placement> placements_;
    std::vector<int> numbers_;  // of the repeated elements around
    std::ptrdiff_t source_ = -1;
    bool isKind_ = false;
};

}  // namespace engine
