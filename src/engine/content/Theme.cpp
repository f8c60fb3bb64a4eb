/*
 * Keeps the colours, styles, records and element kinds that theme files define, and looks them up
 * by name. Current reads theme.xml on first use, and again after Assets has announced that
 * everything is forgotten. Read stores colours, styles and records at once, but only notes where
 * each element is defined; FindKind has a TemplateReader build its template when it is first asked
 * for. The XML files stay in memory because the noted elements point into them.
 */
#include "engine/content/Theme.h"

#include <pugixml.hpp>

#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/content/TemplateReader.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

namespace engine {

// `file` and `element` refer to a document that `files_` owns, so a Kind must not be used after
// that file is gone.
struct Theme::Kind {
    const XmlFile* file = nullptr;
    pugi::xml_node element;
    Ref<Template> parts;  // the objects of the element; read when it is first used
    bool isBeingRead = false;
};

namespace {

// Leaves out "in", which for a record names the list it belongs to; Read stores that separately.
Theme::Style AttributesOf(const pugi::xml_node& node) {
    Theme::Style attributes;
    for (const pugi::xml_attribute attribute : node.attributes())
        if (attribute.name() != std::string_view("in")) attributes.emplace_back(attribute.name(), attribute.value());
    return attributes;
}

}  // namespace

Theme::Theme() { Assets::Current().onForgetAll.Add(this, &Theme::Forget); }
// Defined here because destroying `kinds_` needs the complete Kind, which the header only
// declares.
Theme::~Theme() = default;

Theme& Theme::Current() {
    Theme& theme = Engine::Get<Theme>();
    // The flag is set before the file is opened, so a missing theme.xml is not looked for again on
    // each call.
    if (!std::exchange(theme.isStarted_, true))
        if (const auto file = Assets::Current().Open("theme.xml")) theme.Read(file->Text(), file->name);
    return theme;
}

// Pointers from FindStyle and FindRecord become invalid here, whereas templates from FindKind live
// on as long as someone holds a Ref to them.
void Theme::Forget() {
    colors_.clear();
    styles_.clear();
    kinds_.clear();
    records_.clear();
    files_.clear();
    isStarted_ = false;
}

void Theme::Read(std::string_view xml, const std::string& file) {
    files_.push_back(std::make_unique<XmlFile>(file, xml));
    const XmlFile& source = *files_.back();
    const pugi::xml_node root = source.Root();
    // Colours are stored one after another, so a colour can build on one before it, such as
    // "accent 0.5" after "accent". A mistake is reported and costs only that one colour.
    for (const pugi::xml_attribute color : root.child("colors").attributes()) {
        try {
            colors_[color.name()] = ReadColor(color.value());
        } catch (const Mistake& mistake) {
            source.Report(root.child("colors"), mistake.what());
        }
    }
    for (const pugi::xml_node style : root.child("styles").children()) styles_[style.name()] = AttributesOf(style);
    for (const pugi::xml_node record : root.child("records").children())
        records_[record.name()] = {record.attribute("in").value(), AttributesOf(record)};
    // Nothing inside an element is read yet, so elements may use others that are defined further
    // down or in a later file.
    for (pugi::xml_node element : root.child("elements").children()) {
        if (element.type() != pugi::node_element) continue;
        auto kind = std::make_unique<Kind>();
        kind->file = &source;
        kind->element = element;
        kinds_[element.name()] = std::move(kind);
    }
}

Color Theme::ReadColor(std::string_view text) const {
    const std::vector<std::string_view> words = Split(text, " ");
    if (words.empty() || words.size() > 2) throw Mistake(fmt::format("\"{}\" is no colour", text));
    Color color;
    if (words[0].starts_with('#')) {
        const std::string digits(words[0].substr(1));
        char* end = nullptr;
        const unsigned long bits = std::strtoul(digits.c_str(), &end, 16);
        if (*end || (digits.size() != 6 && digits.size() != 8)) throw Mistake(fmt::format("\"{}\" is no colour", text));
        // Six digits get a full alpha: 3FB6D8 becomes 3FB6D8FF. Red is then in the top eight bits,
        // here 3F, which is 63 / 255 or about 0.25.
        const unsigned long full = digits.size() == 8 ? bits : bits << 8 | 0xFF;
        const auto channel = [&](int shift) { return static_cast<float>(full >> shift & 0xFF) / 255; };
        color = {channel(24), channel(16), channel(8), channel(0)};
    } else {
        const auto known = colors_.find(words[0]);
        if (known == colors_.end()) throw Mistake(fmt::format("there is no colour {}", words[0]));
        color = known->second;
    }
    // The second word replaces the opacity and isn't multiplied with it, even if the colour had
    // one of its own.
    if (words.size() == 2) color.a = ReadNumber(words[1]);
    return color;
}

Color Theme::ForText(Color color, float fontSize) const {
    const bool isRed = color.r == 1 && color.g == 0, isGreen = color.r == 0 && color.g == 1;
    if (color.b == 0 && (isRed || isGreen)) {
        const auto found = colors_.find(isRed ? "red" : "green");
        return found == colors_.end() ? color : found->second.WithAlpha(color.a);
    }
    // Strong colours except pure red and green, such as the violet of a rare hero, are made light enough (kLeastLight)
    // to be read on dark panels. They get brighter as far as that helps, and only then paler. These stay as they are:
    // letters from the size kLarge on, colours whose strongest channel is below kMeantDark, and grays.
    constexpr float kLarge = 60, kLeastLight = 0.4f, kMeantDark = 0.6f, kNearlyGray = 0.7f;
    const auto [least, most] = std::minmax({color.r, color.g, color.b});
    // Squaring the channels approximates linear light, in which brightness can be weighted and
    // mixed; the root at the end reverses it.
    Vector3 lights = Vector3(color.r, color.g, color.b) * Vector3(color.r, color.g, color.b);
    const auto light = [&] { return glm::dot(lights, {0.2126f, 0.7152f, 0.0722f}); };
    // Black leaves here too, as its strongest channel is 0. The divisions below therefore never
    // meet a zero.
    if (fontSize >= kLarge || light() >= kLeastLight || most < kMeantDark || least > most * kNearlyGray) return color;
    // The second limit stops when the strongest channel reaches 1. For (0.6, 0.2, 0.8) the light
    // is about 0.15, so 2.6 would be needed, but 1 / 0.64 = 1.56 is the most possible.
    lights *= std::min(kLeastLight / light(), 1 / (most * most));
    // Mixes in just enough white for the light that is still lacking, or none if the step before
    // sufficed. The example has reached 0.24, gets 21% white and ends near (0.81, 0.51, 1).
    lights = glm::sqrt(glm::mix(lights, Vector3(1), (kLeastLight - light()) / (1 - light())));
    return {lights.x, lights.y, lights.z, color.a};
}

const Theme::Style* Theme::FindStyle(std::string_view name) const {
    const auto found = styles_.find(name);
    return found == styles_.end() ? nullptr : &found->second;
}

const Theme::Record* Theme::FindRecord(std::string_view name) const {
    const auto found = records_.find(name);
    return found == records_.end() ? nullptr : &found->second;
}

// The template is built once and then shared by all callers.
Ref<Template> Theme::FindKind(std::string_view name) {
    const auto found = kinds_.find(name);
    if (found == kinds_.end()) return nullptr;
    Kind& kind = *found->second;
    if (kind.parts) return kind.parts;
    // The flag is still set if reading an element leads back to the same element, directly or
    // through others. Without this test the recursion would not end.
    if (kind.isBeingRead) throw Mistake(fmt::format("<{}> consists of itself", name));
    kind.isBeingRead = true;
    kind.parts = TemplateReader(*kind.file).ReadKind(kind.element);
    kind.isBeingRead = false;
    return kind.parts;
}

}  // namespace engine
