#pragma once
#include "engine/Engine.h"

namespace engine {

class Template;
class XmlFile;

// How the game's windows look, as assets/theme.xml says it: named colours, styles of texts and panels, and what
// each kind of element consists of.
class Theme : public Module {
public:
    static Theme& Current();
    Theme();
    ~Theme() override;

    // Adds the definitions of a file; those with a known name replace the older ones.
    void Read(std::string_view xml, const std::string& file);

    // Reads a colour: "accent", "#3FB6D8", "#3FB6D880", or one of these with another opacity: "accent 0.5". Throws if
    // the text isn't a colour.
    Color ReadColor(std::string_view text) const;
    // Makes a text's colour readable on the game's panels and buttons. Pure red and green, which mean "too little" and
    // "enough", become the theme's colours "red" and "green", if it has them. Other strong colours are made lighter,
    // except in large letters.
    Color ForText(Color color, float fontSize) const;
    // The attributes for which a style stands, as in style="title". FindStyle returns null for an unknown name.
    using Style = std::vector<std::pair<std::string, std::string>>;
    const Style* FindStyle(std::string_view name) const;
    // Returns the objects that an element such as <button> consists of; null for an unknown element.
    Ref<Template> FindKind(std::string_view name);
    // Describes an element that doesn't create an object, but adds a record to a list of the object around it, such as
    // a solid of a model. FindRecord returns null for other elements.
    struct Record {
        std::string list;
        Style attributes;
    };
    const Record* FindRecord(std::string_view name) const;

private:
    struct Kind;
    void Forget();

    std::map<std::string, Color, std::less<>> colors_;
    std::map<std::string, Style, std::less<>> styles_;
    std::map<std::string, std::unique_ptr<Kind>, std::less<>> kinds_;
    std::map<std::string, Record, std::less<>> records_;
    std::vector<std::unique_ptr<XmlFile>> files_;
    bool isStarted_ = false;  // whether theme.xml has been read, or is known to be missing
};

}  // namespace engine
