#include "battle/screen/ExpeditionPlotUI.h"
#include "core/AudioManager.h"
#include "engine/canvas/RawImage.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

constexpr int kWithTheSage = 3011;  // a conversation of three lines; the sage says the first and the last

// People of the story talk to each other.
class StoryDialogueTest : public GameTest {
protected:
    StoryDialogueTest() { Start(); }

    void Talk(int conversation) {
        const auto talk = Cast<ExpeditionPlotUI>(
            UIManager::OpenMenuUI(UIName::UI_ExpeditionPlot, {conversation, /*with a chapter's name*/ false, 0}));
        talk->DialogFinishHandler = [this] { ++ended; };
    }
    // Returns the requests about the story that the server has received, without quotation marks.
    std::string Told() {
        Settle();
        std::string all;
        for (const auto& event : Sent<Msg::PellithSDKGameEvent>(RouteName::PellithSDKGameEvent))
            if (event->eventType == "newstages") all += event->eventJson + " ";
        std::erase(all, '"');
        return all;
    }
    int ended = 0;
};

TEST_F(StoryDialogueTest, EachTapLeadsToTheNextLineAndTheLastOneEndsIt) {
    Talk(kWithTheSage);
    for (int line = 1; line <= 3; ++line) {
        WaitFor(Word(fmt::format("Dialogue.3011.{}", line)));
        Wait(0.8);
        EXPECT_EQ(ended, 0);
        Tap(Vector2(960, 700));
    }
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(std::ranges::count(Told(), ' '), 3);
}

TEST_F(StoryDialogueTest, TheSpeakerOfTheFirstLineIsAlsoHeardInTheLastOne) {
    Talk(kWithTheSage);
    const auto isHeard = [] {
        return AudioManager::GetSoundPlayLogicByName("sage_speaks") ||
               AudioManager::GetSoundPlayLogicByName("sage_speaks_brief");
    };
    for (int line = 1; line <= 3; ++line) {
        WaitFor(Word(fmt::format("Dialogue.3011.{}", line)));
        Wait(0.8);
        if (line != 2) EXPECT_TRUE(isHeard()) << line;
        Wait(2.2);
        if (line == 2) EXPECT_FALSE(isHeard()) << "the first line has long ended";
        Tap(Vector2(960, 700));
    }
}

TEST_F(StoryDialogueTest, ATapOnAChaptersNameLeadsToItsFirstLine) {
    constexpr int kConversation = 7011, kChapter = 1;
    UIManager::OpenMenuUI(UIName::UI_Chapter_fulltips, {kConversation, /*with a chapter's name*/ true, kChapter});
    WaitFor("chapterName");
    Wait(1);
    Tap(Vector2(960, 700));
    WaitFor(Word("Dialogue.7011.1"));
    Wait(4);
    EXPECT_TRUE(Sees(Word("Dialogue.7011.1"))) << "it stays until it is read";
}

TEST_F(StoryDialogueTest, AVisionSwimsAndASkipEndsItOnce) {
    Talk(kWithTheSage);
    Wait(1.5);
    EXPECT_EQ(Find("BackImage")->GetComponent<Image>()->GetColor().a, 1);
    EXPECT_TRUE(Find("rightNpc")->GetComponentInChildren<RawImage>()->GetMaterial());
    for (int tap = 0; tap < 2; ++tap) Tap(Word("Btn.Skip"));
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(Told().ends_with("630110 "));
}

TEST_F(StoryDialogueTest, AConversationWithoutLinesIsOverAtOnce) {
    Talk(999'999);
    WaitForWindow(UIName::UI_City);
    EXPECT_EQ(ended, 1);
}

}  // namespace
