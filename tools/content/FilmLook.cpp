#include "FilmLook.h"

#include <hb.h>

#include <pugixml.hpp>

#include "Description.h"
#include "engine/content/Assets.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"
#include "engine/text/Font.h"
#include "engine/text/ShapedText.h"
#include "engine/text/Unicode.h"

BIND(FilmPart, at, size, angle, from, until, in, out, move, grow, turn, seconds, ease, flicker, times, step, scatter,
     later, vary, color, bottomColor, points, radius, text, fontSize)
BIND(FilmScene, of, from)
BIND(FilmLook, length, isDelivered)

namespace {

constexpr int kDeepest = 12;  // how many groups may lie inside each other

// ---- Outlines ----

Outline Disc(float radius) {
    const float bend = radius * 0.5523f;  // makes a quarter of a circle out of each curve
    Outline disc;
    Vector2 corner(radius, 0), along(0, bend);
    disc.Add(Outline::Corner, corner);
    for (int quarter = 0; quarter < 4; ++quarter) {
        const Vector2 next(-corner.y, corner.x), nextAlong(-along.y, along.x);
        disc.Add(Outline::BendsWithNext, corner + along);
        disc.Add(Outline::BendsWithNext, next - nextAlong);
        if (quarter < 3) disc.Add(Outline::Corner, next);
        corner = next, along = nextAlong;
    }
    disc.Close();
    return disc;
}

Outline Polygon(const std::vector<Vector2>& corners) {
    Outline polygon;
    for (const Vector2 corner : corners) polygon.Add(Outline::Corner, corner);
    polygon.Close();
    return polygon;
}

Outline& Read(void* outline) { return *static_cast<Outline*>(outline); }

// Returns functions for HarfBuzz that add the lines and curves of a letter to an Outline.
hb_draw_funcs_t* OutlineReader() {
    static hb_draw_funcs_t* const reader = [] {
        const auto corner = [](auto*, void* to, auto*, float x, float y, void*) {
            Read(to).Add(Outline::Corner, {x, y});
        };
        const auto curve = [](auto*, void* to, auto*, float bendX, float bendY, float x, float y, void*) {
            Read(to).Add(Outline::BendsAlone, {bendX, bendY});
            Read(to).Add(Outline::Corner, {x, y});
        };
        const auto fineCurve = [](auto*, void* to, auto*, float x1, float y1, float x2, float y2, float x, float y,
                                  void*) {
            Read(to).Add(Outline::BendsWithNext, {x1, y1});
            Read(to).Add(Outline::BendsWithNext, {x2, y2});
            Read(to).Add(Outline::Corner, {x, y});
        };
        const auto close = [](auto*, void* to, auto*, void*) { Read(to).Close(); };
        hb_draw_funcs_t* made = hb_draw_funcs_create();
        hb_draw_funcs_set_move_to_func(made, corner, nullptr, nullptr);
        hb_draw_funcs_set_line_to_func(made, corner, nullptr, nullptr);
        hb_draw_funcs_set_quadratic_to_func(made, curve, nullptr, nullptr);
        hb_draw_funcs_set_cubic_to_func(made, fineCurve, nullptr, nullptr);
        hb_draw_funcs_set_close_path_func(made, close, nullptr, nullptr);
        return made;
    }();
    return reader;
}

// Returns the outline of a letter, measured from the pen in font sizes.
Outline LetterOf(const ShapedText& text, const ShapedText::Cluster& cluster) {
    Outline letter;
    if (!cluster.font) return letter;
    for (const PlacedGlyph& glyph : text.GlyphsOf(cluster)) {
        const size_t first = letter.points.size();
        hb_font_get_glyph_shape(cluster.font->Shaper(), glyph.index, OutlineReader(), &letter);
        for (size_t i = first; i < letter.points.size(); ++i)
            letter.points[i] = letter.points[i] / float(FontFile::kShaperUnits) + glyph.place;
    }
    return letter;
}

// Returns the outlines of a line's letters, measured from the middle of the line.
std::vector<Outline> Letters(const std::string& words, float fontSize) {
    constexpr int kSize = 100;
    ShapedText text;
    text.Set(ToUtf16(words), Font::Find(), {.fontSize = kSize, .fontStyle = FontStyle::Bold});
    std::vector<Outline> letters;
    Vector2 least(1e9f), most(-1e9f), pen(0);
    for (const ShapedText::Cluster& cluster : text.Clusters()) {
        Outline letter = LetterOf(text, cluster);
        for (Vector2& point : letter.points) {
            point = (point + pen) * fontSize;
            least = glm::min(least, point);
            most = glm::max(most, point);
        }
        pen.x += cluster.width / kSize;
        if (!letter.ends.empty()) letters.push_back(std::move(letter));
    }
    for (Outline& letter : letters)
        for (Vector2& point : letter.points) point -= (least + most) / 2.0f;
    return letters;
}

std::vector<Outline> OutlinesOf(const FilmPart& part) {
    if (part.kind == FilmPart::Kind::Words) return Letters(part.text, part.fontSize);
    if (part.kind != FilmPart::Kind::Shape) return {};
    if (part.points.empty()) return {Disc(part.radius)};
    return {Polygon(part.points)};
}

// ---- Reading ----

class FilmReader {
public:
    explicit FilmReader(const XmlFile& file) : file_(file) {}

    std::vector<FilmPart> ReadParts(const pugi::xml_node& parent, int depth = 0) const {
        std::vector<FilmPart> parts;
        if (depth > kDeepest) file_.Report(parent, "consists of itself");
        for (const pugi::xml_node& element : parent.children())
            if (element.type() == pugi::node_element && element.name() != kSound && element.name() != kScene &&
                depth <= kDeepest)
                parts.push_back(ReadPart(element, depth));
        return parts;
    }

    std::vector<FilmScene> ReadScenes(const pugi::xml_node& film) const {
        std::vector<FilmScene> scenes;
        for (const pugi::xml_node& element : film.children(kScene.data())) {
            FilmScene& scene = scenes.emplace_back();
            ReadFields(file_, element, &scene, FilmScene::StaticClass());
            if (!Assets::Current().Has(fmt::format("scenes/{}.xml", scene.of)))
                file_.Report(element, "there is no scene " + scene.of);
        }
        return scenes;
    }

    static constexpr std::string_view kSound = "sound", kScene = "scene";

private:
    FilmPart ReadPart(const pugi::xml_node& element, int depth) const {
        static const std::map<std::string_view, FilmPart::Kind> kinds = {
            {"group", FilmPart::Kind::Group}, {"copy", FilmPart::Kind::Group},  {"shape", FilmPart::Kind::Shape},
            {"words", FilmPart::Kind::Words}, {"light", FilmPart::Kind::Light}, {"mist", FilmPart::Kind::Mist},
        };
        FilmPart part;
        const auto kind = kinds.find(element.name());
        if (kind == kinds.end()) return file_.Report(element, "is nothing that a film can show"), part;
        part.kind = kind->second;
        ReadFields(file_, element, &part, FilmPart::StaticClass(), {"name", "of"});
        if (!element.attribute("bottomColor")) part.bottomColor = part.color;
        part.outlines = OutlinesOf(part);
        if (part.kind == FilmPart::Kind::Group) part.parts = ReadParts(FindContent(element), depth + 1);
        return part;
    }

    pugi::xml_node FindContent(const pugi::xml_node& element) const {
        if (element.name() != std::string_view("copy")) return element;
        const char* name = element.attribute("of").value();
        const pugi::xml_node original = file_.Root().find_child_by_attribute("define", "name", name);
        if (!original) file_.Report(element, fmt::format("there is no {} in this file", name));
        return original;
    }

    const XmlFile& file_;
};

}  // namespace

std::vector<DescribedFilm> ReadFilms(const XmlFile& file) {
    std::string definitions;
    for (const pugi::xml_node& element : file.Root().children("define")) definitions += TextOf(element);
    std::vector<DescribedFilm> films;
    for (const pugi::xml_node& element : file.Root().children("film")) {
        DescribedFilm& film = films.emplace_back();
        film.name = element.attribute("name").value();
        film.text = definitions + TextOf(element);
        ReadFields(file, element, &film.look, FilmLook::StaticClass(), {"name"});
        film.look.scenes = FilmReader(file).ReadScenes(element);
        film.look.whole.parts = FilmReader(file).ReadParts(element);
        if (const pugi::xml_node sound = element.child(FilmReader::kSound.data()))
            film.look.sound = ReadSound(file, sound);
    }
    return films;
}
