#pragma once

namespace engine {

struct TemplatePart;
struct TemplateOpening;

// A window, list cell, effect or model that copies are made of. It is read once from XML and then copied
// fast. docs/templates.md shows how to write one.
class Template : public Asset {
public:
    // Reads a template from XML. `file` names the source in messages. A mistake is logged with its line and leaves a
    // visible stand-in.
    static Ref<Template> Parse(std::string_view xml, const std::string& file);
    Template();
    ~Template() override;

    // Makes a copy, named like the template with "(Clone)" added. All its fields are filled before any of its
    // callbacks runs.
    Handle<SceneObject> Instantiate(Handle<SceneObject> parent = nullptr) const;

    // Returns the value that a field of the first object's components gets in each copy, such as "uiType".
    Value Read(std::string_view field) const;
    // Returns the first object's component class that derives from `base`; null if there is none.
    const ClassInfo* FindClass(const ClassInfo& base) const;

    // Returns whether a file that uses this template as an element can set this attribute there. This template's file
    // allows it by braces, as in text="{label}".
    bool Opens(std::string_view attribute) const;

    // Translates texts that begin with "@", such as text="@Btn.Get", into the player's language. Without a translator,
    // the key is shown.
    using Translator = std::function<std::string(const std::string& key)>;
    static void SetTranslator(Translator translator);

private:
    friend class TemplateReader;
    friend class Scenes;

    // Creates the objects and returns the first. With `isCopy`, its name ends in "(Clone)".
    SceneObject* Build(SceneObject* parent, bool isCopy) const;

    std::vector<TemplatePart> parts_;  // the template's objects; parents come before their children
    // For templates that are used as an element of others: the attributes that can be set there, and the part that
    // receives the element's children.
    std::vector<TemplateOpening> openings_;
    int inside_ = -1;
};

}  // namespace engine
