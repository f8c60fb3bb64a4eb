#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/media/Audio.h"
#include "engine/media/VideoPlayer.h"

namespace {

using testing::ElementsAre;
using enum VideoEvent;

// A film that shows red for half a second, then blue for half a second, with a tone.
constexpr const char* kFilm = "src/engine/tests/media/red-then-blue.mp4";

class VideoTest : public testing::Test {
protected:
    VideoTest() {
        Clock::SetManual(1000);
        player->onEvent.Add([this](VideoEvent event, const std::string&) { events.push_back(event); });
    }
    char ColorNow() const {
        const auto pixel = player->Picture()->Pixels();
        return pixel[0] > 200 && pixel[2] < 50 ? 'r' : pixel[2] > 200 && pixel[0] < 50 ? 'b' : '?';
    }
    std::vector<VideoEvent> Take() { return std::exchange(events, {}); }

    Engine engine;
    Handle<VideoPlayer> player = SceneObject::Create("film")->AddComponent<VideoPlayer>();
    std::vector<VideoEvent> events;
};

TEST_F(VideoTest, AFilmShowsItsFramesInTimeAndEnds) {
    player->Open(kFilm);
    EXPECT_TRUE(events.empty());
    engine.Frame(0.1);
    EXPECT_THAT(Take(), ElementsAre(MetadataReady, ReadyToPlay, Started, FirstFrameReady));
    EXPECT_NEAR(player->Length(), 1, 0.05);
    EXPECT_EQ(player->Picture()->Width(), 32);
    engine.Frame(0.35);
    EXPECT_EQ(ColorNow(), 'r');
    player->Pause();
    engine.Frame(5);
    EXPECT_NEAR(player->Time(), 0.35, 0.001);
    player->Play();
    Audio::Current().Record();
    engine.Frame(0.3);
    EXPECT_EQ(ColorNow(), 'b');
    const auto sound = Audio::Current().TakeRecording();
    EXPECT_GT(*std::max_element(sound.begin(), sound.end()), 0.05f);
    engine.Frame(0.5);
    EXPECT_THAT(Take(), ElementsAre(Finished));
    EXPECT_FALSE(player->IsPlaying());
    engine.Frame(1);
    player->Close();
    player->Close();
    EXPECT_THAT(Take(), ElementsAre(Closing));
}

TEST_F(VideoTest, ALoopBeginsAgain) {
    player->loop = true;
    player->Open(kFilm);
    engine.Frame(0);
    engine.Frame(0.9);
    EXPECT_EQ(ColorNow(), 'b');
    engine.Frame(0.2);
    engine.Frame(0.1);
    EXPECT_EQ(ColorNow(), 'r');
    EXPECT_TRUE(player->IsPlaying());
    EXPECT_EQ(Take().size(), 4u);
}

TEST_F(VideoTest, WhatCannotBeOpenedFinishesAllTheSame) {
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    for (const char* path : {"missing.mp4", "src/engine/tests/VideoTest.cpp", "src/engine/tests/media/tone.ogg"}) {
        player->Open(path);
        engine.Frame(0.1);
        EXPECT_THAT(Take(), ElementsAre(Error, Started, Finished)) << path;
        player->Close();
        Take();
    }
    SetLogSink(before);
}

TEST_F(VideoTest, ItsListenersMayCloseOrDestroyIt) {
    player->onEvent.Add([this](VideoEvent event, const std::string&) {
        if (event == ReadyToPlay) player->Close();
        if (event == FirstFrameReady) player->Owner().DestroyNow();
    });
    player->Open(kFilm);
    engine.Frame(0.1);
    EXPECT_THAT(Take(), ElementsAre(MetadataReady, ReadyToPlay, Closing));
    player->Open(kFilm, VideoPlayer::Start::Later);
    engine.Frame(0.1);
    EXPECT_FALSE(player->IsOpen());
}

}  // namespace
