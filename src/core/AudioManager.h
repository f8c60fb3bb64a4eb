#pragma once
#include "core/Singleton.h"
#include "core/SoundPlayLogic.h"

// A request to play a sound from any folder.
struct AudioEntity {
    static constexpr double kWear = 1.8;
    std::string_view soundName, soundPath;
    std::optional<Vector3> position;  // place from which the sound comes; without one, it is equally loud everywhere
    bool isLoop = false;
    float volume = 1;       // share of the volume that the player has chosen
    bool useMp3 = false;    // whether only the clip's MP3 file may be played, and no other format
    bool isSilent = false;  // starts in silence; SoundPlayLogic::InHighVol fades it in
    float speed = 1;        // playback speed; the pitch changes with it
    bool wearsOff = false;  // whether the sound is softer each time that it is soon heard again
    double wear = kWear;    // decibels by which each repetition makes it softer
    double from = 0;        // second at which it begins; below 0, it is counted from the end
};

// All sounds of the game, called by their names:
//
//     AudioManager::PlaySfx(AudioManager::BtnMoneySound);
//
// The functions that play a sound return nothing while that kind of sound is switched off, or if the file is missing.
// Only effects that loop start all the same, muted, so that the player hears them after switching effects on.
class AudioManager : public Singleton<AudioManager> {
public:
    // ---- Effects. Any number of them can play at a time; of equal ones that begin together, one is heard.

    static Handle<SoundPlayLogic> PlaySfx(std::string_view name, bool isLoop = false);
    static void PlaySfx(std::string_view name, float time, bool isLoop);  // plays the effect after `time` seconds
    // Plays an effect that wears off, because it is heard often.
    static void PlayFrequent(std::string_view name);
    // Plays the sound of news from the city or the map, such as a letter. It is silent in a mission, because the player
    // would take it for a part of the fight.
    static void PlayNews(std::string_view name);
    // Plays a battle sound that comes from `position`, and that wears off. So a long fight is no louder than a short
    // one.
    static Handle<SoundPlayLogic> PlayPVEFXSound(std::string_view soundName, Vector3 position, bool isLoop = false);
    // Plays a shot or a hit in the same way, but leaves out most of them. All sounds of a battle share the time, so
    // that each can be recognised: while another one rings, or a skill is being cast, no shot begins. Only the calls
    // and blows of bosses and of the titan are always heard.
    static void PlayShot(std::string_view soundName, Vector3 position);
    // Plays the fall of a soldier or a husk, over all shots. Only one in four is heard, but always the last one of a
    // wave.
    static void PlayFall(std::string_view soundName, Vector3 position, bool isLast);
    // Silences new shots for a moment, so that a great blow comes out of a silence. Then they are soft while it rings,
    // until `softFor` seconds from now. By default, the moment is that between the cast of a skill and its blow.
    static void SilenceShots(double seconds = 0.28, double softFor = kAfterBlow);
    // Sets how fierce the fight sounds, from 0 to 1: shots follow each other faster and are louder.
    static void SetFierceness(float fierceness) { Current().fierceness_ = fierceness; }
    // Plays the sound of the button whose calls run now. If it has none of its own, plays the usual click.
    static void PlayClick();
    // Called after the game has handled a touch. If the touch has played no effect, plays `usual`. If it has only shown
    // a notice, the game has refused something, and the sound of a refusal is played instead.
    static void AnswerTouch(std::string_view usual);
    // Called when the game shows a notice. An effect that follows it means that the touch has not been refused.
    static void HearNotice() { Current().lastNotice_ = Clock::FrameCount(); }
    // Returns the effect or music with this name if it is playing now.
    static Handle<SoundPlayLogic> GetSoundPlayLogicByName(std::string_view soundName);
    static Handle<SoundPlayLogic> PlayFXSound(const AudioEntity& entity);
    // Registers a playing effect. Changed settings, ClearAllSFXSound and GetSoundPlayLogicByName then reach it, too.
    static void AddSoundPlayList(const Handle<SoundPlayLogic>& logic);
    // Stops the effects that loop or come from a place. Others end by themselves, and the music goes on.
    static void ClearAllSFXSound();
    static void ClearAllSound() { ClearAllSFXSound(); }

    // ---- Music, on two layers: while the higher one plays, the default one is silent. Replaced music rings out
    // within a second; that of a place goes on from there when it is played again.

    // `from` is that of AudioEntity.
    static Handle<SoundPlayLogic> PlayBGM(std::string_view name, float speed = 1, double from = 0);
    static Handle<SoundPlayLogic> PlayMusic(const AudioEntity& entity);
    // Starts another voice of the default music, in silence. It must be started with the music, at its speed, and be as
    // long, or a whole fraction of it. It ends with the scene.
    static Handle<SoundPlayLogic> AddVoiceToBGM(std::string_view name, float speed = 1, double from = 0);
    // Plays the city's tracks with pauses while the game is there. If none has been heard yet, `first` begins.
    static void StartPlayCityBGM(std::string_view first = {});
    static void StartPlayMapBGM();  // does the same with the tracks of the map
    // Fades in the wind and the life of a place, "ambience_city" or "ambience_map". From now on, there are also short
    // sounds at random times, such as a hammer or a far horn, until the player leaves the place.
    static void PlayAmbience(std::string_view name);
    // Fades the sounds of a place's life to their volume: in the pauses of the music they are louder.
    static void BalanceAmbience();
    // Returns the volume of an effect that goes on. The life of a place is softer while music is heard.
    static float VolumeOf(const SoundPlayLogic& effect);
    // Fades in this track and fades out the default music. That of a place pauses until ClearHigherBgm. `from` is that
    // of AudioEntity.
    static void SetHigherBgm(std::string_view highBgm, double from = 0);
    // Fades out the track of SetHigherBgm and fades in the default music. SetHigherBgm, ClearHigherBgm, PauseMusic and
    // ClearAllBGMSound also cancel the effects that PlaySfx has delayed.
    static void ClearHigherBgm();
    // Fades out the default music, and fades it in again after `seconds`: for a great moment with music of its own.
    static void PauseMusic(double seconds);
    static void ClearAllBGMSound();  // stops all music at once, without fading
    // Mutes the music, for example while a film plays. The player's settings stay as they are.
    static void SilenceMusic(bool isSilent);

    // ---- The player's settings. Volumes are returned from 0 to 1, but set from 0 to 100, as the sliders have them.

    static float fxVolume();
    static float musicVolume();
    static float filmVolume();  // volume of films: that of music, 0 if music is off
    static void UpdateFxVolume(float volume);
    static void UpdateMusicVolume(float volume);
    static bool isPlayFxVolume();
    static bool isPlayMusicVolume();
    // GetFxAudioMute returns whether effects are switched off, GetMusicAudioResourseMute whether music is. For audio
    // sources outside this class.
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
                                      WallUpgrade = "Karnvelde_UI_00012", BuildingFinished = "building_finished",
                                      UpgradePowerSound = "Karnvelde_UI_00020", TREATMENT_SFX = "Karnvelde_Tips_00002",
                                      BASE_FIRE = "Karnvelde_Back_00002";
    static constexpr std::string_view TransitionWorldSound = "Karnvelde_UI_00013",
                                      TransitionCitySound = "Karnvelde_UI_00014";
    static constexpr std::string_view dropSoundName = "Droppod_sound", BattleStart = "Karnvelde_Battle_Start",
                                      BattleStartTime = "Karnvelde_Battle_StartTime", Alarm = "Karnvelde_UI_00018",
                                      BattleWon = "Karnvelde_UI_00017", BattleLost = "Karnvelde_UI_00016";
    static constexpr std::string_view CityOneBGM = "bgm_city_1", CityTwoBgm = "bgm_city_2", WORLDBGM = "bgm_world_1",
                                      ATTACKBGM = "bgm_world_2", PVEBGSoundName = "bgm_war_2";

    void OnCreate() override;

private:
    BOUND(AudioManager)
    using Layer = Handle<SoundPlayLogic> AudioManager::*;
    static constexpr double kAfterBlow = 1.3;  // seconds in which a great blow rings, from SilenceShots on

    enum class Kind { Effect, Music, HigherMusic };
    Handle<SoundPlayLogic> PlaySound(const AudioEntity& entity, Kind kind);
    bool IsEcho(const AudioEntity& entity);
    bool IsOnlyAddition(std::string_view soundName);
    std::string_view Shorten(std::string_view soundName);
    static bool IsUnderMusic();  // returns whether music plays above the life of a place
    // Returns the volume of a sound that wears off by `wear` decibels with each repetition, and counts it.
    float WearOff(std::string_view soundName, double wear);
    // Returns whether a kind of shot may be heard again, or has to let others come first. `lastHeard` is the game time
    // when it was last heard.
    bool IsTurnOf(double lastHeard) const;
    void RestShots(double seconds);  // silences new shots for at least this time
    Routine PlayLater(std::string name, float time, bool isLoop);
    void PlayClipSound(const std::string& name, SceneObject& object);
    void AnswerControl(const engine::Control& control);
    // Ends the music of a layer, or pauses it until the player returns to its place.
    void LeaveMusic(Handle<SoundPlayLogic>& layer);
    // Continues paused music in silence. Returns nothing if there is none with this name.
    Handle<SoundPlayLogic> ReturnToMusic(std::string_view name);
    // The order in which the tracks of a place are played.
    struct Rotation {
        std::string_view last, first;         // last track that was played; track with which it must begin, if any
        std::vector<std::string_view> round;  // tracks that are still to be played before one returns
    };
    void PlayPlaceTrack();  // plays the track of the city or the map that the player has left, or else the next one
    // Returns an interrupted track, or else a random one. All tracks are played before one returns, and none twice in a
    // row.
    static std::string_view PickTrack(Rotation& rotation, std::span<const std::string_view> tracks);
    void RecyclePlaceTrack();
    void AwaitMoment();
    void PlayMoment();
    Routine RaiseVoice(Layer layer, bool isAtOnce = false);
    Routine ReduceVoice(Layer layer);
    Routine PauseBgm(double seconds);

    std::vector<Handle<SoundPlayLogic>> soundPlayList;  // effects that are playing
    struct Repeats {
        double quietUntil = 0;          // real time until which the sound isn't played again
        double growth = 1;              // factor by which the next silence after the sound is longer than usual
        double wear = 0, lastWorn = 0;  // decibels by which the sound has worn off, and the real time when it last did
        double requested = -1e9, heard = -1e9;  // game time when it was last requested as a shot, and when it was heard
    };
    std::map<std::string, Repeats> repeats_;  // by the name of the sound
    std::map<std::string, double> nextFall_;  // real time until which PlayFall leaves out a sound, by its name
    int64_t lastEffect_ = -1;                 // frame in which the last effect without a place began
    Handle<SoundPlayLogic> lastEffectSound_;  // the last effect without a place
    int64_t lastNotice_ = -1;                 // frame of the last notice, unless an effect has followed in it
    std::string lastReward_;                  // last sound of a reward that was heard
    double lastRewardTime_ = 0;               // real time at which it began
    // Real time at which a sound that has a short form was last heard as a whole, by the name of the short form.
    std::map<std::string_view, double> lastWhole_;
    // Game time until which all shots are silent, and until which they are soft.
    double shotsQuietUntil_ = 0, shotsSoftUntil_ = 0;
    int phrase_ = 0;           // number of shots that have been heard since their last rest
    int phrases_ = 0;          // number of phrases that have begun
    double lastShot_ = 0;      // game time of the last shot that has been heard; 0 if a salvo must not go on
    size_t blowsOfBoss_ = 0;   // number of blows of bosses and the titan that have been heard
    float fierceness_ = 0.5f;  // of SetFierceness
    Handle<SoundPlayLogic> defaultBgm, higherBgm;
    int64_t newBgm_ = -1;  // frame in which the default music last began from its start
    std::map<std::string, Handle<SoundPlayLogic>> restingMusic_;  // music of the places that the player has left
    Rotation cityMusic_, mapMusic_;
    Delegate<void()> missedBgm_;   // starts the default music that was requested while music was switched off
    std::string missedHigherBgm_;  // track that SetHigherBgm was to play while music was switched off
    bool isMusicSilent_ = false;
    bool isHigherEnding_ = false;  // whether the track of SetHigherBgm fades out, so that it can't simply go on
};
