#include "battle/opening/RTSVideoManager.h"

#include "app/App.h"
#include "app/SceneName.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/units/UnitController.h"
#include "battle/opening/VideoBattle.h"
#include "battle/screen/BattlePace.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "content/AppAssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "engine/device/Files.h"
#include "events/tutorial/opening/FirstNight.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(RTSVideoManager, video, videoGUI, skip, Text, ClickMask, SkipVideo)
BIND(InitDialog, delayTime, ids, video)

// ---- The film ----

void RTSVideoManager::OnEnable() {
    static constexpr const char* kFilm = "/OpeningCG_02.mp4";
    App::SetGameMode(GameMode::VideoBattle);
    const std::string downloaded = AppAssetManager::PathVideoComp() + kFilm;
    video->onEvent.Add(this, &RTSVideoManager::OnVideoEvent);
    video->Open(Files::Exists(downloaded) ? downloaded : Files::PackageFolder() + "/Video" + kFilm);
    AudioManager::SetHigherBgm(AudioManager::ATTACKBGM);  // usually, it has begun in the city
    skip->SetActive(false);
}

void RTSVideoManager::OnVideoEvent(VideoEvent event, const std::string& reason) {
    // At a low frame rate the last conversation falls behind the film. It must not come later, in the city.
    if (event == VideoEvent::Finished && !isBroken_) return Text && Text->IsDue() ? SkipVideo() : CallBack();
    if (event == VideoEvent::Error) {
        // If the film can't be played, the battle and its conversations go on without it, and the city opens after the
        // last conversation.
        OvrenDebug::Log("the opening film: " + reason);
        isBroken_ = true;
    } else if (event != VideoEvent::FirstFrameReady) {
        return;
    }
    ShowFilm(false);
    if (std::exchange(hasBegun_, true)) return;
    video->volume = AudioManager::filmVolume() / 2;
    if (Text) Text->StartText();
}

// Shows or hides the film. The clock of the battle's screen would be visible above the film, so it is hidden meanwhile.
void RTSVideoManager::ShowFilm(bool isShown) {
    videoGUI->SetActive(isShown);
    if (const auto screen = SceneObject::FindComponent<VideoBattle>()) screen->ShowClock(!isShown);
}

void RTSVideoManager::PauseGame() { video->Pause(); }

void RTSVideoManager::NormalSpeedGame() {
    if (isSkipped_ || isBroken_) return;
    ShowFilm(true);
    video->Play();
}

// Pauses the film, or lets it run on. Hides the button to skip the film and forgets earlier taps, because a player who
// learns to cast a skill taps a lot, but doesn't want to skip the film.
void RTSVideoManager::Hold(bool isHeld) {
    skip->SetActive(false);
    clickCount = 0;
    if (!isSkipped_ && !isBroken_) isHeld ? video->Pause() : video->Play();
}

void RTSVideoManager::ClickMask() {
    if (Clock::TimeScale() > 0 && ++clickCount == 2) skip->SetActive(true);
}

// Goes on to the last conversation. If the film is shown, it stays behind that: Ilka has left the battlefield.
void RTSVideoManager::SkipVideo() {
    isSkipped_ = true;
    video->Pause();
    skip->SetActive(false);
    BattlePace::Normal();  // conversations need game time, which a tutorial step may have paused
    Text->Skip();
}

// The fight ends when the enemies run away. Otherwise it would be heard behind the film.
bool RTSVideoManager::EndFight() {
    constexpr double kQuiet = 22;  // seconds after the battle in which only wind and voices are heard
    if (std::exchange(isWon_, true)) return false;
    PlayMusicOfCity();
    AudioManager::PauseMusic(kQuiet);
    PauseGame();
    AudioManager::PlaySfx("first_victory");
    AudioManager::PlaySfx("troops_cheer");
    const auto field = SceneObject::FindComponent<OvrenRTSManager>();
    field->EndBattle = true;
    field->GetUnitManager()->NotifyUnitEndBattle();
    for (const auto& unit : field->GetUnitManager()->GetAttackLiveUnit()) unit->CheerAt(unit->figure->Position());
    if (const auto screen = SceneObject::FindComponent<VideoBattle>()) screen->EndFight();
    return true;
}

void RTSVideoManager::OnDialogShown() {
    PlayMusicOfCity();
    AudioManager::PlayAmbience("ambience_map");  // the wind of the plain, while the music rests
    PauseGame();
    skip->SetActive(false);
}

// Ends the music of the attack. The city goes on with what follows.
void RTSVideoManager::PlayMusicOfCity() {
    AudioManager::StartPlayCityBGM(AudioManager::CityOneBGM);
    // Otherwise, the city's music has returned already, and would fade in again. While music is off, that of the attack
    // must not wait for it to be switched on.
    if (AudioManager::GetSoundPlayLogicByName(AudioManager::ATTACKBGM) || !AudioManager::isPlayMusicVolume())
        AudioManager::ClearHigherBgm();
}

void RTSVideoManager::ExitVideoDialog() { skip->IsActive() && !isBroken_ ? skip->SetActive(false) : CallBack(); }

void RTSVideoManager::CallBack() {
    if (std::exchange(inChangeing, true)) return;
    FirstNight::EndBattle();
    PlayMusicOfCity();
    Model<ChapterModel>()->StarBattleFlag = false;
    UIManager::LoadSceneForName(SceneName::MainPlain);
}

// ---- The conversations ----

void InitDialog::StartText() {
    if (index < delayTime.size()) CallAfter(delayTime[index], &InitDialog::ShowDialog);
}

void InitDialog::StartInvoke() { index < delayTime.size() ? StartText() : video->ExitVideoDialog(); }

void InitDialog::ShowDialog() {
    constexpr double kFanfare = 3;  // seconds in which it would cover a voice, and the soldiers cheer
    constexpr double kWait = 0.1;
    if (index >= ids.size()) return CompleteDialog();
    const auto screen = SceneObject::FindComponent<VideoBattle>();
    if (screen && !screen->IsFieldLeft() && !video->IsSkipped()) return CallAfter(kWait, &InitDialog::ShowDialog);
    if (video->EndFight()) return CallAfter(kFanfare, &InitDialog::ShowDialog);
    ExpeditionPlotUI::ShowOverAll(ids[index++], {this, &InitDialog::CompleteDialog});
    video->OnDialogShown();
}

void InitDialog::CompleteDialog() {
    video->NormalSpeedGame();
    StartInvoke();
    video->OnDialogComplete();
}

void InitDialog::Skip() {
    CancelCall(&InitDialog::ShowDialog);
    index = ids.size() - 1;
    ShowDialog();
}
