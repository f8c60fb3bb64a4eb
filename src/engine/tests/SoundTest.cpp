#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "engine/media/Audio.h"
#include "engine/media/AudioSource.h"
#include "engine/render/Camera.h"

namespace {

constexpr double kLong = 12;  // seconds; a sound of this length is decoded while it plays

// Returns a WAV file with a tone that swings between -0.5 and 0.5.
Bytes MakeTone(double seconds) {
    constexpr uint32_t rate = 8000;
    const auto count = static_cast<uint32_t>(seconds * rate);
    std::string file = "RIFF....WAVEfmt ";
    const auto add = [&file](auto value) { file.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    add(uint32_t{16});
    add(uint16_t{1});
    add(uint16_t{1});
    add(rate);
    add(2 * rate);
    add(uint16_t{2});
    add(uint16_t{16});
    file += "data";
    add(2 * count);
    for (uint32_t i = 0; i < count; ++i) add(static_cast<int16_t>(12288 * std::sin(i * 0.3)));
    return Bytes(file.begin(), file.end());
}

class SoundTest : public testing::Test {
protected:
    SoundTest() {
        Clock::SetManual(1000);
        source->clip = AudioClip::Decode(MakeTone(1));
        engine.Frame(0);
    }
    // Runs the engine for some seconds and returns the volume at each ear.
    std::pair<double, double> Listen(double seconds) {
        Audio::Current().Record();
        Audio::Current().TakeRecording();
        engine.Frame(seconds);
        const auto sound = Audio::Current().TakeRecording();
        EXPECT_NEAR(static_cast<double>(sound.size()), 2 * seconds * kSoundRate, 2);
        double left = 0, right = 0;
        for (size_t i = 0; i + 1 < sound.size(); i += 2) {
            left += sound[i] * sound[i];
            right += sound[i + 1] * sound[i + 1];
        }
        const double count = static_cast<double>(sound.size()) / 2;
        return {std::sqrt(left / count), std::sqrt(right / count)};
    }
    static constexpr double kFull = 0.375 * 0.7071 * Audio::kGain;

    Engine engine;
    Handle<AudioSource> source = SceneObject::Create("source")->AddComponent<AudioSource>();
};

TEST_F(SoundTest, ASoundPlaysUntilItsEnd) {
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    EXPECT_TRUE(source->IsPlaying());
    engine.Frame(0.6);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    engine.Frame(5);
    source->Play();
    EXPECT_NEAR(Listen(0.3).first, kFull, 0.01);
    EXPECT_TRUE(source->IsPlaying());
    engine.Frame(0.2);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Listen(0.1).first, 0);
}

TEST_F(SoundTest, VolumeMuteAndLoopCountWhileItPlays) {
    source->loop = true;
    source->Play();
    source->volume = 0.5f;
    engine.Frame(0.1);
    EXPECT_NEAR(Listen(2.5).second, kFull / 2, 0.01);
    source->mute = true;
    engine.Frame(0.1);
    Listen(0.1);
    EXPECT_EQ(Listen(0.1).first, 0);
    EXPECT_TRUE(source->IsPlaying());
    source->loop = false;
    engine.Frame(0.01);
    engine.Frame(1);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, ManyLoudSoundsDontDistortEachOther) {
    std::vector<Handle<AudioSource>> sources;
    for (int i = 0; i < 6; ++i) {
        sources.push_back(SceneObject::Create("s")->AddComponent<AudioSource>());
        sources.back()->clip = source->clip;
        sources.back()->Play();
    }
    Audio::Current().Record();
    engine.Frame(0.01);
    const auto isLoudest = [](float sample) { return std::abs(sample) > 0.799f; };
    EXPECT_LT(std::ranges::count_if(Audio::Current().TakeRecording(), isLoudest), 20) << "the first wave is flat";
    Listen(0.1);
    // A tone that is as high as the limiter allows. If its tops were cut off, it would be louder than this.
    EXPECT_NEAR(Listen(0.1).first, 0.8 * 0.7071, 0.01);
    for (const auto& each : sources) each->Stop();
    source->Play();
    engine.Frame(1);
    source->Play();
    EXPECT_NEAR(Listen(0.1).first, kFull, 0.01) << "a single sound is as loud as before";
}

TEST_F(SoundTest, ALongSoundIsDecodedWhileItPlays) {
    source->clip = AudioClip::Decode(MakeTone(kLong));
    source->Play();
    engine.Frame(kLong - 0.5);
    EXPECT_NEAR(Listen(0.25).first, kFull, 0.01);
    engine.Frame(0.3);
    EXPECT_FALSE(source->IsPlaying());
}

// The voices of a piece of music begin late together, so each must find its place exactly.
TEST_F(SoundTest, ASoundCanBeginLate) {
    for (const double seconds : {kLong, 1.0}) {
        source->clip = AudioClip::Decode(MakeTone(seconds));
        source->from = -0.5;
        source->Play();
        EXPECT_NEAR(Listen(0.4).first, kFull, 0.01);
        EXPECT_TRUE(source->IsPlaying());
        engine.Frame(0.2);
        EXPECT_FALSE(source->IsPlaying());

        constexpr int kFrame = 20'000, kHeard = 1000;
        const auto sound = source->clip->Play();
        std::vector<float> whole(2 * (kFrame + kHeard)), late(2 * kHeard);
        sound->Read(whole);
        sound->Restart(kFrame);
        sound->Read(late);
        for (size_t i : {500, 1000, 1500}) EXPECT_NEAR(late[i], whole[2 * kFrame + i], 0.01);
    }
}

// Music consists of several sounds that are repeated together for minutes. At another speed, too, each must be as long
// as it says, or they would drift apart.
TEST_F(SoundTest, AtAnotherSpeedASoundIsShorterOrLonger) {
    for (const double seconds : {1.0, kLong})
        for (const double speed : {0.84, 1.12}) {
            const auto sound = AudioClip::Decode(MakeTone(seconds))->Play(speed);
            std::vector<float> stereo(static_cast<size_t>(4 * seconds * kSoundRate));
            for (int round = 0; round < 2; ++round) {
                EXPECT_NEAR(static_cast<double>(sound->Read(stereo)), seconds / speed * kSoundRate, 2);
                sound->Restart();
            }
            EXPECT_NEAR(static_cast<double>(sound->Length()), seconds / speed * kSoundRate, 2);
        }
}

TEST_F(SoundTest, MusicIsSofterDuringAConversationAndMoreSoBelowAVoice) {
    source->loop = true;
    source->Play();
    const double usual = Listen(1).first;
    {
        const SoftBackground conversation;
        Listen(1);
        EXPECT_NEAR(Listen(0.5).first, 0.55 * usual, 0.01) << "while the player reads";
        const auto voice = SceneObject::Create("voice")->AddComponent<AudioSource>();
        voice->clip = source->clip;
        voice->volume = 0.2f;
        voice->Play();
        Listen(0.4);
        EXPECT_LT(Listen(0.2).first, 0.7 * usual) << "the voice and what is left of the music";
        Listen(6);
        EXPECT_NEAR(Listen(0.5).first, 0.55 * usual, 0.01) << "the voice has ended";
        const SoftBackground other;
    }
    EXPECT_LT(Listen(0.5).first, 0.95 * usual) << "it comes back slowly";
    Listen(2.5);
    EXPECT_NEAR(Listen(0.5).first, usual, 0.01);
}

TEST_F(SoundTest, AFanfareIsSoftDuringAConversationButAVoiceIsNot) {
    for (const auto& [seconds, share] : {std::pair(4.0, 0.3), std::pair(2.5, 1.0)}) {
        source->clip = AudioClip::Decode(MakeTone(seconds));
        source->Play();
        EXPECT_NEAR(Listen(0.5).first, kFull, 0.01);
        {
            const SoftBackground conversation;
            Listen(0.5);
            EXPECT_NEAR(Listen(0.5).first, share * kFull, 0.01) << seconds;
        }
        Listen(0.02);
        EXPECT_NEAR(Listen(0.05).first, kFull, 0.01) << "the first note of a fanfare after it is as loud as usual";
        source->Stop();
        Listen(0.1);
    }
}

// The tone is as low as the body of a blow.
TEST_F(SoundTest, MusicLeavesRoomForTheBassOfShortSounds) {
    source->loop = true;
    source->volume = 0.2f;
    source->Play();
    const double usual = Listen(0.5).first;
    const auto blow = SceneObject::Create("blow")->AddComponent<AudioSource>();
    blow->clip = source->clip;
    blow->Play();
    Listen(0.95);
    blow->Stop();
    Listen(0.02);
    EXPECT_LT(Listen(0.05).first, 0.6 * usual);
    Listen(3);
    EXPECT_NEAR(Listen(0.5).first, usual, 0.01);
}

TEST_F(SoundTest, ThereMayBeManyAtOnceAndTheyEndWithTheirObjects) {
    std::vector<Handle<AudioSource>> sources;
    for (int i = 0; i < 300; ++i) {
        sources.push_back(SceneObject::Create("s")->AddComponent<AudioSource>());
        sources.back()->clip = source->clip;
        sources.back()->volume = 0.002f;
        sources.back()->Play();
    }
    EXPECT_NEAR(Listen(0.1).first, kFull * 0.6, 0.01);
    for (const auto& each : sources) {
        EXPECT_TRUE(each->IsPlaying());
        each->Owner().SetActive(false);
        EXPECT_FALSE(each->IsPlaying());
    }
    Listen(0.01);  // they fade for a moment, to avoid clicks
    EXPECT_EQ(Listen(0.1).first, 0);
}

TEST_F(SoundTest, APlaceIsHeardFromTheMainCamera) {
    const auto camera = SceneObject::Create("camera");
    camera->SetTag("MainCamera");
    camera->AddComponent<Camera>();
    source->spatial = 1;
    source->loop = true;
    source->fullDistance = 2;
    source->Owner().SetPosition({0, 0, 4});
    source->Play();
    EXPECT_NEAR(Listen(0.1).first, kFull / 2, 0.01);
    source->Owner().SetPosition({-4, 0, 0});
    engine.Frame(0.1);
    Listen(0.1);
    const auto [left, right] = Listen(0.1);
    EXPECT_NEAR((left + right) / 2, kFull / 2, 0.01) << "a phone with one loudspeaker loses nothing";
    EXPECT_LT(right, left / 2);
    source->falloff = AudioSource::Falloff::Linear;
    source->lastDistance = 3;
    engine.Frame(0.1);
    Listen(0.1);
    EXPECT_EQ(Listen(0.1).first, 0);
}

TEST_F(SoundTest, FilesAreLoadedByNameAndBrokenOnesRefused) {
    Assets::Current().AddFolder("src/engine/tests/media");
    EXPECT_NEAR(Assets::Current().Get<AudioClip>("tone")->Length(), 0.5, 0.02);
    const Bytes ogg = Files::Read("src/engine/tests/media/tone.ogg");
    EXPECT_THROW(AudioClip::Decode({}), MediaError);
    EXPECT_THROW(AudioClip::Decode(Bytes(1000, 'x')), MediaError);
    EXPECT_THROW(AudioClip::Decode(Bytes(ogg.begin(), ogg.begin() + 100)), MediaError);
    // A file that was cut off plays up to its end.
    Bytes half = MakeTone(1);
    half.resize(half.size() / 2);
    source->clip = AudioClip::Decode(half);
    source->Play();
    engine.Frame(0.6);
    EXPECT_FALSE(source->IsPlaying());
}

}  // namespace
