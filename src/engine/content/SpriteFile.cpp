#include "engine/content/SpriteFile.h"

#include <pugixml.hpp>

#include "engine/content/Assets.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {

constexpr int kLongestSide = 512;
constexpr float kLargestGlyph = 2;  // maximum size of a glyph, as a share of the sprite's height
constexpr int kMaxCopies = 100;

// Returns what the star in a pattern such as "hero_*" stands for in this name; nothing if the name doesn't fit.
std::optional<std::string_view> MatchStar(std::string_view pattern, std::string_view name) {
    const size_t star = pattern.find('*');
    if (star == std::string_view::npos) return name == pattern ? std::optional(std::string_view()) : std::nullopt;
    const std::string_view before = pattern.substr(0, star), after = pattern.substr(star + 1);
    if (name.size() < before.size() + after.size() || !name.starts_with(before) || !name.ends_with(after)) return {};
    return name.substr(star, name.size() - before.size() - after.size());
}

class SpriteReader {
public:
    enum class Copies { Make, LeaveOut };

    SpriteReader(const XmlFile& file, Copies copies) : file_(file), copies_(copies) {}

    SpriteFile Read() {
        const pugi::xml_node sprites = file_.Root();
        result_.folder = sprites.attribute("folder").value();
        SpriteLook usual;
        Fill(sprites, usual);
        ReadAll(sprites, usual);
        return std::move(result_);
    }

private:
    void ReadAll(const pugi::xml_node& parent, const SpriteLook& usual);
    void ReadSprite(const pugi::xml_node& node, SpriteLook look);
    void ReadCopies(const pugi::xml_node& node, const SpriteLook& usual);
    void Fill(const pugi::xml_node& node, SpriteLook& look, std::optional<int> number = {}) const;

    void Report(const pugi::xml_node& node, std::string_view mistake) const {
        // If this file is read only because another file copies its sprites, mistakes aren't reported here, but when
        // the file itself is loaded.
        if (copies_ == Copies::Make) file_.Report(node, mistake);
    }
    const SpriteFile& Originals(const std::string& path);

    const XmlFile& file_;
    Copies copies_;
    SpriteFile result_;
    std::map<std::string, SpriteFile> originals_;  // other files from which sprites are copied, by their paths
};

void SpriteReader::ReadAll(const pugi::xml_node& parent, const SpriteLook& usual) {
    for (const pugi::xml_node node : parent.children()) {
        if (node.type() != pugi::node_element) continue;
        const std::string_view kind = node.name();
        SpriteLook look = usual;
        if (kind == "group") {
            Fill(node, look);
            ReadAll(node, look);
        } else if (kind == "copy") {
            if (copies_ == Copies::Make) ReadCopies(node, usual);
        } else if (kind == "other") {
            Fill(node, look);
            result_.other = look;
        } else if (kind == "sprite") {
            ReadSprite(node, look);
        } else {
            Report(node, fmt::format("<{}> is none of sprite, group, copy, other", kind));
        }
    }
}

void SpriteReader::ReadSprite(const pugi::xml_node& node, SpriteLook look) {
    const std::string name = node.attribute("name").value();
    if (!node.attribute("times")) {
        Fill(node, look);
        result_.looks[name] = std::move(look);
        return;
    }
    const int times = std::clamp(node.attribute("times").as_int(), 0, kMaxCopies);
    for (int number = 0; number < times; ++number) {
        SpriteLook& numbered = result_.looks[WithNumber(name, number)] = look;
        Fill(node, numbered, number);
    }
}

const SpriteFile& SpriteReader::Originals(const std::string& path) {
    const auto [known, isNew] = originals_.try_emplace(path);
    if (const auto content = isNew ? Assets::Current().Open(path) : std::nullopt) {
        const XmlFile source(path, content->Text());
        known->second = SpriteReader(source, Copies::LeaveOut).Read();
    }
    return known->second;
}

// Adds copies of another file's sprites: with the same glyph or portrait, but in this file's frame.
void SpriteReader::ReadCopies(const pugi::xml_node& node, const SpriteLook& usual) {
    const std::string_view of = node.attribute("of").value(), name = node.attribute("name").value();
    const size_t slash = std::min(of.find('/'), of.size());
    const std::string path = fmt::format("sprites/{}.xml", of.substr(0, slash));
    bool isAny = false;
    for (const auto& [original, shown] : Originals(path).looks) {
        const auto open = MatchStar(of.substr(std::min(slash + 1, of.size())), original);
        if (!open) continue;
        isAny = true;
        std::string own(name);
        if (const size_t star = own.find('*'); star != std::string::npos) own.replace(star, 1, *open);
        SpriteLook& look = result_.looks[own] = usual;
        look.glyph = shown.glyph;
        look.portrait = shown.portrait;
        look.portraitPart = shown.portraitPart;
        look.portraitTurn = shown.portraitTurn;
        look.portraitPaint = shown.portraitPaint;
        look.portraitMood = shown.portraitMood;
        look.portraitHolds = shown.portraitHolds;
        look.color = shown.color;
        if (!shown.badge.empty()) {
            look.badge = shown.badge;
            look.badgeColor = shown.badgeColor;
        }
        Fill(node, look);
    }
    if (!isAny) Report(node, fmt::format("there is no sprite {}", of));
}

void SpriteReader::Fill(const pugi::xml_node& node, SpriteLook& look, std::optional<int> number) const {
    for (const pugi::xml_attribute attribute : node.attributes()) {
        const std::string_view name = attribute.name();
        if (name == "name" || name == "folder" || name == "times" || name == "of") continue;
        try {
            const std::string value = number ? WithNumber(attribute.value(), *number) : attribute.value();
            FillField(&look, SpriteLook::StaticClass(), name, value);
            if ((name == "glyph" || name == "badge") && !IsGlyph(value))
                throw Mistake(fmt::format("there is no glyph {}", value));
        } catch (const std::exception& mistake) {
            Report(node, mistake.what());
        }
    }
    look.width = std::clamp(look.width, 1, kLongestSide);
    look.height = std::clamp(look.height, 1, kLongestSide);
    look.glyphSize = std::clamp(look.glyphSize, 0.0f, kLargestGlyph);
}

}  // namespace

SpriteFile SpriteFile::Read(const XmlFile& file) { return SpriteReader(file, SpriteReader::Copies::Make).Read(); }

}  // namespace engine
