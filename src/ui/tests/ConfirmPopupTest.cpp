/*
 * Checks what the confirmation popup shows, which of its actions runs, and how it behaves among
 * other windows. The actions made by `Note` write words into `done`, whose order tells which
 * question was answered or cancelled first. Many tests turn on the `canClose` argument: a question
 * opened with false gives way neither to another question nor to a closing call, and ends with its
 * button alone.
 */
#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/ConfirmPopup.h"

namespace {

class ConfirmPopupTest : public WindowTest {
protected:
    ConfirmPopupTest() {
        for (const auto& [key, text] : {std::pair("Title.Tips", "Attention"),
                                        {"Btn.Confirm", "OK"},
                                        {"Btn.Cancel", "No"},
                                        {"Tips.ConfirmCostMoney", "Spend {0}?"}})
            LocalizationMgr::SetText(key, text);
        player.frameTime = 0.05f;
    }
    // Returns all shown texts, from top to bottom.
    std::string Seen() {
        // Gives a popup that has just opened or closed time to settle before its texts are read.
        Wait(0.3);
        std::string seen;
        for (const auto& text : UIManager::GetCanvas()->Owner().GetComponentsInChildren<Text>())
            if (!text->GetText().empty() && text->GetText() != "✕") seen += text->GetText() + "|";
        return seen;
    }
    // The word is added when the action runs, not when it is made, so `done` holds the answers in
    // their order.
    UIManager::Action Note(std::string what) {
        return [this, what] { done += what + " "; };
    }
    AutoPlayer player;
    std::string done;
};

TEST_F(ConfirmPopupTest, ItsParametersSayWhatItShows) {
    // No text is set for this key, so the popup shows the key itself.
    const std::string skip = "UI.DontAskAgain|";
    // The second parameter decides how the others are read. With 0, the third is the button's
    // label and the fourth the title. With 1 or 2, the third is the cost, the fifth the label and
    // the sixth the title. Empty ones fall back to the defaults: with a cost of 50, an empty
    // question becomes "Spend 50?".
    const std::pair<Values, std::string> cases[] = {
        {{"Go?"}, "Attention|Go?|OK|"},
        {{"Go?", 0, "Yes", "March", "not read"}, "March|Go?|Yes|"},
        {{"Go?", 1, 25000, "", "", ""}, "Attention|Go?|" + skip + "OK|25,000|"},
        {{"", 1, 50, "", "Pay", "Price"}, "Price|Spend 50?|" + skip + "Pay|50|"},
        {{"Go?", 2, "3 badges"}, "Attention|Go?|" + skip + "OK|3 badges|"},
    };
    for (const auto& [parameters, expected] : cases) {
        UIManager::OpenConfirmPopupUI(parameters);
        EXPECT_EQ(Seen(), expected);
        // Closes at once, so that the next case opens a popup of its own instead of replacing this
        // one's question.
        UIManager::CloseWithOutTime(true);
    }
    UIManager::OpenConfirmPopupWithTwoButtonUi({"Leave?", "Alliance"});
    EXPECT_EQ(Seen(), "Alliance|Leave?|No|OK|");
}

TEST_F(ConfirmPopupTest, EachAnswerCountsOnce) {
    UIManager::OpenConfirmPopupUI({"Go?"}, Note("go"), Note("stay"));
    // The open popup shows this question instead, and cancels the first one.
    UIManager::OpenConfirmPopupUI({"Buy?"}, Note("buy"), Note("keep"));
    Wait(0.3);
    player.Tap("OK");
    player.Tap(Vector2(960, 368));  // a second tap, while the popup fades out
    Wait(0.5);
    // The replaced question ran its cancel action first, and the second tap added no second "buy".
    EXPECT_EQ(done, "stay buy ");

    UIManager::OpenConfirmPopupUI({"Go?"}, Note("go"), Note("stay"));
    Wait(0.3);
    // Closing by the cross counts as a cancel.
    player.Tap("close");
    Wait(0.5);
    EXPECT_EQ(done, "stay buy stay ");
    EXPECT_EQ(Seen(), "");
}

TEST_F(ConfirmPopupTest, AQuestionThatTakesAnothersPlaceHasItsOwnButtons) {
    UIManager::OpenConfirmPopupUI({"Go?"});
    UIManager::OpenConfirmPopupUI({"Buy?", 1, 50});
    EXPECT_EQ(Seen(), "Attention|Buy?|UI.DontAskAgain|OK|50|");
    UIManager::OpenConfirmPopupUI({"Signed out."}, Note("ok"), {}, /*canClose=*/false);
    // The box and the price of the question before must not remain.
    EXPECT_EQ(Seen(), "Attention|Signed out.|OK|");
    UIManager::OpenConfirmPopupUI({"Buy?", 1, 50}, Note("buy"), Note("keep"));
    EXPECT_EQ(Seen(), "Attention|Signed out.|OK|") << "what must be answered stays";
    player.Tap("OK");
    // The refused question is cancelled at once, so its "keep" comes before the answer to the one
    // that stayed.
    EXPECT_EQ(done, "keep ok ");
}

TEST_F(ConfirmPopupTest, SomeCanOnlyBeConfirmed) {
    UIManager::OpenConfirmPopupUI({"The server restarts."}, Note("ok"), Note("closed"), false);
    Wait(0.3);
    EXPECT_FALSE(player.Sees("close"));
    // Without effect here, and "closed" is not noted either.
    UIManager::CloseUI();
    Wait(0.6);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_ConfirmPopup);
    player.Tap("OK");
    EXPECT_EQ(done, "ok ");
}

TEST_F(ConfirmPopupTest, WhatMustBeAnsweredStaysOnTop) {
    WriteWindow("Bag", "TypeMenu");
    WriteWindow("Item_tips", "TypeWindow");
    UIManager::OpenConfirmPopupUI({"The server restarts."}, Note("ok"), {}, /*canClose=*/false);
    for (const char* later : {"Bag", "Item_tips"}) {
        // The later window does open, but beneath the question, which remains the current one.
        EXPECT_TRUE(UIManager::OpenMenuUI(later));
        EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_ConfirmPopup);
    }
    Wait(0.3);
    Happened();
    UIManager::CloseWithOutTime(/*closeNow=*/true);
    // The call skips the question and closes the window right below it. "Bag" is not resumed yet,
    // because the question still covers it; that follows with the answer.
    EXPECT_EQ(Happened(), "Item_tips exit, Item_tips gone");
    UIManager::CloseAllUi();
    UIManager::GetCurrentUI()->CloseImmediate(true);
    UIManager::DestoryScene();
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_ConfirmPopup) << "only an answer ends it";
    UIManager::OpenMenuUI("Bag");
    Happened();
    player.Tap("OK");
    Wait(0.5);
    EXPECT_EQ(done, "ok ");
    EXPECT_EQ(Happened(), "Bag resume");
}

TEST_F(ConfirmPopupTest, WhatMustBeAnsweredIsSeenAboveALargerWindowThatOpensLater) {
    Write("Bag", "<window class='TestWindow' uiType='TypeWindow' size='1500 900'/>");
    // Looks up the current window on each call, so the same check serves whichever window is on
    // top.
    const auto seen = [] {
        return CanvasGroup::StateOf(*UIManager::GetCurrentUI()->Owner().FindInside("frame")).alpha;
    };
    UIManager::OpenConfirmPopupUI({"Go?"});
    Wait(0.5);
    EXPECT_EQ(seen(), 1);
    // Kept because the current window is another one once "Bag" has opened.
    const auto question = UIManager::GetCurrentUI();
    UIManager::OpenMenuUI("Bag");
    Wait(0.5);
    EXPECT_EQ(seen(), 1);
    EXPECT_EQ(CanvasGroup::StateOf(*question->Owner().FindInside("frame")).alpha, 0) << "no edges peep out";
    UIManager::CloseWithOutTime();
    Wait(0.5);
    EXPECT_EQ(seen(), 1) << "the question returns";
    UIManager::CloseWithOutTime();
    Wait(0.5);

    UIManager::OpenConfirmPopupUI({"The server restarts."}, {}, {}, /*canClose=*/false);
    UIManager::OpenMenuUI("Bag");
    Wait(0.5);
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_ConfirmPopup);
    // Unlike the question above, this one stays visible and in front of the larger window.
    EXPECT_EQ(seen(), 1);
}

TEST_F(ConfirmPopupTest, ThePlayerCanStopTheQuestions) {
    UIManager::OpenConfirmPopupUI({"Go?", 1, 5});
    Wait(0.3);
    player.Tap("UI.DontAskAgain");
    UIManager::CloseWithOutTime(true);
    UIManager::OpenConfirmPopupUI({"Go?", 1, 5});
    // The tick counted although the popup was closed without an answer: the next question comes
    // without the box.
    EXPECT_EQ(Seen(), "Attention|Go?|OK|5|");
}

}  // namespace
