#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "core/Singleton.h"
#include "core/SoundPlayLogic.h"

// A request to play a sound from any folder.
struct AudioEntity {
    std::string_view soundName, soundPath;
    std::optional<Vector3> position;  // without a position the sound is equally loud everywhere
    bool isLoop = false;
    bool useMp3 = false;  // only the MP3 file of the clip may be used
};

// All sounds of the game, called by their names:
//
//     AudioManager::PlaySfx(AudioManager::BtnMoneySound);
//
// The functions that play a sound return nothing while that kind of sound is switched off, or if the file is missing.
class AudioManager : public Singleton<AudioManager> {
public:
    // ---- Effects. Any number of them can play at a time.

    static Handle<SoundPlayLogic> PlaySfx(std::string_view name, bool isLoop = false);
    static void PlaySfx(std::string_view name, float time, bool isLoop);  // plays it after this many seconds
    // Plays a battle sound that comes from `position`.
    static Handle<SoundPlayLogic> PlayPVEFXSound(std::string_view soundName, Vector3 position, bool isLoop = false);
    // Returns the effect or music with this name if it is playing now.
    static Handle<SoundPlayLogic> GetSoundPlayLogicByName(std::string_view soundName);
    static Handle<SoundPlayLogic> PlayFXSound(const AudioEntity& entity);
    static void AddSoundPlayList(const Handle<SoundPlayLogic>& logic);  // lets the settings change its volume
    static void ClearAllSFXSound();
    static void ClearAllSound() { ClearAllSFXSound(); }  // the music goes on until other music replaces it

    // ---- Music, on two layers: while the higher one plays, the default one is silent. Replaced music fades out.

    static Handle<SoundPlayLogic> PlayBGM(std::string_view name);
    static Handle<SoundPlayLogic> PlayMusic(const AudioEntity& entity);
    static void StartPlayCityBGM();  // random tracks with pauses, while the game is in the city
    // Starts this track on the higher layer. The default layer fades out.
    static void SetHigherBgm(std::string_view highBgm);
    // Fades back to the default layer. This function and SetHigherBgm cancel effects that were to play later.
    static void ClearHigherBgm();
    static void ClearAllBGMSound();           // stops both layers at once
    static void SilenceMusic(bool isSilent);  // call while a film plays; the player's settings stay as they are

    // ---- The player's settings. Volumes are read from 0 to 1, and set as a slider has them, from 0 to 100.

    static float fxVolume();
    static float musicVolume();
    static float filmVolume();  // follows the settings for music
    static void UpdateFxVolume(float volume);
    static void UpdateMusicVolume(float volume);
    static bool isPlayFxVolume();
    static bool isPlayMusicVolume();
    // Return whether effects or music are switched off, for audio sources outside this class.
    static bool GetFxAudioMute() { return !isPlayFxVolume(); }
    static bool GetMusicAudioResourseMute() { return !isPlayMusicVolume(); }
    static void IsPlayFxVolume(bool isPlay);
    static void IsPlayMusicVolume(bool isPlay);

    // ---- The names of sounds that code plays

    static constexpr std::string_view BtnNormalSound = "Karnvelde_UI_00004", BtnMoneySound = "Karnvelde_UI_00005",
                                      BtnRewardsSound = "Karnvelde_UI_00006", BtnWarningSound = "Karnvelde_UI_00009",
                                      BtnCloseSound = "Karnvelde_UI_00002", BtnBackSound = "Karnvelde_UI_00001",
                                      BtnGraySound = "Karnvelde_UI_00037", ToggleSound = "Karnvelde_UI_00003";
    static constexpr std::string_view TipsOpenSound = "Karnvelde_Tips_open", TipsCloseSound = "Karnvelde_Tips_close",
                                      WallUpgrade = "Karnvelde_UI_00012", UpgradePowerSound = "Karnvelde_UI_00020",
                                      TREATMENT_SFX = "Karnvelde_Tips_00002", BASE_FIRE = "Karnvelde_Back_00002";
    static constexpr std::string_view TransitionWorldSound = "Karnvelde_UI_00013",
                                      TransitionCitySound = "Karnvelde_UI_00014";
    static constexpr std::string_view dropSoundName = "Droppod_sound", BattleStart = "Karnvelde_Battle_Start",
                                      BattleStartTime = "Karnvelde_Battle_StartTime";
    static constexpr std::string_view CityOneBGM = "bgm_city_1", CityTwoBgm = "bgm_city_2", WORLDBGM = "bgm_world_1",
                                      ATTACKBGM = "bgm_world_2", PVEBGSoundName = "bgm_war_2";

    void OnCreate() override;

private:
    BOUND(AudioManager)
    using Layer = Handle<SoundPlayLogic> AudioManager::*;

    enum class Kind { Effect, Music, HigherMusic };
    Handle<SoundPlayLogic> PlaySound(const AudioEntity& entity, Kind kind);
    Routine PlayLater(std::string name, float time, bool isLoop);
    void PlayClipSound(const std::string& name, SceneObject& object);
    void PlayCityTrack();
    void RecycleCityBGM();
    Routine RaiseVoice(Layer layer);
    Routine ReduceVoice(Layer layer);

    std::vector<Handle<SoundPlayLogic>> soundPlayList;  // the effects
    Handle<SoundPlayLogic> defaultBgm, higherBgm;
    Delegate<void()> missedBgm_;   // starts the music that was asked for while music was switched off
    std::string missedHigherBgm_;  // name of the higher music that was asked for while music was off
    bool isMusicSilent_ = false;
};
