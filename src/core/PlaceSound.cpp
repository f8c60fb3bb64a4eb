#include "core/PlaceSound.h"

#include <glm/geometric.hpp>

#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

BIND(PlaceSound, sound, restsAtNight, reach)
BIND(PlaceSoundPlayer)

namespace {
constexpr size_t kMost = 4;          // sounds of places that are heard at once
constexpr double kInterval = 0.5;    // seconds from one choice of these sounds to the next
constexpr float kFullVolume = 0.2f;  // share of the reach within which the sound has its full volume
constexpr float kStays = 1.3f;  // factor by which a sound that is heard has to be softer than another to be replaced
constexpr float kFromCamera =
    20;  // distance at which a sound is played: the camera's height already decides its volume

// Returns whether the season dims the light of the scene.
bool IsNight() { return Material::Globals().Get("kvDusk", Color{1, 1, 1, 1}).g < 0.9f; }

}  // namespace

// ---- A place ----

void PlaceSound::OnEnable() { PlaceSoundPlayer::Add(this); }
void PlaceSound::OnDisable() { PlaceSoundPlayer::Remove(this); }

float PlaceSound::Nearness() const {
    const auto camera = Camera::Main();
    if (!camera || (restsAtNight && IsNight())) return 0;
    // The camera looks down from afar, so what is beside the screen is hardly farther away than what is on it.
    const Vector3 way = Owner().Position() - camera->Owner().Position();
    const float aside = glm::length(glm::cross(way, camera->Owner().Forward()));
    return 1 - InverseLerp(kFullVolume * reach, reach, glm::length(way) + aside);
}

// ---- All places ----

void PlaceSoundPlayer::OnStart() { CallEvery(kInterval, &PlaceSoundPlayer::Choose); }

void PlaceSoundPlayer::Choose() {
    std::map<std::string, std::pair<float, Handle<PlaceSound>>> nearest;
    for (const auto& place : places_) {
        auto& [nearness, found] = nearest[place->sound];
        if (place->Nearness() <= nearness) continue;
        nearness = place->Nearness();
        found = place;
    }
    std::vector<std::pair<float, Handle<PlaceSound>>> loudest;
    for (const auto& [name, place] : nearest)
        if (place.second) loudest.emplace_back(place.first * (heard_.contains(name) ? kStays : 1), place.second);
    std::ranges::stable_sort(loudest, std::ranges::greater(), [](const auto& place) { return place.first; });
    if (loudest.size() > kMost) loudest.resize(kMost);

    auto before = std::exchange(heard_, {});
    for (const auto& [nearness, place] : loudest) {
        auto& sound = heard_[place->sound] = {place, before[place->sound].sound};
        before.erase(place->sound);
        if (!sound.sound)
            sound.sound = AudioManager::PlayFXSound({.soundName = place->sound,
                                                     .soundPath = AssetManager::SFX_Sound_Path,
                                                     .position = place->Owner().Position(),
                                                     .isLoop = true,
                                                     .isSilent = true});
    }
    for (const auto& [name, gone] : before)
        if (gone.sound) gone.sound->RecycleSound();
}

void PlaceSoundPlayer::OnFrame() {
    const auto camera = Camera::Main();
    // Four sounds together would be twice as loud as one, so they share its volume.
    float power = 0;
    for (const auto& [name, heard] : heard_)
        if (heard.place) power += heard.place->Nearness() * heard.place->Nearness();
    const float share = 1 / std::sqrt(std::max(power, 1.0f));
    for (const auto& [name, heard] : heard_) {
        if (!heard.place || !heard.sound || !camera) continue;
        const Vector3 ears = camera->Owner().Position(), way = heard.place->Owner().Position() - ears;
        heard.sound->Owner().SetPosition(ears + kFromCamera * way / std::max(glm::length(way), kFromCamera));
        heard.sound->FadeTo(AudioManager::VolumeOf(*heard.sound) * heard.place->Nearness() * share);
    }
}
