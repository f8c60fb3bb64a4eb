#include "core/AudioManager.h"

#include "content/AssetManager.h"
#include "core/AppState.h"
#include "core/OvrenDebug.h"
#include "core/OvrenObjectPool.h"
#include "core/PlaceSound.h"
#include "core/PlayerPreferenceData.h"
#include "engine/Dice.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/input/TouchRouter.h"
#include "engine/media/Audio.h"
#include "engine/media/AudioSource.h"
#include "engine/motion/Animations.h"
#include "ui/windows/UIManager.h"

BIND(AudioManager)

namespace {

constexpr float kFadeSpeed = 0.5f;  // change of the music's volume per second
// The sounds of buildings, and the volume that all of them share. The pauses of the music don't raise it: a full city
// would be louder without music than with it.
constexpr std::string_view kNearBuildings = "near_";
constexpr float kNearVolume = 0.56f;
constexpr std::array<std::string_view, 8> kCityTracks{AudioManager::CityOneBGM,
                                                      AudioManager::CityTwoBgm,
                                                      "bgm_city_3",
                                                      "bgm_city_4",
                                                      "bgm_city_5",
                                                      "bgm_city_6",
                                                      "bgm_city_7",
                                                      "bgm_city_8"};
constexpr std::array<std::string_view, 5> kMapTracks{AudioManager::WORLDBGM, "bgm_world_3", "bgm_world_4",
                                                     "bgm_world_5", "bgm_world_6"};
// The second at which the tune of a track begins. A player who arrives in its place hears it at once, because on a
// phone, the introduction before it is hardly heard. A track with several of them begins with any.
constexpr std::array kTuneBegins{
    std::pair(AudioManager::WORLDBGM, 7.95),          std::pair(std::string_view("bgm_world_4"), 5.95),
    std::pair(std::string_view("bgm_world_5"), 9.08), std::pair(std::string_view("bgm_world_6"), 15.3),
    std::pair(std::string_view("bgm_city_3"), 3.6),   std::pair(std::string_view("bgm_city_3"), 22.0),
    std::pair(std::string_view("bgm_city_3"), 66.1),  std::pair(std::string_view("bgm_city_3"), 80.9),
    std::pair(std::string_view("bgm_city_4"), 13.7),  std::pair(std::string_view("bgm_city_5"), 6.65),
    std::pair(std::string_view("bgm_city_6"), 5.47),  std::pair(std::string_view("bgm_city_7"), 6.19)};

// What is heard in the city or on the map: tracks that take turns, with pauses in which the life of the place comes
// forward, and short moments of that life, such as a hammer or a far horn. Times are in seconds. If music is off, the
// time between two moments is half of that under music.
struct PlaceLife {
    std::span<const std::string_view> tracks;
    double pause;  // between two tracks
    std::string_view ambience, moment;
    float underMusic, inPauses;              // volume of the ambience while music plays, and in its pauses
    float momentInPauses;                    // volume of a moment there; while music plays, it is 1
    double leastCalm, mostCalm;              // time between two moments in the pauses of the music
    double leastUnderMusic, mostUnderMusic;  // time between two moments while music plays
};
constexpr PlaceLife kCity{kCityTracks, 30, "ambience_city", "city_moment", 0.55f, 1.6f, 0.7f, 2.5, 7, 30, 40};
constexpr PlaceLife kMap{kMapTracks, 45, "ambience_map", "map_moment", 0.5f, 1, 1, 4, 10, 15, 30};
constexpr double kMomentWaits = 4;  // seconds by which a moment waits while a window, a talk or a fanfare is there
// After a sound of a place, such as a shot, equal ones are silent for a random time between these two, in seconds. A
// constant time would sound like a drum.
constexpr double kLeastGap = 0.15, kMostGap = 0.45;
// Each time that a shot or a hit is heard again, the silence after it becomes longer: by the factor `kGapGrowth`, up to
// `kMaxGrowth` times the usual one. It also becomes softer, by up to 3 dB. So a long fight doesn't become one
// continuous noise that buries its music, and a new weapon is noticed. Once a sound hasn't been heard for `kForgets`
// seconds, it is as at first.
constexpr double kGapGrowth = 1.25, kMaxGrowth = 3, kForgets = 2;
constexpr double kSoftens = 0.15;  // share by which a shot is softer for each usual silence that is added
// The weapons of a fight take turns, so that the most frequent one doesn't cover the others. A kind of shot returns
// after half of the other kinds that were requested in the last `kFights` seconds. If none of these comes for
// `kWaitsForOthers` seconds, it is heard all the same.
constexpr double kFights = 2, kWaitsForOthers = 0.5;
// A melee is heard in phrases, like music: some shots follow each other ever more slowly, and then they rest. Seconds
// between the first two, the factor by which this time grows with each shot, and the limits of the rest. The first shot
// of a phrase is an accent, the others have the share `kBesideAccent` of its volume. Otherwise the fight would be a
// carpet in which no blow is noticed.
constexpr double kBetweenShots = 0.2, kSlowsDown = 1.3, kLeastRest = 0.5, kMostRest = 1.2;
constexpr float kBesideAccent = 0.7f;
// Number of shots in a phrase, and their volume: in the calmest and in the fiercest fight.
constexpr float kFewestShots = 1, kMostShots = 5, kCalmVolume = 0.45f, kFierceVolume = 0.9f;
constexpr double kCalmRest = 2, kFierceRest = 0.4;  // factors of the rest in the calmest and in the fiercest fight
// Each third phrase begins with a salvo of up to three different shots, each less than `kWithinSalvo` seconds after the
// one before. Otherwise a battle would sound like a duel, one blow after the other.
constexpr int kSalvoTurn = 3, kSalvo = 3;
constexpr double kWithinSalvo = 0.1;
// Share of a battle sound's length in which no shot begins: an explosion needs more room than a blade.
constexpr double kRing = 0.5;
// Later battles are full of explosions. They would cover everything else, so they also wear off, like skills, and the
// silence after them grows by these factors instead. Each is heard as a heavy blow, because the shots that follow are
// soft for `kHeavyRings` seconds.
constexpr std::array kHeavyBlows{std::string_view("battle_blast_steel"), std::string_view("battle_blast_stone"),
                                 std::string_view("battle_cannon")};
constexpr double kHeavyGrowth = 1.8, kMaxHeavyGrowth = 14, kHeavyRings = 0.5;
// The blasts among them are always equally loud. One that comes while a greater blow rings is left out, because a soft
// blast would seem weak for no reason.
constexpr std::string_view kBlasts = "battle_blast_", kBlastAgain = "battle_blast_again";
// Seconds after a fall in which equal ones are left out, unless a wave ends. In these seconds, about three others fall.
constexpr double kBetweenFalls = 4;
constexpr float kFallVolume = 0.8f;
// The voices of bosses before their blows. They are heard over all shots, and make those soft that follow. Bosses
// strike more often than they call: after a call, they are silent for a random time between the last two, in seconds.
constexpr std::array kRoars{std::string_view("battle_roar"), std::string_view("battle_grind"),
                            std::string_view("battle_wail")};
// Bosses and the titan have a blow of their own. It is heard each time. As a boss strikes at a steady pace, only each
// third or fourth blow is great, and of the others only the steps are heard. The sounds are repeated in this order.
constexpr std::string_view kGreatBlow = "battle_stomp", kStep = "battle_step";
constexpr std::array kBlowsOfBoss{kGreatBlow, kStep, kStep, kGreatBlow, kStep, kStep, kStep};
constexpr double kWearOfSteps = 0.9;  // decibels by which each repetition makes a boss's blow or step softer
constexpr double kLeastBetweenRoars = 8, kMostBetweenRoars = 20;
constexpr double kLull = 0.7;  // seconds without shots after which they follow each other quickly again
// Seconds in which equal sounds without a place are silent: not longer than the pause between two quick taps.
constexpr double kGap = 0.1;
constexpr std::string_view kSkillReady = "skill_ready";
constexpr double kBetweenReady = 4;  // seconds in which only the first skill that becomes ready is heard
// Each time that a sound that wears off is heard again, it is softer by its `wear`, in all by `kMostWears` times this
// and by `kMostWear` decibels at most. It has nearly recovered after three times `kRecovers` seconds.
constexpr double kMostWears = 10 / 3.0, kMostWear = 6, kRecovers = 30;
// One tap often brings several good things: it pays, finishes a building, reaches a goal and adds to the player's
// power. Not all of them are heard. An `Answer` to the tap ends if a greater reward begins less than `kOneTap` seconds
// later. An `Addition` is silent for `kNewsLasts` seconds after a great reward or another addition. What began
// in this time before a great reward fades out.
enum class Reward { None, Answer, Addition, Great };
constexpr double kOneTap = 0.5, kNewsLasts = 2;
// Sounds that are replaced by a short form if they are soon heard again. Fanfares have the same one, so that only the
// first of them is heard as a whole.
struct ShortForm {
    std::string_view sound, replacement;
    double seconds;  // time after the whole sound in which the short form replaces it
};
constexpr std::string_view kShortFanfare = "next_step", kBuildingAgain = "building_finished_again";
constexpr std::array kShortForms{ShortForm{"Karnvelde_UI_00022", kShortFanfare, 10},
                                 ShortForm{"ship_grows", kShortFanfare, 10},
                                 ShortForm{"chapter_ends", kShortFanfare, 10},
                                 ShortForm{AudioManager::BuildingFinished, kBuildingAgain, 60},
                                 ShortForm{"battle_blast_steel", kBlastAgain, 10},
                                 ShortForm{"battle_blast_stone", kBlastAgain, 10},
                                 ShortForm{kSkillReady, "skill_ready_again", 30},
                                 ShortForm{"battle_cast", "battle_cast_again", 30},
                                 ShortForm{"battle_cast_steel", "battle_cast_steel_again", 30},
                                 ShortForm{"battle_cast_gun", "battle_cast_gun_again", 30},
                                 ShortForm{"battle_cast_pots", "battle_cast_pots_again", 30}};
// The sound of taking something isn't one of them: that of the reward continues its tune.
constexpr std::array kAnswers{AudioManager::BtnMoneySound, std::string_view("item_used")};
constexpr std::array kAdditions{AudioManager::UpgradePowerSound, std::string_view("goal_reached")};
constexpr std::array<std::string_view, 16> kGreatRewards{AudioManager::WallUpgrade,
                                                         AudioManager::BuildingFinished,
                                                         kBuildingAgain,
                                                         AudioManager::BattleWon,
                                                         "Karnvelde_ItemReward",
                                                         "Karnvelde_HeroReward",
                                                         "Karnvelde_UI_00022",
                                                         "ship_grows",
                                                         "chapter_ends",
                                                         kShortFanfare,
                                                         "Karnvelde_SFX_PlotTaskUnlock",
                                                         "hero_appears",
                                                         "land_opens",
                                                         "research_finished",
                                                         "troops_trained",
                                                         "troops_healed"};
constexpr float kSoftShots = 0.4f;  // highest volume of shots while a great blow rings

// Returns a random number of seconds. It doesn't come from `Dice`: a battle must have the same result with and without
// sound.
double Between(double least, double most) {
    static std::minstd_rand chance;
    return std::uniform_real_distribution(least, most)(chance);
}

// Returns false for an empty name and for "na", which the tables use where there is no sound.
bool IsSound(std::string_view name) { return !name.empty() && !EqualsIgnoringCase(name, "na"); }

Reward RewardOf(std::string_view sound) {
    if (std::ranges::count(kGreatRewards, sound) > 0) return Reward::Great;
    if (std::ranges::count(kAdditions, sound) > 0) return Reward::Addition;
    return std::ranges::count(kAnswers, sound) > 0 ? Reward::Answer : Reward::None;
}

// The music of a place goes on where it stopped when the player returns. An attack, a battle or the loading screen
// begins with the first bar. The calm voices of the battles' music are also that of the campaign's map.
bool IsOfPlace(std::string_view music) {
    return music != AudioManager::ATTACKBGM && music != "bgm_loading" &&
           (!music.starts_with("bgm_war") || music.ends_with("_calm"));
}

// Returns the place whose life is heard now, or nothing.
const PlaceLife* HeardPlace() {
    for (const PlaceLife* place : {&kCity, &kMap})
        if (AudioManager::GetSoundPlayLogicByName(place->ambience)) return place;
    return nullptr;
}

// Returns whether something covers the city or the map: a window, rewards, a conversation, or a staged scene, in which
// the main screen is missing.
bool IsPlaceCovered() {
    return SoftBackground::Exists() ||
           (UIManager::Instance() && (UIManager::IsShowingRewards() || !UIManager::CurrentUI()));
}

// Pauses the music of a place. Other music goes on.
void Rest(SoundPlayLogic& music) {
    if (!IsOfPlace(music.GetAudioName())) return;
    music.PauseSound();
    music.SetEnabled(false);  // otherwise the pause would end a track that doesn't loop
}

void EndRest(SoundPlayLogic& music) {
    if (music.IsEnabled()) return;
    music.SetEnabled(true);
    music.ResumeSound();
}

}  // namespace

void AudioManager::OnCreate() {
    Singleton::OnCreate();
    if (!IsInstance()) return;
    Owner().AddComponent<PlaceSoundPlayer>();
    Animations::Current().onSound.Add(this, &AudioManager::PlayClipSound);
    TouchRouter::Current().onControlUsed.Add(this, &AudioManager::AnswerControl);
}

Handle<SoundPlayLogic> AudioManager::PlaySound(const AudioEntity& entity, Kind kind) {
    // Asset tags of effects, of the default music, and of the music that SetHigherBgm plays. They are never released,
    // so each clip is read only once.
    static constexpr const char* kTags[] = {"TagResource", "ResourceTag_DefaultBGM", "ResourceTag_HigherBGM"};
    const char* tag = kTags[static_cast<int>(kind)];
    AssetManager& assets = *AssetManager::Instance();
    const auto clip = entity.useMp3 ? assets.LoadAudioClipMP3(entity.soundName, entity.soundPath, tag)
                                    : assets.LoadAudioClip(entity.soundName, entity.soundPath, tag);
    if (!clip) {
        OvrenDebug::LogError("sound not find by name " + std::string(entity.soundName));
        return nullptr;
    }
    const auto source = OvrenObjectPool::Spawn<AudioSource>(entity.position ? "SurroundSound" : "NormalSound",
                                                            AssetManager::NewPrefab_Path, &Owner());
    source->Owner().GetOrAddComponent<PooledSound>();
    source->clip = clip;
    source->loop = entity.isLoop;
    source->speed = entity.speed;
    source->from = entity.from;
    const bool isMusic = kind != Kind::Effect;
    source->volume = entity.volume * (isMusic ? musicVolume() : fxVolume());
    source->mute = isMusic ? isMusicSilent_ : !isPlayFxVolume();
    source->Owner().SetPosition(entity.position.value_or(Vector3(0)));
    const auto sound = source->Owner().AddComponent<SoundPlayLogic>();
    sound->Play(std::string(entity.soundName), entity.isSilent);
    return sound;
}

// ---- Effects ----

Handle<SoundPlayLogic> AudioManager::PlayFXSound(const AudioEntity& entity) {
    if (!IsSound(entity.soundName) || (!isPlayFxVolume() && !entity.isLoop)) return nullptr;
    AudioEntity request = entity;
    const bool isEcho = !entity.isLoop && Current().IsEcho(entity);
    if (!isEcho) request.soundName = Current().Shorten(entity.soundName);
    if (isEcho || (!entity.isLoop && Current().IsOnlyAddition(request.soundName)))
        request.volume = 0;
    else if (entity.wearsOff)
        request.volume *= Current().WearOff(entity.soundName, entity.wear);
    const auto sound = Current().PlaySound(request, Kind::Effect);
    if (entity.position && !entity.isLoop && sound && sound->GetVolume() > 0)
        Current().RestShots(kRing * sound->Length());
    if (!entity.position) {
        Current().lastEffect_ = Clock::FrameCount();
        Current().lastEffectSound_ = sound;
        Current().lastNotice_ = -1;
    }
    AddSoundPlayList(sound);
    return sound;
}

// Returns whether an equal sound has just begun. Several of them at once would only be louder than one, and cover the
// others.
bool AudioManager::IsEcho(const AudioEntity& entity) {
    double& quietUntil = repeats_[std::string(entity.soundName)].quietUntil;
    // Uses real time, because game time stands still in the menu of a paused battle, and its buttons must be heard.
    const double now = Clock::RealTime();
    if (now < quietUntil) return true;
    const double gap = entity.soundName == kSkillReady ? kBetweenReady : kGap;
    quietUntil = now + (entity.position ? Between(kLeastGap, kMostGap) : gap);
    return false;
}

// Returns whether the sound is an addition to a reward that has just been heard. Ends the sound that it replaces.
bool AudioManager::IsOnlyAddition(std::string_view soundName) {
    const Reward reward = RewardOf(soundName), last = RewardOf(lastReward_);
    if (reward == Reward::None) return false;
    const double since = Clock::RealTime() - lastRewardTime_;
    if (reward == Reward::Addition && last >= reward && since < kNewsLasts) return true;
    const bool isOfOneTap = reward > last && since < kOneTap, isNext = reward == Reward::Great && since < kNewsLasts;
    const auto before = isOfOneTap || isNext ? GetSoundPlayLogicByName(lastReward_) : nullptr;
    if (before) isOfOneTap ? before->StopNow() : before->InLowVol();
    lastReward_ = soundName;
    lastRewardTime_ = Clock::RealTime();
    return false;
}

// Returns the name of the sound to play: that of the short form if the whole sound has been heard a moment ago. New
// levels often come in pairs, because the ship's brings the player's, and some players cast each skill as soon as it is
// ready.
std::string_view AudioManager::Shorten(std::string_view soundName) {
    const auto form = std::ranges::find(kShortForms, soundName, &ShortForm::sound);
    if (form == kShortForms.end()) return soundName;
    const double now = Clock::RealTime();
    const auto [last, isFirst] = lastWhole_.try_emplace(form->replacement, now);
    if (!isFirst && now - last->second < form->seconds) return form->replacement;
    last->second = now;
    return soundName;
}

float AudioManager::WearOff(std::string_view soundName, double wear) {
    Repeats& repeats = repeats_[std::string(soundName)];
    repeats.wear *= std::exp((repeats.lastWorn - Clock::RealTime()) / kRecovers);
    repeats.lastWorn = Clock::RealTime();
    const double decibels = repeats.wear;
    repeats.wear = std::min({decibels + wear, kMostWears * wear, kMostWear});
    return static_cast<float>(std::pow(10, -decibels / 20));
}

void AudioManager::AddSoundPlayList(const Handle<SoundPlayLogic>& logic) {
    auto& sounds = Current().soundPlayList;
    std::erase(sounds, nullptr);  // removes the sounds that have ended
    if (logic && std::ranges::find(sounds, logic) == sounds.end()) sounds.push_back(logic);
}

Handle<SoundPlayLogic> AudioManager::PlaySfx(std::string_view name, bool isLoop) {
    return PlayFXSound({name, AssetManager::SFX_Sound_Path, std::nullopt, isLoop});
}

void AudioManager::PlayFrequent(std::string_view name) {
    PlayFXSound({.soundName = name, .soundPath = AssetManager::SFX_Sound_Path, .wearsOff = true});
}

void AudioManager::PlayNews(std::string_view name) {
    if (AppState::GetGameMode() != GameMode::PVEBattle) PlaySfx(name);
}

Handle<SoundPlayLogic> AudioManager::PlayPVEFXSound(std::string_view soundName, Vector3 position, bool isLoop) {
    return PlayFXSound({.soundName = soundName,
                        .soundPath = AssetManager::PVE_Sound_Path,
                        .position = position,
                        .isLoop = isLoop,
                        .wearsOff = !isLoop});
}

void AudioManager::PlayShot(std::string_view soundName, Vector3 position) {
    if (!IsSound(soundName)) return;
    AudioManager& manager = Current();
    const double gameTime = Clock::GameTime(), now = Clock::RealTime();
    const bool isRoar = std::ranges::count(kRoars, soundName) > 0, isOfBoss = soundName == kGreatBlow;
    const bool isSalvo = manager.phrases_ % kSalvoTurn == 0 && manager.phrase_ < kSalvo &&
                         gameTime > manager.lastShot_ && gameTime < manager.lastShot_ + kWithinSalvo;
    auto& [quietUntil, growth, wear, lastWorn, requested, heard] = manager.repeats_[std::string(soundName)];
    if (!isRoar && !isOfBoss) {
        requested = gameTime;
        const double wait = manager.IsTurnOf(heard) ? 0 : kWaitsForOthers;
        if (!isSalvo && gameTime < manager.shotsQuietUntil_ + wait) return;
    }
    if (now - quietUntil > kForgets) growth = 1;
    const bool isHeavy = std::ranges::count(kHeavyBlows, soundName) > 0;
    const bool isBlast = soundName.starts_with(kBlasts);
    const bool isSoft = !isRoar && gameTime < manager.shotsSoftUntil_;
    if (isBlast && isSoft) return;
    const float fierceness = manager.fierceness_;
    const int phrase = static_cast<int>(std::lround(Lerp(kFewestShots, kMostShots, fierceness)));
    const bool isFirst = !isSalvo && (manager.phrase_ >= phrase || gameTime > manager.shotsQuietUntil_ + kLull);
    const float accent = isRoar || isHeavy || isFirst ? 1 : kBesideAccent;
    const float usual = accent * (isRoar ? 1 : Lerp(kCalmVolume, kFierceVolume, fierceness));
    const float worn = (isSoft ? std::min(usual, kSoftShots) : usual) *
                       static_cast<float>(1 - kSoftens * (std::min(growth, kMaxGrowth) - 1));
    const std::string_view blow = kBlowsOfBoss[manager.blowsOfBoss_ % kBlowsOfBoss.size()];
    const auto shot = PlayFXSound({.soundName = isOfBoss ? blow : soundName,
                                   .soundPath = AssetManager::PVE_Sound_Path,
                                   .position = position,
                                   .volume = isOfBoss || isBlast ? 1 : worn,
                                   .wearsOff = (isHeavy && !isBlast) || isRoar || isOfBoss,
                                   .wear = isOfBoss ? kWearOfSteps : AudioEntity::kWear});
    if (!shot || shot->GetVolume() <= 0) return;
    manager.phrases_ += isFirst;
    manager.phrase_ = isFirst ? 1 : manager.phrase_ + 1;
    const double rest = Between(kLeastRest, kMostRest) * std::lerp(kCalmRest, kFierceRest, fierceness);
    manager.RestShots(manager.phrase_ < phrase ? kBetweenShots * std::pow(kSlowsDown, manager.phrase_ - 1) : rest);
    if (isRoar) quietUntil = now + Between(kLeastBetweenRoars, kMostBetweenRoars);
    if (isOfBoss) ++manager.blowsOfBoss_;
    if (isRoar || (isOfBoss && blow == kGreatBlow)) manager.shotsSoftUntil_ = gameTime + kAfterBlow;
    if (isRoar || isOfBoss) return;
    manager.lastShot_ = heard = gameTime;
    if (isHeavy) manager.shotsSoftUntil_ = std::max(manager.shotsSoftUntil_, gameTime + kHeavyRings);
    quietUntil = now + growth * (quietUntil - now);
    growth = isHeavy ? std::min(growth * kHeavyGrowth, kMaxHeavyGrowth) : std::min(growth * kGapGrowth, kMaxGrowth);
}

bool AudioManager::IsTurnOf(double lastHeard) const {
    int others = 0, later = 0;
    for (const auto& [name, other] : repeats_) {
        if (other.heard == lastHeard || Clock::GameTime() - other.requested > kFights) continue;
        ++others;
        later += other.heard > lastHeard;
    }
    return 2 * later >= others;
}

void AudioManager::PlayFall(std::string_view soundName, Vector3 position, bool isLast) {
    AudioManager& manager = Current();
    double& nextFall = manager.nextFall_[std::string(soundName)];
    const bool isRest = manager.fierceness_ <= 0;
    if (!isLast && (isRest || Clock::RealTime() < nextFall)) return;
    nextFall = Clock::RealTime() + kBetweenFalls;
    PlayFXSound({.soundName = soundName,
                 .soundPath = AssetManager::PVE_Sound_Path,
                 .position = position,
                 .volume = kFallVolume});
    manager.shotsSoftUntil_ = std::max(manager.shotsSoftUntil_, Clock::GameTime() + kHeavyRings);
}

void AudioManager::RestShots(double seconds) {
    shotsQuietUntil_ = std::max(shotsQuietUntil_, Clock::GameTime() + seconds);
}

void AudioManager::SilenceShots(double seconds, double softFor) {
    Current().RestShots(seconds);
    Current().lastShot_ = 0;  // ends a salvo
    Current().shotsSoftUntil_ = std::max(Current().shotsSoftUntil_, Clock::GameTime() + softFor);
}

void AudioManager::PlaySfx(std::string_view name, float time, bool isLoop) {
    AudioManager& manager = Current();
    manager.StartRoutine(manager.PlayLater(std::string(name), time, isLoop));
}

Routine AudioManager::PlayLater(std::string name, float time, bool isLoop) {
    co_await Seconds(time);
    PlaySfx(name, isLoop);
}

void AudioManager::PlayClipSound(const std::string& name, SceneObject& object) {
    const auto place = object.Rect() ? std::nullopt : std::optional(object.Position());
    PlayFXSound({name, AssetManager::SFX_Sound_Path, place, false});
}

void AudioManager::PlayClick() {
    const Button* button = Button::Clicked();
    PlaySfx(button && !button->sound.empty() ? std::string_view(button->sound) : BtnNormalSound);
}

void AudioManager::AnswerControl(const Control& control) {
    const std::string_view usual = dynamic_cast<const Toggle*>(&control) ? ToggleSound : BtnNormalSound;
    AnswerTouch(control.sound.empty() ? usual : control.sound);
}

void AudioManager::AnswerTouch(std::string_view usual) {
    const AudioManager& manager = Current();
    const bool isAnswered = manager.lastEffect_ == Clock::FrameCount();
    if (manager.lastNotice_ != Clock::FrameCount()) return isAnswered ? void() : void(PlaySfx(usual));
    if (isAnswered && manager.lastEffectSound_) manager.lastEffectSound_->StopNow();  // a button may click by itself
    PlaySfx(BtnGraySound);
}

Handle<SoundPlayLogic> AudioManager::GetSoundPlayLogicByName(std::string_view soundName) {
    const AudioManager& manager = Current();
    auto sounds = manager.soundPlayList;
    sounds.insert(sounds.end(), {manager.defaultBgm, manager.higherBgm});
    const auto found = std::ranges::find_if(sounds, [&](const Handle<SoundPlayLogic>& sound) {
        return sound && !sound->IsEnding() && sound->GetAudioName() == soundName;
    });
    return found == sounds.end() ? nullptr : *found;
}

void AudioManager::ClearAllSFXSound() {
    for (const auto& sound : std::exchange(Current().soundPlayList, {})) {
        if (sound && sound->RingsOut())
            AddSoundPlayList(sound);
        else if (sound)
            sound->ClearSound();
    }
}

// ---- Music ----

Handle<SoundPlayLogic> AudioManager::PlayMusic(const AudioEntity& entity) {
    if (!isPlayMusicVolume()) return nullptr;
    AudioManager& manager = Current();
    auto& layer = manager.defaultBgm;
    if (layer && !layer->IsEnding() && layer->GetAudioName() == entity.soundName) return layer;
    manager.CancelCall(&AudioManager::PlayPlaceTrack);
    manager.LeaveMusic(layer);
    layer = manager.ReturnToMusic(entity.soundName);
    if (!layer) {
        layer = manager.PlaySound(entity, Kind::Music);
        manager.newBgm_ = Clock::FrameCount();
    } else if (!manager.higherBgm) {
        manager.StartRoutine(manager.RaiseVoice(&AudioManager::defaultBgm, /*isAtOnce=*/true));
    }
    if (layer) layer->GetComponent<AudioSource>()->loop = entity.isLoop;  // it may have looped in the other layer
    if (layer && manager.higherBgm) {
        layer->SetVolume(0);
        if (!manager.isHigherEnding_) Rest(*layer);
    }
    return layer;
}

void AudioManager::LeaveMusic(Handle<SoundPlayLogic>& layer) {
    const auto music = std::exchange(layer, nullptr);
    if (!music) return;
    if (music->IsEnding() || !IsOfPlace(music->GetAudioName())) return music->StopNow();
    Rest(*music);
    auto& resting = restingMusic_[music->GetAudioName()];
    if (resting) resting->StopNow();  // both layers can play the same music
    resting = music;
}

Handle<SoundPlayLogic> AudioManager::ReturnToMusic(std::string_view name) {
    const auto resting = restingMusic_.extract(std::string(name));
    if (!resting) return nullptr;
    const auto& music = resting.mapped();
    music->SetVolume(0);
    music->IsPlayVolume(!isMusicSilent_);
    EndRest(*music);
    return music;
}

Handle<SoundPlayLogic> AudioManager::PlayBGM(std::string_view name, float speed, double from) {
    if (!isPlayMusicVolume()) Current().missedBgm_ = [name = std::string(name), speed] { PlayBGM(name, speed); };
    return PlayMusic(
        {.soundName = name, .soundPath = AssetManager::BGM_Sound_Path, .isLoop = true, .speed = speed, .from = from});
}

Handle<SoundPlayLogic> AudioManager::AddVoiceToBGM(std::string_view name, float speed, double from) {
    if (!isPlayMusicVolume()) return nullptr;
    const AudioEntity voice{.soundName = name,
                            .soundPath = AssetManager::BGM_Sound_Path,
                            .isLoop = true,
                            .isSilent = true,
                            .speed = speed,
                            .from = from};
    const auto sound = Current().PlaySound(voice, Kind::Music);
    AddSoundPlayList(sound);
    return sound;
}

void AudioManager::StartPlayCityBGM(std::string_view first) {
    AudioManager& manager = Current();
    if (manager.cityMusic_.last.empty()) manager.cityMusic_.first = first;
    manager.PlayPlaceTrack();
}

void AudioManager::StartPlayMapBGM() { Current().PlayPlaceTrack(); }

void AudioManager::PlayPlaceTrack() {
    const GameMode mode = AppState::GetGameMode();
    const bool isMap = mode == GameMode::World;
    if (!isMap && mode != GameMode::City && mode != GameMode::StartLoading && mode != GameMode::VideoBattle) return;
    if (!isPlayMusicVolume()) missedBgm_ = {this, &AudioManager::PlayPlaceTrack};
    const auto tracks = isMap ? kMap.tracks : kCity.tracks;
    auto& rotation = isMap ? mapMusic_ : cityMusic_;
    // The city goes on with the track that has begun while the game was loading.
    if (defaultBgm && std::ranges::count(tracks, defaultBgm->GetAudioName()) > 0) return;
    rotation.last = PickTrack(rotation, tracks);
    // After a pause on the map, no music plays and no other track is due. Otherwise the player has just arrived.
    const bool isArrival = defaultBgm || IsCallPending(&AudioManager::PlayPlaceTrack);
    std::vector<double> begins;
    for (const auto& [track, second] : kTuneBegins)
        if (track == rotation.last) begins.push_back(second);
    const double from = isArrival && !begins.empty() ? Dice::PickFrom(begins) : 0;
    const auto track = PlayMusic({.soundName = rotation.last, .soundPath = AssetManager::BGM_Sound_Path, .from = from});
    if (track) track->callBack = {this, &AudioManager::RecyclePlaceTrack};
    BalanceAmbience();
}

std::string_view AudioManager::PickTrack(Rotation& rotation, std::span<const std::string_view> tracks) {
    if (rotation.round.empty()) rotation.round.assign(tracks.begin(), tracks.end());
    std::string_view next = std::exchange(rotation.first, {});
    // An interrupted track goes on. It counts as played, even if it began in a staged scene instead of the rotation.
    const auto rests = [](auto name) { return Current().restingMusic_.contains(std::string(name)); };
    const auto resting = std::ranges::find_if(tracks, rests);
    if (resting != tracks.end())
        next = *resting;
    else
        while (next.empty() || next == rotation.last) next = Dice::PickFrom(rotation.round);
    std::erase(rotation.round, next);
    return next;
}

void AudioManager::RecyclePlaceTrack() {
    CallAfter(AppState::GetGameMode() == GameMode::World ? kMap.pause : kCity.pause, &AudioManager::PlayPlaceTrack);
    BalanceAmbience();
}

void AudioManager::PlayAmbience(std::string_view name) {
    if (!GetSoundPlayLogicByName(name))
        PlayFXSound({.soundName = name, .soundPath = AssetManager::SFX_Sound_Path, .isLoop = true, .isSilent = true});
    BalanceAmbience();
}

void AudioManager::BalanceAmbience() {
    const PlaceLife* place = HeardPlace();
    if (!place) return;
    const auto ambience = GetSoundPlayLogicByName(place->ambience);
    ambience->FadeTo(VolumeOf(*ambience));
    Current().AwaitMoment();
}

void AudioManager::AwaitMoment() {
    CancelCall(&AudioManager::PlayMoment);
    const PlaceLife* place = HeardPlace();
    if (!place) return;  // the player has left the place
    double wait = Between(place->leastUnderMusic, place->mostUnderMusic);
    if (!isPlayMusicVolume())
        wait /= 2;  // without music, they are heard for hours, and must not repeat themselves as often as in its pauses
    else if (!IsUnderMusic())
        wait = Between(place->leastCalm, place->mostCalm);
    CallAfter(wait, &AudioManager::PlayMoment);
}

void AudioManager::PlayMoment() {
    const auto ringsOut = [](const auto& sound) { return sound && sound->RingsOut(); };
    if (IsPlaceCovered() || std::ranges::any_of(soundPlayList, ringsOut))
        return CallAfter(kMomentWaits, &AudioManager::PlayMoment);
    if (const PlaceLife* place = HeardPlace())
        AddSoundPlayList(PlaySound({.soundName = place->moment,
                                    .soundPath = AssetManager::SFX_Sound_Path,
                                    .volume = IsUnderMusic() ? 1 : place->momentInPauses},
                                   Kind::Effect));
    AwaitMoment();
}

bool AudioManager::IsUnderMusic() {
    const auto isHeard = [](const auto& music) { return music && music->IsEnabled(); };
    return (isHeard(Current().defaultBgm) || isHeard(Current().higherBgm)) && isPlayMusicVolume();
}

float AudioManager::VolumeOf(const SoundPlayLogic& effect) {
    const std::string& name = effect.GetAudioName();
    if (name.starts_with(kNearBuildings)) return fxVolume() * kNearVolume;
    for (const PlaceLife* place : {&kCity, &kMap})
        if (name == place->ambience) return fxVolume() * (IsUnderMusic() ? place->underMusic : place->inPauses);
    return fxVolume();
}

void AudioManager::SetHigherBgm(std::string_view highBgm, double from) {
    AudioManager& manager = Current();
    auto& layer = manager.higherBgm;
    const bool isPlaying = layer && layer->GetAudioName() == highBgm;
    if (isPlaying && !manager.isHigherEnding_) return;
    manager.isHigherEnding_ = false;
    if (!isPlaying) manager.LeaveMusic(layer);  // otherwise the track is only fading out, and gets louder again
    if (!isPlaying && isPlayMusicVolume()) {
        layer = manager.ReturnToMusic(highBgm);
        if (!layer)
            layer = manager.PlaySound(
                {.soundName = highBgm, .soundPath = AssetManager::BGM_Sound_Path, .isLoop = true, .from = from},
                Kind::HigherMusic);
        // Music that announces something begins with its first note, once the other has faded out.
        if (layer && !IsOfPlace(highBgm)) {
            layer->PauseSound();
            layer->SetEnabled(false);
        }
    }
    if (!layer) {
        ClearHigherBgm();
        if (!isPlayMusicVolume()) manager.missedHigherBgm_ = highBgm;
        return;
    }
    layer->GetComponent<AudioSource>()->loop = true;
    manager.StopAllRoutines();
    manager.StartRoutine(manager.RaiseVoice(&AudioManager::higherBgm, /*isAtOnce=*/isPlaying));
    manager.StartRoutine(manager.ReduceVoice(&AudioManager::defaultBgm));
}

void AudioManager::ClearHigherBgm() {
    AudioManager& manager = Current();
    manager.isHigherEnding_ = true;
    manager.missedHigherBgm_.clear();
    manager.StopAllRoutines();
    manager.StartRoutine(manager.ReduceVoice(&AudioManager::higherBgm));
    manager.StartRoutine(manager.RaiseVoice(&AudioManager::defaultBgm));
}

void AudioManager::PauseMusic(double seconds) {
    AudioManager& manager = Current();
    if (manager.higherBgm && !manager.isHigherEnding_) return;
    manager.StopAllRoutines();  // otherwise, music that returns from an earlier pause would get stuck half-loud
    if (manager.higherBgm) manager.StartRoutine(manager.ReduceVoice(&AudioManager::higherBgm));
    // Music that has begun in this frame doesn't fade out: it waits at its beginning.
    if (manager.defaultBgm && manager.newBgm_ == Clock::FrameCount()) manager.defaultBgm->SetVolume(0);
    manager.StartRoutine(manager.PauseBgm(seconds));
}

Routine AudioManager::PauseBgm(double seconds) {
    co_await ReduceVoice(&AudioManager::defaultBgm);
    co_await Seconds(seconds);
    co_await RaiseVoice(&AudioManager::defaultBgm, /*isAtOnce=*/true);  // other music may have begun meanwhile
}

void AudioManager::ClearAllBGMSound() {
    AudioManager& manager = Current();
    manager.StopAllRoutines();
    manager.CancelCall(&AudioManager::PlayPlaceTrack);
    manager.missedBgm_ = {};
    manager.missedHigherBgm_.clear();
    for (const auto& music : {manager.defaultBgm, manager.higherBgm})
        if (music) music->StopNow();
    for (const auto& [name, music] : std::exchange(manager.restingMusic_, {})) music->StopNow();
}

void AudioManager::SilenceMusic(bool isSilent) {
    Current().isMusicSilent_ = isSilent;
    for (const auto& music : {Current().defaultBgm, Current().higherBgm})
        if (music) music->IsPlayVolume(!isSilent && isPlayMusicVolume());
}

// Fades in the default music, or that of SetHigherBgm. Unless `isAtOnce`, the other layer's music fades out first;
// otherwise the music begins with its present volume. Music that waits for its first note isn't faded in.
// `music` is a reference, because other music may replace it during the fade.
Routine AudioManager::RaiseVoice(Layer layer, bool isAtOnce) {
    const auto& music = this->*layer;
    const bool begins = music && !music->IsEnabled() && !IsOfPlace(music->GetAudioName());
    if (music && !isAtOnce) music->SetVolume(0);
    if (music && !begins) {
        EndRest(*music);
        BalanceAmbience();  // an ambience that began during the pause is still loud
    }
    if (!isAtOnce) co_await Seconds(std::max(musicVolume(), 0.5f));
    if (music && begins) {
        music->SetVolume(musicVolume());
        EndRest(*music);
    }
    while (music && music->GetVolume() < musicVolume()) {
        music->SetVolume(std::min(music->GetVolume() + kFadeSpeed * Clock::DeltaTime(), musicVolume()));
        co_await NextFrame();
    }
}

Routine AudioManager::ReduceVoice(Layer layer) {
    auto& music = this->*layer;
    while (music && music->GetVolume() > 0) {
        co_await NextFrame();
        if (music) music->SetVolume(std::max(music->GetVolume() - kFadeSpeed * Clock::DeltaTime(), 0.0f));
    }
    if (music) layer == &AudioManager::higherBgm ? LeaveMusic(music) : Rest(*music);
}

// ---- Settings ----

float AudioManager::fxVolume() { return PlayerPreferenceData::SystemSoundEffect.Get() / 100; }
float AudioManager::musicVolume() { return PlayerPreferenceData::SystemMusic.Get() / 100; }
float AudioManager::filmVolume() { return isPlayMusicVolume() ? musicVolume() : 0; }
bool AudioManager::isPlayFxVolume() { return PlayerPreferenceData::IsSystemSoundEffect.Get(); }
bool AudioManager::isPlayMusicVolume() { return PlayerPreferenceData::IsSystemMusic.Get(); }

void AudioManager::UpdateFxVolume(float volume) {
    const float before = fxVolume();
    PlayerPreferenceData::SystemSoundEffect.Set(volume);
    // Sounds that are softer than others, such as those of distant places, keep their share of the volume.
    for (const auto& sound : Current().soundPlayList)
        if (sound) sound->ChangeHighVol(before > 0 ? sound->HighVol() * fxVolume() / before : VolumeOf(*sound));
}

void AudioManager::UpdateMusicVolume(float volume) {
    PlayerPreferenceData::SystemMusic.Set(volume);
    PlayerPreferenceData::LogoVolume.Set(100 * filmVolume());
    const auto& heard = Current().higherBgm ? Current().higherBgm : Current().defaultBgm;
    if (heard) heard->SetVolume(musicVolume());
}

void AudioManager::IsPlayFxVolume(bool isPlay) {
    PlayerPreferenceData::IsSystemSoundEffect.Set(isPlay);
    for (const auto& sound : Current().soundPlayList)
        if (sound) sound->IsPlayVolume(isPlay);
}

void AudioManager::IsPlayMusicVolume(bool isPlay) {
    AudioManager& manager = Current();
    PlayerPreferenceData::IsSystemMusic.Set(isPlay);
    PlayerPreferenceData::LogoVolume.Set(100 * filmVolume());
    // If music is switched on, the music of the current scene is started first. Otherwise the previous scene's music
    // would be heard.
    if (isPlay) {
        std::exchange(manager.missedBgm_, {})();
        if (const std::string higher = manager.missedHigherBgm_; !higher.empty()) SetHigherBgm(higher);
    }
    for (const auto& music : {manager.defaultBgm, manager.higherBgm})
        if (music) music->IsPlayVolume(isPlay && !manager.isMusicSilent_);
    BalanceAmbience();
}
