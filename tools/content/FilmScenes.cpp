#include "FilmScenes.h"

#include <regex>

#include "engine/Dice.h"
#include "engine/content/Scenes.h"
#include "engine/device/Files.h"
#include "engine/render/Window.h"

namespace {

constexpr float kLongestFrame = 1 / 48.0f;  // seconds

// Adds the template, and all templates, clips and effects that it names.
void AddSources(const std::string& assets, const std::string& file, std::map<std::string, std::string>& sources) {
    if (sources.contains(file) || !Files::Exists(assets + "/" + file)) return;
    const std::string& text = sources[file] = Files::ReadText(assets + "/" + file);
    const std::string folder = file.substr(0, file.rfind('/') + 1);
    static const std::regex names(R"re((of|controller|clips|materials|profile)="([^"{]+)")re");
    for (std::sregex_iterator name(text.begin(), text.end(), names), end; name != end; ++name)
        for (const std::string& place : {folder, std::string(), std::string("motion/")})
            for (const char* suffix : {".xml", ".mat", ".asset"})
                AddSources(assets, place + (*name)[2].str() + suffix, sources);
}

}  // namespace

FilmScenes::FilmScenes(const FilmLook& film, int width, int height) : scenes_(film.scenes) {
    if (scenes_.empty()) return;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    // Otherwise the build would deliver black films, and later builds would keep them.
    if (!Window::Current().Open("film", width, height))
        throw std::runtime_error("Films can't be made without a graphics device. Mesa's software renderer is enough.");
    Clock::SetManual(Clock::UnixTime());
    Dice::Seed(1);
}

std::vector<uint8_t> FilmScenes::PictureAt(float time) {
    while (next_ < scenes_.size() && scenes_[next_].from <= time) {
        PlayUntil(scenes_[next_].from);
        Scenes::Current().Load(scenes_[next_++].of);
        Engine::Current().Frame(0);
    }
    PlayUntil(time);
    if (next_ == 0) return {};
    const Ref<Texture> picture = Window::Current().TakePicture();
    return {picture->Pixels().begin(), picture->Pixels().end()};
}

void FilmScenes::PlayUntil(float time) {
    while (time_ < time) {
        const float next = std::min(time_ + kLongestFrame, time);
        Engine::Current().Frame(next - time_);
        time_ = next;
    }
}

std::string SourcesOfScenes(const FilmLook& film, const std::string& assets) {
    std::map<std::string, std::string> sources;
    for (const FilmScene& scene : film.scenes) AddSources(assets, fmt::format("scenes/{}.xml", scene.of), sources);
    std::string all;
    for (const auto& [file, text] : sources) all += text;
    return all;
}
