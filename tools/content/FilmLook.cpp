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

BIND(FilmPart, at, size, angle, from, until, in, out, move, grow, ease, flicker, times, scatter, vary, color,
     bottomColor, points, radius, text, fontSize, later)
BIND(FilmScene, of, from)
BIND(FilmLook, length, isDelivered)

namespace {

// ---- Outlines ----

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
    if (part.kind != FilmPart::Kind::Shape || part.points.empty()) return {};
    return {Polygon(part.points)};
}

// ---- Reading ----

class FilmReader {
public:
    explicit FilmReader(const XmlFile& file) : file_(file) {}

    std::vector<FilmPart> ReadParts(const pugi::xml_node& parent) const {
        std::vector<FilmPart> parts;
        for (const pugi::xml_node& element : parent.children())
            if (element.type() == pugi::node_element && element.name() != kSound && element.name() != kScene)
                parts.push_back(ReadPart(element));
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
    FilmPart ReadPart(const pugi::xml_node& element) const {
        static const std::map<std::string_view, FilmPart::Kind> kinds = {{"group", FilmPart::Kind::Group},
                                                                         {"shape", FilmPart::Kind::Shape},
                                                                         {"words", FilmPart::Kind::Words},
                                                                         {"light", FilmPart::Kind::Light},
                                                                         {"mist", FilmPart::Kind::Mist}};
        FilmPart part;
        const auto kind = kinds.find(element.name());
        if (kind == kinds.end()) return file_.Report(element, "is nothing that a film can show"), part;
        part.kind = kind->second;
        ReadFields(file_, element, &part, FilmPart::StaticClass());
        if (!element.attribute("bottomColor")) part.bottomColor = part.color;
        part.outlines = OutlinesOf(part);
        if (part.kind == FilmPart::Kind::Group) part.parts = ReadParts(element);
        return part;
    }

    const XmlFile& file_;
};

}  // namespace

std::vector<DescribedFilm> ReadFilms(const XmlFile& file) {
    std::vector<DescribedFilm> films;
    for (const pugi::xml_node& element : file.Root().children("film")) {
        DescribedFilm& film = films.emplace_back();
        film.name = element.attribute("name").value();
        film.text = TextOf(element);
        ReadFields(file, element, &film.look, FilmLook::StaticClass(), {"name"});
        film.look.scenes = FilmReader(file).ReadScenes(element);
        film.look.whole.parts = FilmReader(file).ReadParts(element);
        if (const pugi::xml_node sound = element.child(FilmReader::kSound.data()))
            film.look.sound = ReadSound(file, sound);
    }
    return films;
}
