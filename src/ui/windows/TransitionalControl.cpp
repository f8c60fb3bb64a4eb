/*
 * Shows a cover with a picture, tips and sound while scenes change. PlayStartAnimation stores the
 * scene's name first, since the picture and the sound are chosen by it, and runs `covered` within
 * the same call. The cover then stays until PlayEndAnimation deactivates the whole object.
 */
#include "ui/windows/TransitionalControl.h"

#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/AudioManager.h"
#include "engine/canvas/RoundedPanel.h"
#include "ui/tips/Tips.h"

BIND(TransitionalControl::Picture, name, scenes)
BIND(TransitionalControl, center, opening, chrysanthemum, tips, picture)

static constexpr std::string_view kPicture = "transition";  // tag under which the picture is loaded

void TransitionalControl::PlayStartAnimation(Delegate<void()> covered, const std::string& name) {
    sceneName = name;
    ChoosePicture();
    ShowCenter();
    // Must follow ShowCenter, which switches the opening picture off and the usual one on.
    if (name == "video_Battle") ChangeOpeningBg();
    PlaySound();
    if (tips) tips->ShowTips();
    covered();
}

void TransitionalControl::ChoosePicture() {
    const auto shown = std::ranges::find_if(
        picture, [this](const Picture& one) { return std::ranges::count(one.scenes, sceneName) > 0; });
    // The first entry that lists the scene wins; a scene without an entry gets "PosterCrew".
    const std::string name = shown == picture.end() ? "Crew" : shown->name;
    AssetManager& assets = *AssetManager::Instance();
    assets.ReleaseTag(kPicture);  // only one of these large pictures is kept
    center->GetComponent<RoundedPanel>()->SetTexture(
        assets.LoadTexture2D("Poster" + name, ".jpg", "Places/", kPicture));
}

void TransitionalControl::PlayEndAnimation() { HideCenter(); }

void TransitionalControl::ShowCenter() {
    Owner().SetActive(true);
    opening->SetActive(false);
    center->SetActive(true);
    chrysanthemum->SetActive(true);
    if (tips) tips->Owner().SetActive(true);
}

void TransitionalControl::HideCenter() { Owner().SetActive(false); }

void TransitionalControl::ChangeOpeningBg() {
    center->SetActive(false);
    if (tips) tips->Owner().SetActive(false);
    opening->SetActive(true);
}

void TransitionalControl::PlaySound() {
    // While this flag is set, running sounds go on, and the new scene's sound is added to them.
    if (!AppState::hasInOpeningAnimScene) AudioManager::ClearAllSound();
    if (sceneName == "MainPlain") AudioManager::PlaySfx(AudioManager::TransitionCitySound);
    if (sceneName == "WorldMap") AudioManager::PlaySfx(AudioManager::TransitionWorldSound);
}
