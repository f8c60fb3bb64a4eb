/*
 * Checks that the error dialog shows the buttons of the latest call and runs only the choice that
 * was tapped. The dialog is built from a small template whose ids match the handles of
 * OvrenUIDlcTipController. Each choice adds its name to `chosen`, so one comparison at the end
 * covers all taps.
 */
#include <gtest/gtest.h>

#include "content/DialogResourceError.h"
#include "engine/Engine.h"

namespace {

TEST(ErrorDialogTest, ShowsTheChoicesOfTheLastCall) {
    Engine engine;
    using Dialog = DialogResourceError;
    // Without a dialog in the scene the call has no effect, and IsActive stays false.
    Dialog::OpenTwoButton(AppResource::ErrorType::Web, nullptr, nullptr);
    EXPECT_FALSE(Dialog::IsActive()) << "there is none";

    const auto scene = Template::Parse(R"(<object class="OvrenUIDlcTipController">
            <DialogResourceError/>
            <text id="title"/><text id="content"/>
            <button id="leftButton" label.id="leftLabel" click="OnLeftBtn"/>
            <button id="rightButton" label.id="rightLabel" click="OnRightBtn"/>
            <button id="centerButton" label.id="centerLabel" click="OnCenterBtn"/>
        </object>)",
                                       "dialog.xml")
                           ->Instantiate();
    const auto view = scene->GetComponent<OvrenUIDlcTipController>();
    const auto isShown = [&](const char* name) { return scene->FindInside(name)->IsActive(); };
    std::string chosen;
    const auto choose = [&](const char* name) { return [&chosen, name] { chosen += name; }; };
    Dialog::OpenOneButton("", "It is broken.", {"Repair", choose("first ")});
    // Opens the dialog again while it is still open. The new choice replaces the old one, so
    // "first " never runs.
    Dialog::OpenOneButton(AppResource::ErrorType::Write, choose("second "));
    EXPECT_EQ(scene->FindInside("content")->GetComponent<Text>()->GetText(), "Tips.ErrorTypeWrite");
    EXPECT_TRUE(Dialog::IsActive() && isShown("centerButton") && !isShown("leftButton"));
    view->OnCenterBtn();
    // Closing the dialog switches off its whole object.
    EXPECT_FALSE(Dialog::IsActive() || scene->IsActive());

    Dialog::OpenTwoButton(AppResource::ErrorType::TimeOut, choose("left "), choose("right "));
    EXPECT_TRUE(isShown("leftButton") && isShown("rightButton") && !isShown("centerButton"));
    view->OnRightBtn();
    // "left " is missing because that button was shown but not tapped.
    EXPECT_EQ(chosen, "second right ");
}

}  // namespace
