/*
 * Plays a short film through VideoManager, once as the opening and once as the second film. The
 * first test follows subtitles and the end callback frame by frame; the second measures the
 * picture on a wide and on a narrow screen. Both put the film where VideoUpdateManager looks for
 * it before they start the manager.
 */
#include <gtest/gtest.h>

#include "app/VideoManager.h"
#include "app/VideoUpdateManager.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "ui/tests/WindowTest.h"

namespace {

// Plays a film of the engine's tests in place of the opening. It is one second long.
TEST(VideoManagerTest, SubtitlesComeInTimeAndTheEndIsToldOnce) {
    Engine engine;
    Clock::SetManual(1000);
    Files::Write(VideoUpdateManager::GetFile("OpeningCG_01"), Files::Read("src/engine/tests/media/red-then-blue.mp4"));
    const auto film = Template::Parse(R"(<object>
            <VideoManager video="film" skip="skip" subTitle="subtitle">
                <openingTitles key="It begins." start="0.1" duration="0.2"/>
                <openingTitles key="It goes on." start="0.5" duration="0.2"/>
            </VideoManager>
            <object name="film"><VideoPlayer/></object>
            <object name="skip"/>
            <text name="subtitle"/>
        </object>)",
                                      "film.xml")
                          ->Instantiate();
    int ends = 0;
    const auto manager = film->GetComponent<VideoManager>();
    // Set before the film starts, so that no end can be missed.
    manager->SetCallBack([&] { ++ends; });
    manager->InitOpeningCG();
    std::vector<std::string> shown;
    const auto subtitle = film->GetComponentInChildren<Text>(true);
    // Two seconds for a film of one, so that a second call of the callback would still be counted.
    for (int i = 0; i < 60; ++i) {
        engine.Frame(1.0 / 30);
        // A subtitle stays for several frames, so a text is noted only when it differs from the
        // last one. The empty text between two subtitles is left out.
        if (const auto& text = subtitle->GetText(); !text.empty() && (shown.empty() || shown.back() != text))
            shown.push_back(text);
    }
    EXPECT_EQ(shown, (std::vector<std::string>{"It begins.", "It goes on."}));
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(film->IsActive());
}

TEST_F(WindowTest, TheSecondFilmLeavesNoBlackBarsAtTheSides) {
    Files::Write(VideoUpdateManager::GetFile("NewPlayerGuide_CG_01"),
                 Files::Read("src/engine/tests/media/red-then-blue.mp4"));
    // One screen is wider than the film's 16:9 (2400 / 1080 is about 2.22), the other narrower
    // (1600 / 1200 is about 1.33).
    for (const auto [width, height] : {std::pair(2400, 1080), std::pair(1600, 1200)}) {
        Screen::SetSize(width, height);
        Wait(0.1);
        const auto films = Template::Parse(R"(<object fill="0">
                <VideoManager video="screen" videoGUI="screen" skip="skip" subTitle="subtitle"/>
                <object name="screen" size="100">
                    <VideoPlayer/>
                    <object name="picture" fill="0"><AspectFitter mode="insideParent" ratio="1.7778"/></object>
                </object>
                <object name="skip"/>
                <text name="subtitle"/>
            </object>)",
                                           "film.xml")
                               ->Instantiate(UIManager::GetMenuRoot());
        films->GetComponent<VideoManager>()->InitTransformCG();
        Wait(0.3);
        // The picture keeps its ratio inside "screen", so it fills the width only if "screen" has
        // grown high enough: for a width of 2400, about 1350. The 1 allows for rounding.
        EXPECT_GE(films->FindInside("picture")->Rect()->Width() + 1, films->Rect()->Width()) << width;
        // Gone at once, so that the next size starts without the old film.
        films->DestroyNow();
    }
}

}  // namespace
