/*
 * Checks how texts with links, emoji, pictures and buttons are laid out and answer to taps. Show
 * builds a text field under the guide root and collects in `clicked` what it reports, each value
 * followed by a semicolon. Tap turns a range of letters into screen points, and Pictures lists the
 * sprites below the field. The positions for Tap count letters as they are shown, after tags have
 * gone and escapes have become letters.
 */
#include "ui/text/LinkImageText.h"

#include <gmock/gmock.h>

#include "tests/support/AutoPlayer.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/EmojiInUguiText.h"

namespace {

class LinkImageTextTest : public WindowTest {
protected:
    template <class T>
    Handle<T> Show(const std::string& text, float width = 900) {
        const auto object = SceneObject::Create("message", UIManager::GetGuideRoot());
        const auto field = object->AddComponent<T>();
        object->GetComponent<UIRect>()->SetSize({width, 400});
        field->SetFontSize(40);
        field->SetText(text);
        field->OnHrefClick.Add([this](const std::string& value) { clicked += value + ";"; });
        Wait(0.2);
        return field;
    }
    // Taps the letters from `first` to `last`.
    void Tap(const Handle<InlineText>& text, int first, int last) {
        // There is a rectangle for each line that the range touches, so a link broken over two
        // lines gets two taps and reports its value twice.
        for (const Rect& line : text->Cover(first, last)) {
            PointerEvent event;
            event.position = text->GetComponent<UIRect>()->LocalToScreen(line.Center());
            text->OnPointerClick(event);
        }
    }
    // An image without a sprite adds `nothing;`, so an empty result means that there is no image
    // at all.
    static std::string Pictures(const Handle<InlineText>& text) {
        std::string names;
        for (const auto& image : text->Owner().GetComponentsInChildren<Image>())
            names += (image->GetSprite() ? image->GetSprite()->Name() : "nothing") + ";";
        return names;
    }
    std::string clicked;
};

TEST_F(LinkImageTextTest, ATappedLinkTellsItsValueAlsoBehindAnEmojiAndOnBothLines) {
    const auto text =
        Show<LinkImageText>("\\U0001f600 Meet at <a href=12,40>the old mine behind the ridge</a> now", 300);
    Tap(text, 0, 3);
    EXPECT_EQ(clicked, "");
    Tap(text, 14, 42);
    EXPECT_THAT(clicked, testing::StartsWith("12,40;12,40;"));
}

TEST_F(LinkImageTextTest, EscapesMakeLettersAndNoLinks) {
    const auto text = Show<LinkImageText>("\\U0000003ca href=1,2>here</a> <a href=3,4>\\U00000041\\U00000042</a>");
    // The escape gives a plain `<`, so the first tag is shown as 12 letters, `here` takes the
    // places 12 to 15, and its end tag and the blank take 16 to 20. The real link `AB` therefore
    // stands at 21 and 22; `last` is one past the end.
    Tap(text, 12, 16);
    EXPECT_EQ(clicked, "");
    Tap(text, 21, 23);
    EXPECT_EQ(clicked, "3,4;");
}

TEST_F(LinkImageTextTest, OneBlankStandsBetweenALinkAndTheWordsAroundIt) {
    // The widths are compared, since one blank too many or too few would change them. The blanks
    // inside the link don't show. One blank stands between the link and a word, but none before a
    // colon or at either end of the text.
    const std::string link = "<a href=point> <color=green>(7,9)</color> </a>";
    const std::pair<std::string, const char*> texts[] = {{"At " + link, "At (7,9)"},
                                                         {"At" + link, "At (7,9)"},
                                                         {link + " now", "(7,9) now"},
                                                         {link + "now", "(7,9) now"},
                                                         {link + ": now", "(7,9): now"}};
    for (const auto& [text, shown] : texts)
        EXPECT_EQ(Show<LinkImageText>(text)->PreferredWidth(), Show<LinkImageText>(shown)->PreferredWidth()) << text;
}

TEST_F(LinkImageTextTest, PicturesHaveRoomAmongTheLetters) {
    const auto text = Show<LinkImageText>("a<quad name=1f600 atlas=emoji sizeWidth=80 sizeHeight=60 />b");
    EXPECT_EQ(Pictures(text), "1f600;");
    const auto image = text->GetComponentInChildren<Image>()->GetComponent<UIRect>();
    EXPECT_EQ(image->Size(), Vector2(80, 60));
    text->SetText("no picture");
    Wait(0.2);
    EXPECT_EQ(Pictures(text), "");
}

TEST_F(LinkImageTextTest, WhatPlayersTypeCannotBreakIt) {
    // `\U0000d800` is half of a surrogate pair and no character by itself, and `nan` and `1e` are
    // no usable sizes.
    for (const char* typed : {"<quad name=../../x atlas=emoji sizeWidth=9 sizeHeight=9 />",
                              "<a href=", "<a href=x y>z</a>", "<quad name=a atlas=b sizeWidth=1e sizeHeight=2 />",
                              "\\U0000d800", "<quad name=a atlas=b sizeWidth=nan sizeHeight=2 />", "<<<<"})
        EXPECT_EQ(Pictures(Show<LinkImageText>(typed)), "") << typed;
    const auto huge = Show<LinkImageText>("<quad name=1f600 atlas=emoji sizeWidth=999999999999 sizeHeight=1 />");
    EXPECT_LT(huge->Layout().Length(), 20);
    for (const char* typed : {"<b=9>", "<b=2,name/..>", "<b=", "<b=1,,>"})
        EXPECT_EQ(Pictures(Show<EmojiInUguiText>(typed)), "") << typed;
}

TEST_F(LinkImageTextTest, TheTagsOfTheChatAreShown) {
    const auto text = Show<EmojiInUguiText>("<b=1,1f600,emoji> <b=4,Join us,ffcc00> \xF0\x9F\x98\x80");
    // One picture comes from the tag, the other from the four UTF-8 bytes of U+1F600 typed
    // straight into the text.
    EXPECT_EQ(Pictures(text), "1f600;1f600;");
    Tap(text, 2, 12);
    Tap(text, 14, 22);
    EXPECT_THAT(clicked, testing::HasSubstr("Join us;"));
}

TEST_F(LinkImageTextTest, AMessageHoldsEmojiThatMoveAndButtons) {
    const auto text = Show<EmojiInUguiText>("<b=2,1f600> <b=3,join>");
    EXPECT_EQ(Pictures(text), "1f600;Emoji/Button/join;");
    // The first image is the emoji, as the list above shows. It moves by turning, so its angles
    // are compared.
    const auto emoji = text->GetComponentInChildren<Image>();
    const Vector3 before = emoji->Owner().LocalAngles();
    Wait(0.2);
    EXPECT_NE(emoji->Owner().LocalAngles(), before);
    AutoPlayer().Tap("EmojiButton(Clone)");
    EXPECT_EQ(clicked, "join;");
    // The order is swapped, so images left over from the first text would show in the list.
    text->SetText("<b=3,go> <b=2,1f600>");
    Wait(0.2);
    EXPECT_EQ(Pictures(text), "Emoji/Button/go;1f600;");
}

}  // namespace
