#include "FilmLook.h"

#include <pugixml.hpp>

#include "Description.h"
#include "engine/content/Assets.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/XmlFile.h"

BIND(FilmPart, at, size, angle, from, until, in, out, move, grow, ease, flicker, times, scatter, vary, color,
     bottomColor, points, radius)
BIND(FilmScene, of, from)
BIND(FilmLook, length, isDelivered)

namespace {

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
        static const std::map<std::string_view, FilmPart::Kind> kinds = {
            {"group", FilmPart::Kind::Group}, {"shape", FilmPart::Kind::Shape}, {"light", FilmPart::Kind::Light}};
        FilmPart part;
        const auto kind = kinds.find(element.name());
        if (kind == kinds.end()) return file_.Report(element, "is nothing that a film can show"), part;
        part.kind = kind->second;
        ReadFields(file_, element, &part, FilmPart::StaticClass());
        if (!element.attribute("bottomColor")) part.bottomColor = part.color;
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
