#include "app/LogoVideo.h"

#include "app/App.h"
#include "core/OvrenDebug.h"
#include "core/PlayerPreferenceData.h"
#include "engine/device/Files.h"
#include "engine/media/VideoPlayer.h"

BIND(LogoVideo, video, path)

static constexpr float kFadeTime = 0.3f;

void LogoVideo::OnCreate() { video->onEvent.Add(this, &LogoVideo::EventsLog); }

void LogoVideo::OnEnable() {
    // Hides the film if the loading screen has opened only to repeat the login: the player has already seen it.
    if (App::GameRelogin == ReLoginType::ReLogin) return Owner().SetActive(false);
    video->volume = PlayerPreferenceData::LogoVolume.Get() / 100;
    video->Open(Files::PackageFolder() + "/" + path);
}

void LogoVideo::EventsLog(VideoEvent event, const std::string& reason) {
    if (event == VideoEvent::Error) OvrenDebug::Log("the logo film cannot be shown: " + reason);
    if (event != VideoEvent::Finished) return;
    Tweener::Fade(GetComponent<CanvasGroup>(), 0, kFadeTime).OnComplete(this, [this] { Owner().SetActive(false); });
}
