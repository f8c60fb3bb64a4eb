#include "Films.h"

#include <future>

#include "BuildRecord.h"
#include "FilmScenes.h"
#include "MediaWriter.h"
#include "Synthesizer.h"
#include "core/OvrenUtils.h"
#include "engine/content/XmlFile.h"
#include "engine/data/Json.h"
#include "engine/device/Files.h"
#include "engine/media/SoundStream.h"
#include "engine/render/Texture.h"

namespace {

constexpr int kWidth = 1920, kHeight = 1080, kPicturesPerSecond = 24;

std::vector<DescribedFilm> ReadAll(const std::string& assets) {
    std::vector<DescribedFilm> films;
    for (const std::string& name : Files::List(assets + "/videos"))
        std::ranges::move(ReadFilms(XmlFile(name, Files::ReadText(assets + "/videos/" + name))),
                          std::back_inserter(films));
    return films;
}

// Returns a few small pictures of the film. If they change, the painter has changed, and the film has to be made again.
std::string SampleOf(const FilmLook& film) {
    std::string sample;
    for (float time = 0.3f; time < film.length; time += 1.7f) sample += AsText(PaintFilm(film, time, 96, 54));
    return sample;
}

// Writes the list of the films that come with the app, with their checksums.
void WriteManifest(const std::string& folder) {
    Json digests = Json::Object();
    for (const std::string& name : Files::List(folder))
        if (name.ends_with(".mp4"))
            digests.Set(name.substr(0, name.rfind('.')), OvrenUtils::EncryptByPath(folder + "/" + name));
    Files::Write(folder + "/VideoManifest.txt", digests.ToText());
}

}  // namespace

Bytes MakeFilm(const FilmLook& film) {
    MediaWriter file("mp4");
    file.AddPictures(kWidth, kHeight, kPicturesPerSecond);
    if (film.sound) {
        file.AddSound("aac");
        std::vector<float> sound = Synthesize(*film.sound);
        sound.resize(2 * static_cast<size_t>(film.length * engine::kSoundRate));
        file.WriteSound(sound);
    }
    const int count = static_cast<int>(film.length * kPicturesPerSecond);
    const int atOnce = static_cast<int>(std::max(1u, std::thread::hardware_concurrency()));
    FilmScenes scenes(film, kWidth, kHeight);
    for (int first = 0; first < count; first += atOnce) {
        std::vector<std::future<std::vector<uint8_t>>> pictures;
        for (int i = first; i < std::min(first + atOnce, count); ++i) {
            const float time = static_cast<float>(i) / kPicturesPerSecond;
            pictures.push_back(std::async(std::launch::async, [&film, time, ground = scenes.PictureAt(time)]() mutable {
                return PaintFilm(film, time, kWidth, kHeight, std::move(ground));
            }));
        }
        for (auto& picture : pictures) file.WritePicture(picture.get());
    }
    return file.Finish();
}

void WriteFilms(const std::string& assets, const std::string& package, const std::string& downloads) {
    const std::string folder = package + "/Video";
    const std::string sample(AsText(MakeFilm({.length = 0.05f})));  // changes if the code that packs films does
    BuildRecord delivered(folder);
    std::optional<BuildRecord> offered;
    if (!downloads.empty()) offered.emplace(downloads + "/videos");
    for (const auto& [name, text, look] : ReadAll(assets)) {
        BuildRecord* record = look.isDelivered ? &delivered : offered ? &*offered : nullptr;
        if (record)
            record->Make(name + ".mp4", text + sample + SampleOf(look) + SourcesOfScenes(look, assets),
                         [&look = look] { return MakeFilm(look); });
    }
    delivered.Finish();
    if (offered) offered->Finish();
    WriteManifest(folder);
}

void DrawFilmSheets(const std::string& assets, const std::string& folder) {
    constexpr int kColumns = 3, kSmallWidth = 640, kSmallHeight = 360;
    for (const DescribedFilm& film : ReadAll(assets)) {
        const int count = static_cast<int>(std::ceil(film.look.length));
        Texture sheet(kColumns * kSmallWidth, (count + kColumns - 1) / kColumns * kSmallHeight);
        FilmScenes scenes(film.look, kSmallWidth, kSmallHeight);
        for (int i = 0; i < count; ++i) {
            const float time = static_cast<float>(i) + 0.5f;
            const auto picture = PaintFilm(film.look, time, kSmallWidth, kSmallHeight, scenes.PictureAt(time));
            for (int y = 0; y < kSmallHeight; ++y) {
                const int row = i / kColumns * kSmallHeight + y;
                std::copy_n(&picture[4u * kSmallWidth * y], 4 * kSmallWidth,
                            &sheet.Edit()[4u * (row * sheet.Width() + i % kColumns * kSmallWidth)]);
            }
        }
        Files::Write(fmt::format("{}/{}.png", folder, film.name), sheet.EncodePng());
    }
}
