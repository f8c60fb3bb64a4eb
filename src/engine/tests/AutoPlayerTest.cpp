/*
 * Drives buttons, an input field and a scrolling list through AutoPlayer, as a player would, and
 * checks how it finds, waits for and reports elements. Buttons made by AddButton append their
 * names to `clicked`, so that string shows which elements were really touched and in which order.
 * Failures come as a PlayError, whose text ErrorOf hands back.
 */
#include "tests/support/AutoPlayer.h"

#include "engine/canvas/Mask.h"
#include "engine/controls/InputField.h"
#include "engine/controls/ScrollView.h"
#include "engine/tests/UITest.h"

namespace {

class AutoPlayerTest : public UITest {
protected:
    // The label's image makes way for a text that lets touches through, so a tap on the words
    // reaches the button. The handler keeps its own copy of the name because it outlives this
    // call.
    Handle<Button> AddButton(const std::string& name, const std::string& label, Rect place,
                             Handle<SceneObject> parent = nullptr) {
        const auto object = Add(name, place, parent);
        const auto text = Add("label", {0, 0, place.width, place.height}, object);
        text->GetComponent<Image>()->DestroyNow();
        text->AddComponent<Text>()->SetText(label);
        text->GetComponent<Text>()->SetCatchesTouches(false);
        const auto button = object->AddComponent<Button>();
        button->onClick.Add([this, name] { clicked += name + " "; });
        return button;
    }
    // An empty result means that the action succeeded. Other kinds of exceptions pass through and
    // fail the test.
    std::string ErrorOf(const std::function<void()>& action) {
        try {
            action();
        } catch (const PlayError& error) {
            return error.what();
        }
        return "";
    }
    AutoPlayer player;
    std::string clicked;
};

TEST_F(AutoPlayerTest, ElementsAreFoundByNameTextAndPlace) {
    for (const char* item : {"Sword", "Shield"}) {
        // The second letter tells the two apart: "Sword" goes to y = 0 and "Shield" to y = 200, so
        // the cells don't overlap.
        const auto cell = Add("Cell(Clone)", {0, item[1] == 'w' ? 0.0f : 200.0f, 400, 200});
        const auto named = Add(item, {0, 0, 400, 200}, cell);
        AddButton(std::string("buy") + item, "<color=red>Buy</color> now", {0, 0, 200, 100}, named);
    }
    player.Tap("buySword");
    // Texts are compared without their markup, and #2 picks the second match, the shield's button.
    // A path narrows the search to one cell, and a point needs no name at all.
    player.Tap("Buy now#2");
    player.Tap("Shield/Buy now");
    player.Tap(Vector2(100, 50));
    EXPECT_EQ(clicked, "buySword buyShield buyShield buySword ");
    // "(Clone)" may be left out of a name, but a text has to match as a whole: "Buy" doesn't find
    // "Buy now".
    EXPECT_TRUE(player.Sees("Cell/Sword/Buy now"));
    EXPECT_FALSE(player.Sees("Buy"));
}

TEST_F(AutoPlayerTest, ItWaitsAndSaysWhatItSawInstead) {
    // Longer than the delay of 0.5 below, so Tap is still waiting when the button appears.
    player.patience = 1;
    const auto shop = AddButton("shop", "Shop", {0, 0, 100, 100});
    shop->Owner().SetActive(false);
    shop->CallAfter(0.5, [shop] { shop->Owner().SetActive(true); });
    player.Tap("Shop");
    EXPECT_EQ(clicked, "shop ");

    // Covers the shop but not "Close", which is added later and so lies on top. The message should
    // name only what can be touched.
    const auto cover = Add("curtain", {0, 0, 1080, 1080});
    AddButton("close", "Close", {500, 500, 100, 100});
    const std::string error = ErrorOf([&] { player.Tap("Shop"); });
    EXPECT_NE(error.find("\"Shop\" to be touchable"), std::string::npos) << error;
    EXPECT_NE(error.find("\"Close\""), std::string::npos) << error;
    EXPECT_EQ(error.find("shop (Button)"), std::string::npos) << error;  // the button below `cover` isn't listed
    cover->DestroyNow();
    EXPECT_TRUE(player.Sees("Shop"));
}

TEST_F(AutoPlayerTest, ItTypesAndScrolls) {
    Screen::SetSize(540, 540);  // a canvas unit is half a pixel on this screen
    const auto name = Add("name", {600, 0, 300, 50}), text = Add("text", {0, 0, 300, 50}, name);
    text->GetComponent<Image>()->DestroyNow();
    text->AddComponent<Text>()->SetCatchesTouches(false);
    const auto field = name->AddComponent<InputField>();
    player.Type("name", "Bob");
    // Typing replaces the old text, and the line break ends the input instead of becoming part of
    // it.
    player.Type("name", "Ada\n");
    EXPECT_EQ(field->GetText(), "Ada");
    EXPECT_FALSE(field->IsFocused());

    const auto list = Add("list", {0, 0, 400, 400}), content = Add("content", {0, -1600, 400, 2000}, list);
    // Without the mask, buttons outside the list could be tapped without scrolling.
    list->AddComponent<RectMask>();
    list->AddComponent<ScrollView>()->SetContent(content->GetComponent<UIRect>());
    for (int i = 0; i < 20; ++i)
        AddButton("b" + std::to_string(i), "", {0, 1900 - 100.0f * static_cast<float>(i), 400, 100}, content);
    // "b17" starts at -1600 + 200 = -1400, far below the visible 0 to 400. Going on to "b2" needs
    // the opposite direction.
    player.ScrollTo("b17", "list");
    player.Tap("b17");
    player.ScrollTo("b2", "list");
    player.Tap("b2");
    EXPECT_EQ(clicked, "b17 b2 ");
    EXPECT_NE(ErrorOf([&] { player.ScrollTo("b99", "list"); }).find("nowhere in the list"), std::string::npos);
}

}  // namespace
