/*
 * Plays sounds through AudioManager and checks what a listener would hear. The fixture writes
 * small WAV files that each sound in one ear, so the levels of the two ears tell which sounds are
 * playing. Expect runs the engine in frames of 0.05 seconds and compares the end of the last
 * recording with the expected levels. Times add up within a test, so a changed duration also
 * shifts the checks after it. Where the mix says too little, tests look a sound up by its name or
 * read the volume from its handle.
 */
#include <gtest/gtest.h>

#include "app/App.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/PlayerPreferenceData.h"
#include "core/UnlockingAudioPlayer.h"
#include "engine/content/Assets.h"
#include "engine/controls/Button.h"
#include "engine/device/Files.h"
#include "engine/media/Audio.h"

namespace {

enum class Ear { Left, Right };

// Returns a WAV file with a constant level for only one ear, at a fifth of the full volume.
std::string MakeSound(Ear ear, double seconds) {
    // A frame holds two samples of 16 bits, left before right. Three seconds make 24000 frames, or
    // 96000 bytes.
    constexpr uint32_t rate = 8000, frame = 4;
    const auto count = static_cast<uint32_t>(seconds * rate);
    std::string file = "RIFF....WAVEfmt ";
    // Appends the bytes as they lie in memory, so the type of the argument decides how wide the
    // field in the header is.
    const auto add = [&file](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    // The format block: its length of 16 bytes, uncompressed samples, two channels, 8000 frames
    // and 32000 bytes a second, 4 bytes a frame.
    add(uint32_t{16}), add(uint16_t{1}), add(uint16_t{2}), add(rate), add(frame * rate), add(uint16_t{frame});
    add(uint16_t{16});
    file += "data";
    add(frame * count);
    // 6554 / 32768 is 0.2, which leaves room for sounds to add up: two of them make 0.4, and
    // Expect reports that as 2.
    for (uint32_t i = 0; i < count; ++i)
        add(int16_t(ear == Ear::Left ? 6554 : 0)), add(int16_t(ear == Ear::Right ? 6554 : 0));
    return file;
}

class AudioTest : public testing::Test {
protected:
    // `engine` has been constructed when this body runs. A test may write a file again, for
    // example to replace the city tracks of one second by longer ones.
    AudioTest() {
        Clock::SetManual(1000);
        App::SetGameMode(GameMode::City);
        Files::SetPackageFolder(Files::PrivateFolder());  // a folder without the real music
        Write("BGM/low", Ear::Left, 3);
        Write("BGM/high", Ear::Right, 3);
        for (const char* track : {"1", "2", "3", "4", "5", "6", "7", "8"})
            Write(fmt::format("BGM/bgm_city_{}", track), Ear::Left, 1);
        Write("SFX/tap", Ear::Right, 0.3);
        Audio::Current().Record();
        PlayerPreferenceData::SystemMusic.Set(100);
        PlayerPreferenceData::SystemSoundEffect.Set(100);
    }
    // The mode is kept outside the fixture and would otherwise carry over to the next test.
    ~AudioTest() override { App::SetGameMode(GameMode::StartLoading); }

    void Write(const std::string& name, Ear ear, double seconds) {
        Files::Write(Files::PrivateFolder() + "/Sound/" + name + ".wav", MakeSound(ear, seconds));
    }
    // Lets time pass, then checks the volume for the left and the right ear.
    void Expect(double seconds, float left, float right) {
        // The margin of 0.001 absorbs rounding errors, which could otherwise add a frame.
        for (; seconds > 0.001; seconds -= 0.05) {
            engine.Frame(0.05);
            // Each recording replaces the one before. A sound that begins and ends between two
            // checks therefore goes unnoticed.
            heard_ = Audio::Current().TakeRecording();
        }
        // The factor 5 makes up for the level of 0.2 in the files, so a sound at full volume gives
        // 1. The last two samples are those of the left and the right ear.
        EXPECT_NEAR(5 / Audio::kGain * heard_[heard_.size() - 2], left, 0.06);
        EXPECT_NEAR(5 / Audio::kGain * heard_.back(), right, 0.06);
    }

    Engine engine;

private:
    std::vector<float> heard_;
};

TEST_F(AudioTest, AButtonClicksIfItsCallsPlayNothing) {
    Write("SFX/Karnvelde_UI_00004", Ear::Left, 0.1);
    auto object = SceneObject::Create("button");
    const auto button = object->AddComponent<Button>();
    AudioManager::ClearAllSound();  // creates the manager
    const auto hears = [&](std::string_view sound) {
        // Half a second outlasts both sounds, of 0.1 and 0.3 seconds, so a sound that is found
        // afterwards comes from this click.
        engine.Frame(0.5);
        button->OnPointerClick({});
        return !!AudioManager::GetSoundPlayLogicByName(sound);
    };
    EXPECT_TRUE(hears(AudioManager::BtnNormalSound));
    button->onClick.Add([] { AudioManager::PlaySfx("tap"); });
    EXPECT_TRUE(hears("tap"));
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName(AudioManager::BtnNormalSound));
    button->SetInteractable(false);
    // The click doesn't get through to the handler, which would play the sound again.
    EXPECT_FALSE(hears("tap"));
}

TEST_F(AudioTest, AButtonsOwnSoundReplacesTheUsualClick) {
    Write("SFX/Karnvelde_UI_00004", Ear::Left, 0.3);
    auto object = SceneObject::Create("button");
    const auto button = object->AddComponent<Button>();
    button->sound = "tap";
    button->onClick.Add([] { AudioManager::PlayClick(); });
    button->OnPointerClick({});
    // The left ear stays silent: the usual click, though a handler asks for it, gives way to the
    // button's own sound.
    Expect(0.2, 0, 1);
}

TEST_F(AudioTest, ATouchThatOnlyShowsANoticeSoundsRefused) {
    Write("SFX/Karnvelde_UI_00037", Ear::Left, 0.3);
    auto object = SceneObject::Create("button");
    const auto button = object->AddComponent<Button>();
    button->onClick.Add([] { AudioManager::PlaySfx("tap"); });
    button->onClick.Add([] { AudioManager::HearNotice(); });
    button->OnPointerClick({});
    // The notice follows the tap, so the refusal in the left ear takes the tap's place. It lasts
    // 0.3 seconds and is over at the second check.
    Expect(0.2, 1, 0);
    Expect(0.2, 0, 0);

    button->onClick.Add([] { AudioManager::PlaySfx("tap"); });  // an effect after the notice means success
    button->OnPointerClick({});
    Expect(0.2, 0, 1);
}

TEST_F(AudioTest, HigherMusicFadesInAndOutOverTheDefault) {
    const auto low = AudioManager::PlayBGM("low");
    Expect(0.5, 1, 0);
    // Asking for the music that already plays gives the same handle instead of a new start.
    EXPECT_EQ(AudioManager::PlayBGM("low"), low);

    AudioManager::SetHigherBgm("high");
    // The default loses 0.5 a second and is silent after two seconds. The higher music begins
    // after one second and gains 0.5 a second, so it reaches 0.5 after two seconds and 1 after
    // three.
    Expect(1, 0.5f, 0);
    Expect(1, 0, 0.5f);
    Expect(1.1, 0, 1);
    // The default may change while it is covered. Nothing of that is heard, and the latest choice
    // returns in the end.
    AudioManager::PlayBGM("bgm_city_1");
    Expect(0.5, 0, 1);
    AudioManager::PlayBGM("low");
    Expect(2, 0, 1);

    AudioManager::ClearHigherBgm();
    Expect(1, 0, 0.5f);
    Expect(1, 0.5f, 0);
    Expect(1.1, 1, 0);
}

TEST_F(AudioTest, TheMusicOfAnAttackBeginsWithItsFirstNote) {
    Write("BGM/bgm_world_2", Ear::Right, 3);
    AudioManager::PlayBGM("low");
    AudioManager::SetHigherBgm(AudioManager::ATTACKBGM);
    // The old music fades as usual, 1 - 0.9 * 0.5 = 0.55, but the attack's begins at about one
    // second with its full volume. A fade would swallow its first note.
    Expect(0.9, 0.55f, 0);
    Expect(0.2, 0.45f, 1);
    AudioManager::ClearHigherBgm();
    Expect(3.1, 1, 0);
}

TEST_F(AudioTest, HigherMusicThatFadesOutCanBeCalledBack) {
    AudioManager::PlayBGM("low");
    AudioManager::SetHigherBgm("high");
    Expect(3.1, 0, 1);
    AudioManager::ClearHigherBgm();
    // The default would begin to return from here on, so both levels are still those of the fade
    // alone.
    Expect(1, 0, 0.5f);
    AudioManager::SetHigherBgm("high");
    // The fade turns round where it is: 0.5 + 0.5 * 0.5 = 0.75. Starting afresh would first cost a
    // second of silence.
    Expect(0.5, 0, 0.75f);  // without a gap
    Expect(2.6, 0, 1);

    // Music that has faded out completely goes on, instead of beginning again.
    const auto high = AudioManager::GetSoundPlayLogicByName("high");
    AudioManager::ClearHigherBgm();
    Expect(3.1, 1, 0);
    AudioManager::SetHigherBgm("high");
    Expect(3.1, 0, 1);
    EXPECT_EQ(AudioManager::GetSoundPlayLogicByName("high"), high);
}

TEST_F(AudioTest, ReplacedMusicRingsOut) {
    AudioManager::PlayBGM("low");
    Expect(0.5, 1, 0);
    AudioManager::PlayBGM("high");
    // The new music has its full volume at once, while the old one decays exponentially: to about
    // 0.37 after a quarter of a second, 0.05 after three quarters and nearly nothing after 1.25
    // seconds.
    Expect(0.25, 0.37f, 1);
    Expect(0.5, 0.05f, 1);
    Expect(0.5, 0, 1);
}

TEST_F(AudioTest, TheCityPlaysOneTrackAfterTheOther) {
    AudioManager::StartPlayCityBGM();
    Expect(0.5, 1, 0);
    // The track ends after one second, and about 30 seconds of rest follow. At 30 seconds it is
    // still quiet, at 31.5 the next track plays.
    Expect(29.5, 0, 0);
    Expect(1.5, 1, 0);

    // The next track of the city must not replace other music that has started in the pause.
    Expect(2, 0, 0);
    const auto attack = AudioManager::PlayBGM("high");
    // The next city track falls due within these 40 seconds, since the rest is shorter than that.
    Expect(40, 0, 1);
    EXPECT_TRUE(attack);
}

TEST_F(AudioTest, TheMapRestsBetweenItsOwnTracks) {
    for (const int track : {1, 3, 4, 5, 6}) Write(fmt::format("BGM/bgm_world_{}", track), Ear::Right, 1);
    App::SetGameMode(GameMode::World);
    AudioManager::StartPlayMapBGM();
    Expect(0.5, 0, 1);
    // The map rests longer than the city: 45 seconds after the start it is still quiet, and at
    // 46.5 the next track plays.
    Expect(44.5, 0, 0);
    Expect(1.5, 0, 1);
}

TEST_F(AudioTest, ThePlayerArrivesOnTheMapWithATune) {
    // Each track ends one second after its tune has begun.
    for (const auto& [track, length] : {std::pair(1, 9), {3, 1}, {4, 7}, {5, 10}, {6, 16}})
        Write(fmt::format("BGM/bgm_world_{}", track), Ear::Right, length);
    for (int visit = 1; visit <= 5; ++visit) {
        App::SetGameMode(GameMode::City);
        AudioManager::StartPlayCityBGM();
        App::SetGameMode(GameMode::World);
        AudioManager::StartPlayMapBGM();
        // The tune of the track with 16 seconds begins at 15. Heard from its beginning, that track
        // would still play at the second check; heard from its tune, it is over by then, like the
        // others.
        Expect(0.5, 0, 1);
        Expect(1, 0, 0);
    }
}

TEST_F(AudioTest, TheCitysLifeIsLouderWhileItsMusicPauses) {
    Write("SFX/ambience_city", Ear::Right, 3);
    for (const char* track : {"1", "2", "3", "4", "5", "6", "7", "8"})
        Write(fmt::format("BGM/bgm_city_{}", track), Ear::Left, 2);
    AudioManager::StartPlayCityBGM();
    const auto ambience = AudioManager::PlaySfx("ambience_city", true);
    AudioManager::BalanceAmbience();
    // Reads the volume of the handle instead of the recording, because the city's music would mix
    // with the ambience.
    const auto expect = [&](double seconds, float volume) {
        for (; seconds > 0.001; seconds -= 0.05) engine.Frame(0.05);
        EXPECT_FLOAT_EQ(ambience->GetVolume(), volume);
    };
    // The volume is 0.55 beside the music and 1.6 in its pause. Tracks last two seconds here, so
    // the second one plays from about 32 to 34 seconds, and the third check falls at 33.85.
    expect(1.9, 0.55f);
    expect(2, 1.6f);
    expect(29.95, 0.55f);
    AudioManager::UpdateFxVolume(40);
    // 0.55 * 0.4 = 0.22. With 0 seconds no frame runs, so the new volume must count at once.
    expect(0, 0.22f);
    AudioManager::IsPlayMusicVolume(false);
    // Music that is switched off counts as a pause: 1.6 * 0.4 = 0.64.
    expect(1, 0.64f);
}

TEST_F(AudioTest, TheCitysLifeIsSoftOnceItsMusicReturnsFromAGreatMoment) {
    Write("SFX/ambience_city", Ear::Right, 3);
    // Even if a track starts at a tune 14 seconds in, seven seconds remain. The last check thus
    // can't fall into the rest between two tracks, where the ambience would be loud.
    for (const char* track : {"1", "2", "3", "4", "5", "6", "7", "8"})
        Write(fmt::format("BGM/bgm_city_{}", track), Ear::Left, 21);
    const auto pass = [&](double seconds) {
        for (; seconds > 0; seconds -= 0.05) engine.Frame(0.05);
    };
    AudioManager::StartPlayCityBGM();
    AudioManager::PauseMusic(5);
    pass(1);
    // The ambience starts in the middle of the great moment, so it has to find out by itself that
    // the music is silent now and returns later.
    AudioManager::PlayAmbience("ambience_city");
    const auto ambience = AudioManager::GetSoundPlayLogicByName("ambience_city");
    pass(3);
    EXPECT_FLOAT_EQ(ambience->GetVolume(), 1.6f);
    pass(5);
    EXPECT_FLOAT_EQ(ambience->GetVolume(), 0.55f);
}

TEST_F(AudioTest, SwitchesAndVolumesCountForWhatPlays) {
    AudioManager::PlayBGM("low");
    const auto loop = AudioManager::PlaySfx("tap", true);
    Expect(0.5, 1, 1);
    AudioManager::UpdateMusicVolume(30);
    AudioManager::IsPlayFxVolume(false);
    Expect(0.1, 0.3f, 0);
    // While effects are off, a single effect is refused with an empty handle. The loop only falls
    // silent and is heard again at the next check of the effects.
    EXPECT_FALSE(AudioManager::PlaySfx("tap"));
    AudioManager::IsPlayMusicVolume(false);
    AudioManager::IsPlayFxVolume(true);
    Expect(0.1, 0, 1);
    EXPECT_FALSE(AudioManager::PlayBGM("low"));
    AudioManager::IsPlayMusicVolume(true);
    // The music comes back without a new call and keeps the 30 percent that were chosen before.
    Expect(0.1, 0.3f, 1);

    loop->InLowVol();
    Expect(1.1, 0.3f, 0);
    // Lowered to silence, the loop still counts as playing and can be raised again. RecycleSound,
    // in contrast, ends it after a short fade and empties the handle.
    EXPECT_TRUE(loop->CheckMoveInPlay());
    loop->InHighVol();
    // The rise takes one second, so half of the volume is reached here.
    Expect(0.5, 0.3f, 0.5f);
    loop->RecycleSound();
    Expect(0.6, 0.3f, 0);
    EXPECT_FALSE(loop);
}

TEST_F(AudioTest, ARaisedLoopKeepsTheVolumeThatThePlayerChooses) {
    const auto loop = AudioManager::PlaySfx("tap", /*isLoop=*/true);
    // The loop is at its full volume already. The rise must not hold it there when the player
    // chooses 30 percent.
    loop->InHighVol();
    Expect(0.1, 0, 1);
    AudioManager::UpdateFxVolume(30);
    Expect(0.5, 0, 0.3f);
}

TEST_F(AudioTest, MusicThatIsSwitchedOnLaterFitsThePlace) {
    Write("BGM/bgm_world_1", Ear::Right, 3);
    App::SetGameMode(GameMode::World);
    AudioManager::IsPlayMusicVolume(false);
    // The call returns nothing, yet the map's music begins as soon as music is switched on.
    EXPECT_FALSE(AudioManager::PlayBGM(AudioManager::WORLDBGM));
    AudioManager::IsPlayMusicVolume(true);
    Expect(0.1, 0, 1);
}

TEST_F(AudioTest, MusicThatIsSwitchedOnElsewhereIsThatOfTheNewPlace) {
    Write("BGM/bgm_world_1", Ear::Right, 3);
    // Heard from their tune on, which comes up to 14 seconds after the beginning.
    for (const int track : {4, 5, 6, 7}) Write(fmt::format("BGM/bgm_city_{}", track), Ear::Left, 16);
    App::SetGameMode(GameMode::World);
    AudioManager::PlayBGM(AudioManager::WORLDBGM);
    Expect(0.1, 0, 1);
    AudioManager::IsPlayMusicVolume(false);
    Expect(0.1, 0, 0);
    App::SetGameMode(GameMode::City);
    AudioManager::StartPlayCityBGM();
    AudioManager::IsPlayMusicVolume(true);
    // The right ear would mean that the map's music from before the switch has returned.
    Expect(0.1, 1, 0);

    AudioManager::IsPlayMusicVolume(false);
    // Higher music that is set while music is off takes over after switching on, with its usual
    // fade of three seconds in all.
    AudioManager::SetHigherBgm("high");
    AudioManager::IsPlayMusicVolume(true);
    Expect(3.1, 0, 1);
}

TEST_F(AudioTest, AmbienceIsHeardOnceEffectsAreSwitchedOn) {
    AudioManager::IsPlayFxVolume(false);
    // Unlike a single effect, a loop that is asked for while effects are off waits for them.
    AudioManager::PlaySfx("tap", /*isLoop=*/true);
    Expect(0.5, 0, 0);
    AudioManager::IsPlayFxVolume(true);
    Expect(0.1, 0, 1);
}

TEST_F(AudioTest, AVoiceJoinsTheMusic) {
    AudioManager::PlayBGM("low");
    // The voice joins silently. Its handle raises and lowers it within about a second, and the
    // music below keeps its volume.
    const auto voice = AudioManager::AddVoiceToBGM("high");
    Expect(0.5, 1, 0);
    voice->InHighVol();
    Expect(1.1, 1, 1);
    voice->InLowVol();
    Expect(1.1, 1, 0);
}

TEST_F(AudioTest, AHandleNeverMeansAnotherSound) {
    const auto first = AudioManager::PlaySfx("tap");
    Expect(0.1, 0, 1);
    const auto second = AudioManager::PlaySfx("tap");
    EXPECT_NE(first, second);
    // Taps of different moments add up, here to 2.
    Expect(0.1, 0, 2);
    first->StopNow();
    Expect(0.1, 0, 1);
    const auto third = AudioManager::PlaySfx("tap");
    // The stopped handle stays empty although a sound of the same name has just begun, so a late
    // call through it can't touch the new one.
    EXPECT_FALSE(first);
    // The second tap began 0.4 seconds ago and lasts 0.3, so this level is the third one's.
    Expect(0.2, 0, 1);
    EXPECT_TRUE(third);
    EXPECT_FALSE(AudioManager::PlaySfx("unknown"));
    EXPECT_FALSE(AudioManager::PlaySfx("na"));
}

TEST_F(AudioTest, EqualSoundsOfOneMomentAreNoLouderThanOne) {
    // Both calls get a valid handle, but together they are as loud as one.
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(AudioManager::PlaySfx("tap"));
    Expect(0.2, 0, 1);
    Expect(0.2, 0, 0);

    Clock::SetTimeScale(0);  // as in the menu of a paused battle
    // Game time stands still here. Two taps 0.4 seconds apart must nevertheless count as different
    // moments, or the second would be missing.
    for (int i = 0; i < 2; ++i) {
        AudioManager::PlaySfx("tap");
        Expect(0.2, 0, 1);
        Expect(0.2, 0, 0);
    }
    Clock::SetTimeScale(1);

    Write("PVE/shot", Ear::Right, 0.3);
    // The five shots of one moment also wear the sound off like a single one: the next shot loses
    // one step, and 10^(-1.8 / 20) = 0.81.
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(AudioManager::PlayPVEFXSound("shot", Vector3(0)));
    Expect(0.2, 0, 1);
    Expect(0.3, 0, 0);
    AudioManager::PlayPVEFXSound("shot", Vector3(0));
    Expect(0.1, 0, 0.81f);  // softer by 1.8 dB, because it has been heard
    for (int i = 0; i < 100; ++i) {
        Expect(1, 0, 0);
        AudioManager::PlayPVEFXSound("shot", Vector3(0));
    }
    Expect(0.1, 0, 0.5f);  // no softer than that
    Expect(120, 0, 0);     // after a long fight, it recovers as soon as after a short one
    AudioManager::PlayPVEFXSound("shot", Vector3(0));
    Expect(0.1, 0, 1);

    const auto tap = [] {
        AudioManager::PlayFXSound(
            {.soundName = "tap", .soundPath = AssetManager::SFX_Sound_Path, .wearsOff = true, .wear = 1});
    };
    // With a wear of 1 the volume stays at 0.7 after 20 taps, whereas the shots above went down to
    // 0.5.
    for (int i = 0; i < 20; ++i) tap(), Expect(1, 0, 0);
    tap();
    Expect(0.1, 0, 0.7f);  // a sound that wears off slowly stays clear
}

TEST_F(AudioTest, OfTheRewardsOfOneTapOnlyTheGreatestIsHeard) {
    for (const char* name : {"Karnvelde_UI_00005", "Karnvelde_UI_00020", "building_finished"})
        Write(fmt::format("SFX/{}", name), Ear::Right, 1);
    AudioManager::PlaySfx(AudioManager::BtnMoneySound);
    Expect(0.1, 0, 1);
    AudioManager::PlaySfx(AudioManager::BuildingFinished);
    // All three files sound in the right ear, so two at once would give 2. The 1 shows that the
    // money, with 0.9 seconds left, has made way for the building.
    Expect(0.1, 0, 1);
    Expect(1, 0, 0);
    // The building's sound has already ended, but 1.1 seconds after its start the lesser reward is
    // still dropped.
    AudioManager::PlaySfx(AudioManager::UpgradePowerSound);  // the power of the building
    Expect(0.1, 0, 0);
    AudioManager::PlaySfx(AudioManager::BtnMoneySound);  // another tap
    Expect(0.1, 0, 1);
    Expect(3, 0, 0);
    AudioManager::PlaySfx(AudioManager::UpgradePowerSound);
    Expect(0.1, 0, 1);
}

TEST_F(AudioTest, AGreatRewardGivesWayToTheNext) {
    Write("SFX/building_finished", Ear::Left, 3);
    Write("SFX/Karnvelde_UI_00012", Ear::Right, 3);
    AudioManager::PlaySfx(AudioManager::BuildingFinished);
    Expect(0.7, 1, 0);
    AudioManager::PlaySfx(AudioManager::WallUpgrade);
    // The first sound lasts three seconds, so after 1.8 its silence comes from giving way and not
    // from its end.
    Expect(1.1, 0, 1);
}

TEST_F(AudioTest, ASecondFanfareSoonAfterAnotherIsShort) {
    Write("SFX/ship_grows", Ear::Left, 0.3);
    Write("SFX/next_step", Ear::Right, 0.3);
    AudioManager::PlaySfx("ship_grows");
    Expect(0.1, 1, 0);
    Expect(5, 0, 0);
    // 5.1 seconds after the first fanfare, the short one is heard in its place. The third request
    // comes 16.2 seconds after the first and 11.1 after the short one, and it gets the whole
    // fanfare again.
    AudioManager::PlaySfx("ship_grows");
    Expect(0.1, 0, 1);
    Expect(11, 0, 0);
    AudioManager::PlaySfx("ship_grows");
    Expect(0.1, 1, 0);
}

TEST_F(AudioTest, ARepeatedSkillHasAShortSignalUntilTheWholeOneIsHalfAMinuteOld) {
    Write("SFX/skill_ready", Ear::Left, 0.3);
    Write("SFX/skill_ready_again", Ear::Right, 0.3);
    AudioManager::PlaySfx("skill_ready");
    Expect(0.1, 1, 0);
    Expect(0.8, 0, 0);
    AudioManager::PlaySfx("skill_ready");  // another hero's, at nearly the same time
    Expect(0.1, 0, 0);
    // The whole signal began at 0 seconds. The requests at 14.1 and 28.2 get the short one and
    // don't start the half minute anew, so the request at 33.3 gets the whole one again.
    for (int i = 0; i < 2; ++i) {
        Expect(i == 0 ? 13.1 : 14, 0, 0);
        AudioManager::PlaySfx("skill_ready");
        Expect(0.1, 0, 1);
    }
    Expect(5, 0, 0);
    AudioManager::PlaySfx("skill_ready");
    Expect(0.1, 1, 0);
}

TEST_F(AudioTest, ShotsAreSilentWhileASkillIsCastAndSoftWhileItRings) {
    constexpr float kUsual = 0.675f;  // volume of a shot in a usual fight
    Write("PVE/shot", Ear::Right, 0.3);
    AudioManager::SilenceShots();
    AudioManager::PlayShot("shot", Vector3(0));
    Expect(0.3, 0, 0);
    // After 0.3 seconds the silence is over, but the skill still rings and the shot is soft. Three
    // seconds later shots have their usual volume.
    AudioManager::PlayShot("shot", Vector3(0));
    Expect(0.1, 0, 0.4f);
    Expect(3, 0, 0);
    AudioManager::PlayShot("shot", Vector3(0));
    Expect(0.1, 0, kUsual);
    Expect(1, 0, 0);
    for (int i = 0; i < 4; ++i) {
        AudioManager::PlayShot("shot", Vector3(0));
        // The loss grows with each repetition: the first factor is 1 - 0.15 * 0.25 = 0.9625, the
        // fourth 1 - 0.15 * 1.44 = 0.78. That makes volumes from 0.65 down to 0.53.
        Expect(0.1, 0, kUsual * (1 - 0.15f * (std::pow(1.25f, i + 1) - 1)));
        Expect(1.5, 0, 0);
    }
}

// Otherwise the same blow would seem strong in one moment and weak in the next.
TEST_F(AudioTest, ABlastIsNeverSoftAndHasAShortFormForTenSeconds) {
    Write("PVE/battle_blast_steel", Ear::Left, 0.3);
    Write("PVE/battle_blast_again", Ear::Right, 0.3);
    AudioManager::SetFierceness(0);
    AudioManager::PlayShot("battle_blast_steel", Vector3(0));
    Expect(0.1, 1, 0);
    Expect(3, 0, 0);
    // A blast of another kind, 3.1 seconds after the first, gets the short form too, so the kinds
    // share it.
    AudioManager::PlayShot("battle_blast_stone", Vector3(0));
    Expect(0.1, 0, 1);
    Expect(3, 0, 0);
    AudioManager::SilenceShots(/*seconds=*/0.1);
    Expect(0.7, 0, 0);
    AudioManager::PlayShot("battle_blast_stone", Vector3(0));
    Expect(4, 0, 0);
    // This is 10.9 seconds after the first blast but only four after the latest request. The ten
    // seconds therefore count from the whole blast, and requests in between don't extend them.
    AudioManager::PlayShot("battle_blast_steel", Vector3(0));
    Expect(0.1, 1, 0);
}

TEST_F(AudioTest, EachBlowOfABossIsHeardAndTheThirdOrFourthIsGreat) {
    Write("PVE/battle_roar", Ear::Left, 0.3);
    Write("PVE/battle_step", Ear::Left, 0.3);
    Write("PVE/battle_stomp", Ear::Right, 0.3);
    AudioManager::SetFierceness(0);
    // Repeated blows and steps get a little softer.
    for (const auto& [isGreat, volume] : {std::pair(true, 1.0f), {false, 1.0f}, {false, 0.91f}, {true, 0.92f}}) {
        // The roar lasts 0.3 seconds. The check after 0.35 makes sure that it has ended and adds
        // nothing to the level of the blow.
        AudioManager::PlayShot("battle_roar", Vector3(0));
        Expect(0.35, 0, 0);
        AudioManager::PlayShot("battle_stomp", Vector3(0));
        // A great blow is heard in the right ear, another one as a step in the left. The first
        // blow is great, then two steps follow before the next great one.
        Expect(0.1, isGreat ? 0 : volume, isGreat ? volume : 0);
        Expect(1.9, 0, 0);
    }
}

TEST_F(AudioTest, SomeFallsAreHeardAndAlwaysTheLastOneOfAWave) {
    constexpr float kFall = 0.8f;  // volume
    Write("PVE/fall", Ear::Right, 0.3);
    const auto fall = [](bool isLast) { AudioManager::PlayFall("fall", Vector3(0), isLast); };
    AudioManager::SilenceShots();
    // Falls are heard even while the shots are silenced.
    fall(false);
    Expect(0.1, 0, kFall);
    Expect(1, 0, 0);
    // 1.1 seconds after a fall another one is dropped, unless it is the last of its wave. Five
    // seconds after that one, a usual fall is heard again.
    fall(false);
    Expect(0.1, 0, 0);
    fall(true);
    Expect(0.1, 0, kFall);
    Expect(5, 0, 0);
    fall(false);
    Expect(0.1, 0, kFall);
    AudioManager::SetFierceness(0);  // a rest between two rounds
    Expect(5, 0, 0);
    // At the lowest fierceness five seconds aren't enough, so this fall is dropped.
    fall(false);
    Expect(0.1, 0, 0);
}

// Otherwise no blow would be noticed, and a long fight would sound the same all the time.
TEST_F(AudioTest, AMeleeRestsBetweenItsShotsAndSwells) {
    // A shot lasts one frame, so shots of separate moments leave silence between them and can be
    // counted.
    for (int kind = 0; kind < 9; ++kind) Write(fmt::format("PVE/shot{}", kind), Ear::Right, 0.05);
    const auto listen = [&](float fierceness) {
        AudioManager::SetFierceness(fierceness);
        int heard = 0, silence = 0, rests = 0;
        for (int frame = 0; frame < 400; ++frame) {
            AudioManager::PlayShot(fmt::format("shot{}", frame % 9), Vector3(0));
            engine.Frame(0.05);
            const auto sound = Audio::Current().TakeRecording();
            const bool isHeard = std::ranges::max(sound) > 0.01f;
            // Counts the changes from silence to sound. If at least nine silent frames, or 0.45
            // seconds, came before, that was a rest.
            heard += isHeard && silence > 0;
            rests += isHeard && silence >= 9;
            silence = isHeard ? 0 : silence + 1;
        }
        return std::pair(heard, rests);
    };
    const auto [usual, rests] = listen(0.5f);
    // 400 frames are 20 seconds, so 33 shots are 1.65 a second. Between 23 and 43 are accepted.
    EXPECT_NEAR(usual, 33, 10) << "one or two a second";
    EXPECT_GE(rests, 10);
    EXPECT_GT(listen(1).first, 2 * listen(0).first);
}

// A single blow after the other would sound like a duel.
TEST_F(AudioTest, SomeShotsAreHeardAsASalvoOfThree) {
    for (int kind = 0; kind < 9; ++kind) Write(fmt::format("PVE/shot{}", kind), Ear::Right, 0.3);
    AudioManager::SetFierceness(0);  // other shots are at least a second apart
    std::map<int, int> together;     // how often so many shots were heard at once
    int shots = 0, quiet = 0;
    for (int frame = 0; frame < 1200; ++frame) {
        const std::string name = fmt::format("shot{}", frame % 9);
        const auto before = AudioManager::GetSoundPlayLogicByName(name);
        AudioManager::PlayShot(name, Vector3(0));
        const auto shot = AudioManager::GetSoundPlayLogicByName(name);
        // PlayShot may drop a shot, and the name may still lead to an earlier one. Only a new
        // handle with some volume shows that this request is heard.
        const bool isHeard = shot && shot != before && shot->GetVolume() > 0;
        quiet = isHeard ? 0 : quiet + 1;
        shots += isHeard;
        // Four frames without a new shot close a group. Its size is counted, and `shots` goes back
        // to 0. Shots up to 0.2 seconds apart thus belong together, while other shots are too far
        // apart to be mistaken for a salvo.
        if (quiet == 4 && shots > 0) ++together[std::exchange(shots, 0)];
        engine.Frame(0.05);
    }
    EXPECT_GE(together[3], 4);
    EXPECT_GT(together[1], together[3]);
    // The keys are sorted, so the last one is the size of the largest group.
    EXPECT_EQ(together.rbegin()->first, 3);
}

// Otherwise the most frequent weapon would cover the others, and players wouldn't hear who fights.
TEST_F(AudioTest, WeaponsAreHeardInTurnHoweverOftenTheyStrike) {
    // In 1200 frames the rifle strikes 1200 times, the spear 172 times and the claw 110 times.
    const std::map<std::string, int> pauses{{"rifle", 1}, {"spear", 7}, {"claw", 11}};  // in frames
    for (const auto& [weapon, pause] : pauses) Write("PVE/" + weapon, Ear::Right, 0.1);
    AudioManager::SetFierceness(0.2f);
    std::string last;
    int heard = 0, repeated = 0;
    for (int frame = 0; frame < 1200; ++frame) {
        for (const auto& [weapon, pause] : pauses) {
            if (frame % pause > 0) continue;
            const auto before = AudioManager::GetSoundPlayLogicByName(weapon);
            AudioManager::PlayShot(weapon, Vector3(0));
            const auto shot = AudioManager::GetSoundPlayLogicByName(weapon);
            if (!shot || shot == before || shot->GetVolume() <= 0) continue;
            ++heard;
            // Counts a weapon that is heard twice in a row. `last` is empty at first, so the first
            // shot doesn't count.
            repeated += std::exchange(last, weapon) == weapon;
        }
        engine.Frame(0.05);
    }
    EXPECT_GT(heard, 40);
    EXPECT_LT(repeated, heard / 10);
}

TEST_F(AudioTest, APlaceGoesOnWithItsMusic) {
    Write("BGM/bgm_world_1", Ear::Right, 3);
    AudioManager::PlayMusic({AudioManager::WORLDBGM, AssetManager::BGM_Sound_Path});  // ends after three seconds
    Expect(1, 0, 1);
    AudioManager::PlayBGM(AudioManager::ATTACKBGM);
    Expect(5, 0, 0);
    AudioManager::PlayMusic({AudioManager::WORLDBGM, AssetManager::BGM_Sound_Path});
    Expect(1, 0, 0.5f);  // the music of the map fades in
    // One of the track's three seconds was heard before the attack, so two are left. It still
    // plays at 1.9 seconds and has ended at 2.2, which shows that it went on instead of beginning
    // again.
    Expect(0.9, 0, 0.95f);
    Expect(0.3, 0, 0);
}

TEST_F(AudioTest, TheCitysTrackPausesWhileOtherMusicCoversIt) {
    for (const char* track : {"1", "2", "3", "4", "5", "6", "7", "8"})
        Write(fmt::format("BGM/bgm_city_{}", track), Ear::Left, 21);
    AudioManager::SetHigherBgm("high");
    AudioManager::StartPlayCityBGM();
    Expect(20, 0, 1);
    AudioManager::ClearHigherBgm();
    Expect(3.1, 1, 0);
    AudioManager::SetHigherBgm("high");
    // The two covers last 40 seconds together, longer than the track. If it ran on unheard, it
    // would have ended by now.
    Expect(20, 0, 1);
    AudioManager::ClearHigherBgm();
    // The higher music has fallen to 1 - 1.5 * 0.5 = 0.25. The city's has risen for half a second,
    // also to 0.25.
    Expect(1.5, 0.25f, 0.25f);
}

TEST_F(AudioTest, MusicReturnsAfterAGreatMoment) {
    AudioManager::PlayBGM("low");
    Expect(1, 1, 0);
    AudioManager::PauseMusic(2);
    Expect(3, 0, 0);
    // Three seconds let the music begin to return. Its level isn't checked, because what matters
    // is that the next pause works in the middle of this.
    for (int frame = 0; frame < 60; ++frame) engine.Frame(0.05);
    AudioManager::PauseMusic(2);  // another great moment begins while the music returns
    Expect(3, 0, 0);
    Expect(5, 1, 0);
}

TEST_F(AudioTest, ANewTrackWaitsForTheEndOfAGreatMoment) {
    for (const char* track : {"1", "2", "3", "4", "5", "6", "7", "8"})
        Write(fmt::format("BGM/bgm_city_{}", track), Ear::Left, 5);
    AudioManager::StartPlayCityBGM();
    AudioManager::PauseMusic(3);
    Expect(0.1, 0, 0);
    Expect(2.5, 0, 0);
    // Had the track run silently from the start, its five seconds would be over at 5.6. It begins
    // at about 3 seconds instead and ends between the checks at 7.6 and 8.6.
    Expect(3, 1, 0);
    Expect(2, 1, 0);  // the whole track is heard
    Expect(1, 0, 0);
}

TEST_F(AudioTest, TheCityGoesOnWithItsTrackAndPlaysAllBeforeOneReturns) {
    // Gives the name of the city track that exists at the moment, or an empty text in the rest
    // between two.
    const auto findTrack = [] {
        for (int track = 1; track <= 8; ++track)
            if (const auto name = fmt::format("bgm_city_{}", track); AudioManager::GetSoundPlayLogicByName(name))
                return name;
        return std::string();
    };
    const auto waitForTrack = [&](bool isPlaying) {
        // Waits until a track plays or, with false, until none does. The limit of 700 frames is 35
        // seconds, more than the rest of about 30, so a track that fails to come can't hang the
        // test.
        for (int frame = 0; frame < 700 && findTrack().empty() == isPlaying; ++frame) engine.Frame(0.05);
    };
    // The first track begins in the opening, before the city.
    AudioManager::SetHigherBgm(AudioManager::CityOneBGM);
    for (int frame = 0; frame < 60; ++frame) engine.Frame(0.05);
    AudioManager::ClearHigherBgm();
    for (int frame = 0; frame < 60; ++frame) engine.Frame(0.05);
    std::set<std::string> heard;
    AudioManager::StartPlayCityBGM(AudioManager::CityOneBGM);
    // The city takes over the track of the opening instead of choosing another.
    EXPECT_EQ(findTrack(), AudioManager::CityOneBGM);
    for (int i = 0; i < 8; ++i) {
        const std::string track = findTrack();
        // Inserting a name for the second time fails, so the eight rounds show eight different
        // tracks.
        EXPECT_TRUE(heard.insert(track).second);
        AudioManager::PlayBGM("high");
        EXPECT_EQ(findTrack(), "");
        // Other music has removed the track. On its return the city must resume the same one,
        // since a new choice would skip the rest of it.
        AudioManager::StartPlayCityBGM();
        EXPECT_EQ(findTrack(), track);
        waitForTrack(false);
        waitForTrack(true);
        // This also holds after the eighth round, when the tracks start over: the last one doesn't
        // follow itself.
        EXPECT_NE(findTrack(), track);
        EXPECT_NE(findTrack(), "");
    }
}

TEST_F(AudioTest, ATuneOutlivesItsSceneButALoopDoesNot) {
    Write("SFX/jingle", Ear::Left, 3);
    AudioManager::PlaySfx("jingle");
    AudioManager::PlaySfx("tap", /*isLoop=*/true);
    Expect(0.2, 1, 0.4f);  // the loop makes room for the tune
    AudioManager::ClearAllSound();
    // Clearing ends the loop, which would otherwise go on without end, while the tune may finish.
    Expect(1.2, 1, 0);
    AudioManager::IsPlayFxVolume(false);
    // The tune has played for 1.5 of its three seconds, so it is the switch that silences it, even
    // after the clearing.
    Expect(0.1, 0, 0);
}

TEST_F(AudioTest, AnObjectSoundsAfterItsDelayAndUntilItsEnd) {
    const auto horn =
        Template::Parse(
            "<object><UnlockingAudioPlayer AudioName='tap' isLoop='true' DelayPlay='1' EndTime='3'/></object>",
            "horn.xml")
            ->Instantiate();
    // The checks fall at 0.8 seconds, within the delay, at 1.8, while the loop repeats the short
    // tap, and at 4.3, after its end.
    Expect(0.8, 0, 0);
    Expect(1, 0, 1);
    Expect(2.5, 0, 0);
    // Switching the object off and on starts the delay anew.
    horn->SetActive(false);
    horn->SetActive(true);
    Expect(1.5, 0, 1);
    horn->SetActive(false);
    // This is 2.7 seconds after the restart and before EndTime, so the silence comes from
    // switching the object off.
    Expect(1.2, 0, 0);

    // A sound that doesn't loop is played even if its object has been switched off meanwhile.
    const auto chime =
        Template::Parse("<object><UnlockingAudioPlayer AudioName='tap' DelayPlay='0.5'/></object>", "chime.xml")
            ->Instantiate();
    chime->SetActive(false);
    Expect(0.6, 0, 1);
}

TEST_F(AudioTest, ASpeakerSaysMoreForALongerLine) {
    Write("SFX/talk", Ear::Right, 1);
    Write("SFX/talk_brief", Ear::Left, 1);
    const engine::SoftBackground conversation;
    // Each line gets a speaker of its own, so nothing of an earlier line can affect it.
    const auto say = [](size_t letters, bool isFirst) {
        const auto speaker =
            Template::Parse("<object><UnlockingAudioPlayer AudioName='talk'/></object>", "speaker.xml")->Instantiate();
        speaker->GetComponent<UnlockingAudioPlayer>()->SpeakLine(letters, isFirst);
    };
    // A short line that isn't the first gets the brief form in the left ear, and once.
    say(30, /*isFirst=*/false);
    Expect(0.5, 1, 0);
    Expect(1, 0, 0);
    // `second` is the level at 1.5 seconds: 1 if the talk is played twice. A first line counts for
    // more, so 30 letters get the whole talk and 50 get two, as 60 and 80 do later in a
    // conversation.
    for (const auto& [letters, isFirst, second] :
         {std::tuple(60, false, 0), {30, true, 0}, {80, false, 1}, {50, true, 1}}) {
        say(letters, isFirst);
        Expect(0.5, 0, 1);
        Expect(1, 0, static_cast<float>(second));
        Expect(1, 0, 0);
    }
}

}  // namespace
