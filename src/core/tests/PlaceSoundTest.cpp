/*
 * Flies a camera over places that each carry a sound and measures how loudly each one is heard.
 * The steps of the single test build on each other: places are added, one is switched off, night
 * falls, and a far place takes over. After each move, fly runs 40 frames of 0.05 seconds, so the
 * volumes have two seconds to settle before they are read.
 */
#include <gtest/gtest.h>

#include "core/AudioManager.h"
#include "core/PlaceSound.h"
#include "engine/Engine.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"

// Returns the share of its volume with which a sound is heard now.
static float VolumeOf(std::string_view sound) {
    const auto heard = AudioManager::GetSoundPlayLogicByName(sound);
    // Dividing by the sound's own volume leaves just the share due to distance. A sound that isn't
    // playing counts as 0.
    return heard ? heard->GetVolume() / AudioManager::VolumeOf(*heard) : 0;
}

TEST(PlaceSoundTest, TheNearestPlacesAreHeard) {
    Engine engine;
    Clock::SetManual(1000);
    const auto camera = SceneObject::Create("camera");
    camera->AddComponent<Camera>();
    camera->SetTag("MainCamera");
    camera->SetRotation(Quaternion(glm::radians(Vector3(90, 0, 0))));  // looks down
    AudioManager::ClearAllSound();                                     // creates the manager
    std::map<std::string, Handle<SceneObject>> places;
    const auto add = [&](const std::string& sound, float x) {
        const auto place = SceneObject::Create(sound);
        place->SetPosition({x, 0, 0});
        place->AddComponent<PlaceSound>()->sound = sound;
        places[sound] = place;
    };
    const auto fly = [&](Vector3 position) {
        camera->SetPosition(position);
        for (int i = 0; i < 40; ++i) engine.Frame(0.05);
    };
    add("near_mine", 0), add("near_ship", 10), add("near_forge", 12), add("near_people", 14), add("near_garden", 22);

    fly({0, 15, 0});
    double power = 0;
    // Squares are added because loudness goes with power: four equal sounds at 0.5 each would give
    // 4 * 0.25 = 1.
    for (const auto& [sound, place] : places) power += std::pow(VolumeOf(sound), 2);
    EXPECT_NEAR(power, 1, 0.05) << "together they are as loud as one";
    EXPECT_GT(VolumeOf("near_people"), 0.1f);
    EXPECT_LT(VolumeOf("near_people"), VolumeOf("near_ship"));
    EXPECT_EQ(VolumeOf("near_garden"), 0) << "only the four nearest are heard";

    fly({0, 50, 0});
    EXPECT_LT(VolumeOf("near_mine"), 0.6f);
    AudioManager::UpdateFxVolume(50 * AudioManager::fxVolume());
    EXPECT_LT(VolumeOf("near_mine"), 0.6f) << "a new volume makes no distant sound louder than the others";
    // Switching off this place frees one of the four slots, and the garden at 22, so far the
    // fifth, moves up into it.
    places["near_mine"]->SetActive(false);
    fly({0, 50, 0});
    EXPECT_EQ(VolumeOf("near_mine"), 0);
    EXPECT_GT(VolumeOf("near_garden"), 0);

    places["near_garden"]->GetComponent<PlaceSound>()->restsAtNight = true;
    Material::Globals().Set("kvDusk", Color{0.6f, 0.6f, 0.7f, 1});
    fly({0, 50, 0});
    EXPECT_EQ(VolumeOf("near_garden"), 0) << "at night, the birds sleep";
    EXPECT_GT(VolumeOf("near_ship"), 0);
    // The globals are shared, so daylight is restored before the next step.
    Material::Globals().Set("kvDusk", Color{1, 1, 1, 1});

    // The map entry now points to the new place. The old one with the same sound is still switched
    // off and can't compete.
    add("near_mine", 1000);
    fly({1000, 15, 0});
    EXPECT_GT(VolumeOf("near_mine"), 0.9f);
    EXPECT_EQ(VolumeOf("near_ship"), 0);
}
