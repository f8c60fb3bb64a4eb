#include "app/VideoManager.h"

#include "app/VideoUpdateManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/device/Screen.h"
#include "engine/media/VideoPlayer.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "ui/text/LocalizationMgr.h"

BIND(VideoManager::Subtitle, key, start, duration)
BIND(VideoManager, video, videoGUI, skip, skipbg, subTitle, openingTitles, transformTitles, VideoCallBack, ClickMask)

namespace {

constexpr const char *kOpening = "OpeningCG_01", *kTransform = "NewPlayerGuide_CG_01";
constexpr int kLayoutFrames = 5;  // frames after which the canvas has its final size
constexpr double kSkipDelay = 5;
constexpr float kFilmShape = 16.0f / 9;
constexpr float kSubtitleFade = 0.2f;
constexpr double kRingsBefore = 0.15;  // seconds before the end of the opening film from which its last chord rings on

}  // namespace

void VideoManager::OnCreate() { video->onEvent.Add(this, &VideoManager::OnVideo); }

void VideoManager::InitOpeningCG() {
    OvrenLocalEventLogManager::RecordEvent("100200");
    Play(VideoType::opening, kOpening, openingTitles);
    CallAfter(kSkipDelay, &VideoManager::ShowSkip);
}

void VideoManager::InitTransformCG() {
    OvrenLocalEventLogManager::RecordEvent("100213");
    Play(VideoType::transfrom, kTransform, transformTitles);
}

void VideoManager::Play(VideoType type, const char* name, const std::vector<Subtitle>& subtitles) {
    CancelAllCalls();
    Owner().SetActive(true);
    SetSkipShown(false);
    subTitle->SetText("");
    currentType = type;
    currentTitles = subtitles;
    index = 0;
    clickCount = 0;
    AudioManager::ClearHigherBgm();  // the films have music of their own
    video->volume = AudioManager::filmVolume();
    video->Open(VideoUpdateManager::FindFilm(name));
    if (videoGUI && Owner().IsActiveInScene()) StartRoutine(Fit());
}

// Fits the film of the opening to the screen's width, and the second film to the screen's height. On a screen that is
// longer than the films, the second one is fitted to the width, too, because it would leave black bars at the sides.
Routine VideoManager::Fit() {
    const auto fit = [this] {
        const Vector2 screen = Screen::Size();
        const bool toWidth = currentType == VideoType::opening || screen.x > screen.y * kFilmShape;
        (toWidth ? OvrenUtils::VideoFitter : OvrenUtils::VideoFitterCutLeftRight)(*Owner().Rect(), *videoGUI);
    };
    fit();
    for (int frame = 0; frame < kLayoutFrames; ++frame) co_await NextFrame();
    fit();
}

void VideoManager::OnVideo(VideoEvent event, const std::string& reason) {
    if (event == VideoEvent::Error) OvrenDebug::LogError("the film cannot be shown: " + reason);
    if (event == VideoEvent::FirstFrameReady && !currentTitles.empty())
        CallAfter(currentTitles[0].start, &VideoManager::ShowNextSubtitle);
    if (event == VideoEvent::FirstFrameReady && currentType == VideoType::opening)
        CallAfter(video->Length() - kRingsBefore, &VideoManager::RingOn);
    if (event == VideoEvent::Finished) VideoCallBack(1);
}

// Lets the last chord of the opening film ring on over the plain. It begins before the film's own sound ends, so that
// there is no gap between them.
void VideoManager::RingOn() { AudioManager::PlaySfx("film_rings"); }

void VideoManager::VideoCallBack(int type) {
    if (currentType == VideoType::none) return;
    if (type == 0) {
        OvrenLocalEventLogManager::RecordEvent("100203");
        RingOn();
    }
    OvrenLocalEventLogManager::RecordEvent(currentType == VideoType::opening ? "100206" : "100215");
    currentType = VideoType::none;
    CancelAllCalls();
    video->Close();
    Owner().SetActive(false);
    std::exchange(cb, nullptr)();
}

void VideoManager::ClickMask() {
    if (++clickCount > 1 && currentType == VideoType::opening) ShowSkip();
}
void VideoManager::ShowSkip() { SetSkipShown(true); }

void VideoManager::SetSkipShown(bool isShown) {
    skip->SetActive(isShown);
    if (skipbg) skipbg->SetActive(isShown);
}

// ---- Subtitles ----

void VideoManager::ShowNextSubtitle() {
    if (index >= currentTitles.size()) return;
    const Subtitle& title = currentTitles[index++];
    subTitle->SetText(LocalizationMgr::GetTextForKey(title.key));
    subTitle->SetColor(Color(1));
    CancelCall(&VideoManager::HideSubtitle);
    CallAfter(title.duration, &VideoManager::HideSubtitle);
    if (index < currentTitles.size())
        CallAfter(currentTitles[index].start - title.start, &VideoManager::ShowNextSubtitle);
}

void VideoManager::HideSubtitle() { Tweener::Fade(subTitle, 0, kSubtitleFade); }
