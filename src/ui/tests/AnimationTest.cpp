/*
 * Opens and closes windows with entry and exit animations and looks at them at chosen moments of
 * the test's clock. Transparency, scale and position show how far an animation is, while the
 * record read by `Happened` shows which calls the windows got, and in which order. The waits are
 * therefore tied to the times in the templates: whoever changes one must change the other.
 */
#include "ui/effects/OUIAnimation.h"
#include "ui/tests/WindowTest.h"
#include "ui/windows/Tween.h"

namespace {

class AnimationTest : public WindowTest {};

TEST_F(AnimationTest, AWindowFadesInAndOut) {
    Write("Mail", R"(<object class="TestWindow" delayBackNotifyTime="0.2">
        <Tween buiAnimations="this"/><OUIAnimationFade time="0.4" easeType="linear"/></object>)");
    WriteWindow("CityUI", "TypeScene");
    UIManager::OpenMenuUI("CityUI");
    Wait(0.3);
    const auto mail = UIManager::OpenMenuUI("Mail");
    const auto group = mail->GetComponent<CanvasGroup>();
    // Half of the linear 0.4 seconds is over here, so alpha is near 0.5. The tolerance of 0.15
    // allows for some frames more or less.
    Wait(0.2);
    EXPECT_NEAR(group->Alpha(), 0.5f, 0.15f);
    EXPECT_FALSE(mail->IsDoneInit());
    Wait(0.3);
    EXPECT_TRUE(mail->IsDoneInit());
    // Reading the record also empties it, so the checks below see just what closing causes.
    Happened();

    UIManager::CloseWithOutTime();
    EXPECT_FALSE(group->IsInteractable());  // the buttons of a closing window ignore a second tap
    Wait(0.3);
    EXPECT_LT(group->Alpha(), 0.5f);
    EXPECT_EQ(Happened(), "Mail exit");
    // 0.7 seconds after closing, the fade of 0.4 and the delay of 0.2 are both over. Until then
    // the window below has not been told.
    Wait(0.4);
    EXPECT_EQ(Happened(), "CityUI resume, Mail gone");
}

TEST_F(AnimationTest, AWindowCanBeSeenAndClosedWhileTheGameStandsStill) {
    Write("Mail", R"(<object class="TestWindow"><Tween buiAnimations="this frame"/><OUIAnimationFade/>
        <object name="frame" scale="0.5"><OUIAnimationScale FromSize="0.5"/></object></object>)");
    Clock::SetTimeScale(0);
    const auto mail = UIManager::OpenMenuUI("Mail");
    Wait(0.8);
    EXPECT_EQ(mail->GetComponent<CanvasGroup>()->Alpha(), 1);
    // The template's own scale of 0.5 is not where the animation ends: the frame grows to 1,
    // although game time stands still.
    EXPECT_EQ(mail->Owner().Child(0)->LocalScale().x, 1);
    UIManager::CloseWithOutTime();
    Wait(0.8);
    EXPECT_FALSE(mail);
    Clock::SetTimeScale(1);
}

TEST_F(AnimationTest, WhatComesBackWhileItFadesOutIsSeen) {
    const auto menu = Template::Parse("<object><OUIAnimationFade/></object>", "menu.xml")
                          ->Instantiate(UIManager::GetMenuRoot())
                          ->GetComponent<OUIAnimationFade>();
    // If this fade ran on beside the newer one, it would finish last and leave the menu invisible.
    menu->OnPlayExit();
    menu->time = 0.2f;  // the newer fade ends first, as it can on a busy device
    menu->OnPlayEnter();
    Wait(0.8);
    EXPECT_EQ(menu->GetComponent<CanvasGroup>()->Alpha(), 1);
}

TEST_F(AnimationTest, AWindowThatOnlySlidesAlsoGoes) {
    Write("Mail", R"(<object class="TestWindow"><Tween buiAnimations="this"/><OUIAnimationMove time="3"/></object>)");
    const auto mail = UIManager::OpenMenuUI("Mail");
    Wait(0.8);  // an opening window blocks touches for at most this time
    EXPECT_TRUE(mail->IsDoneInit());
    UIManager::CloseWithOutTime();
    // Closing does not wait for the slide of 3 seconds either.
    Wait(0.8);
    EXPECT_FALSE(mail);
}

TEST_F(AnimationTest, TabsDropOneAfterTheOther) {
    const auto row = Template::Parse(R"(<object><OUIAnimationWithTabs TabsObj="a b" time="0.4" easeType="linear"/>
        <object name="a" size="100 50"/><object name="b" size="100 50"/></object>)",
                                     "row.xml")
                         ->Instantiate(UIManager::GetMenuRoot());
    row->GetComponent<OUIAnimation>()->OnPlayEnter();
    // Both tabs start above their place, the second by the heights of both. The checks below fit
    // one common speed: 100 in 0.4 seconds brings "a" home after 0.2, and at 0.25 leaves "b" 37.5
    // to go.
    EXPECT_EQ(row->Child(0)->LocalPosition().y, 50);
    EXPECT_EQ(row->Child(1)->LocalPosition().y, 100);
    Wait(0.25);
    EXPECT_EQ(row->Child(0)->LocalPosition().y, 0);
    EXPECT_GT(row->Child(1)->LocalPosition().y, 20);
    Wait(0.25);
    EXPECT_EQ(row->Child(1)->LocalPosition().y, 0);
}

}  // namespace
