#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/Math.h"
#include "engine/Ref.h"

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

    // Adds to what is known; what has the same name is replaced.
    void Read(std::string_view xml, const std::string& file);

    // "accent", "#3FB6D8", "#3FB6D880", or one of them with its own opacity: "accent 0.5". Throws when it is none.
    Color ReadColor(std::string_view text) const;
    // The game writes "too little" in pure red and "enough" in pure green, which nobody could read on its panels and
    // buttons. Texts show them as the theme's colours "red" and "green", where it has these.
    Color ForText(Color color, float fontSize) const;
    // The attributes that style="…" stands for; nothing for an unknown one.
    using Style = std::vector<std::pair<std::string, std::string>>;
    const Style* FindStyle(std::string_view name) const;
    // What an element such as <button> consists of; nothing for an unknown one.
    Ref<Template> FindKind(std::string_view name);
    // An element that is no object of its own, but a record in a list of the object around it, such as one of the
    // solids that a model consists of; nothing for others.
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
    bool isStarted_ = false;  // its own file has been looked for
};

}  // namespace engine
