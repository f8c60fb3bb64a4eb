#include <gtest/gtest.h>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Assets.h"
#include "engine/content/Template.h"
#include "engine/content/Theme.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/controls/Toggle.h"
#include "engine/data/Regex.h"
#include "engine/text/Text.h"

namespace {

// In place of the game's own bases of windows, parts of windows and list cells.
class AnyWindow : public Component {
public:
    void CloseUI() { ++closed; }
    void PlayCloseBtnSFX() {}
    int closed = 0;

private:
    BOUND(AnyWindow)
};
BIND(AnyWindow, CloseUI, PlayCloseBtnSFX)

class AnyPart : public Component {
    BOUND(AnyPart)
};
BIND(AnyPart)

class AnyCell : public Component {
public:
    void OnClick() { ++clicks; }
    int clicks = 0;

private:
    BOUND(AnyCell)
};
BIND(AnyCell, OnClick)

class GiftCell : public AnyCell {
public:
    Handle<Image> icon;
    Handle<Text> itemName, count;

private:
    BOUND(GiftCell)
};
BIND(GiftCell, icon, itemName, count)
TEMPLATES(GiftCell, "Gift_cell")

class GiftUI : public AnyWindow {
public:
    void OnClickGain() { done.push_back("gain"); }
    void ClearOutTime() { done.push_back("clear"); }
    void ValueChangeCheck(float value) { done.push_back("slide " + Value(value).ToText()); }
    void ClickAllTab(bool on) { done.push_back(on ? "all" : "not all"); }
    void ClickWarTab(bool on) { done.push_back(on ? "war" : "not war"); }

    Handle<Text> TitleText, timeLeft;
    std::vector<Handle<GiftCell>> li_item;
    Handle<SceneObject> button_get, noItem;
    Handle<Slider> countSlider;
    std::vector<Handle<Toggle>> Toggles;
    std::vector<std::string> done;

private:
    BOUND(GiftUI)
};
BIND(GiftUI, TitleText, timeLeft, li_item, button_get, noItem, countSlider, Toggles, OnClickGain, ClearOutTime,
     ValueChangeCheck, ClickAllTab, ClickWarTab)
TEMPLATES(GiftUI, "Gift_win")

// A list that makes its cells itself, from a template.
class Scroll : public Component {
public:
    std::string source;

private:
    BOUND(Scroll)
};
BIND(Scroll, source)

class GiftHistoryUI : public AnyWindow {
public:
    Handle<Scroll> LoopScroll;

private:
    BOUND(GiftHistoryUI)
};
BIND(GiftHistoryUI, LoopScroll)

class PriceInfo : public AnyPart {
public:
    void Buy() { ++bought; }
    Handle<Text> price;
    int bought = 0;

private:
    BOUND(PriceInfo)
};
BIND(PriceInfo, price, Buy)

class OfferUI : public AnyWindow {
public:
    Handle<PriceInfo> gold, silver;

private:
    BOUND(OfferUI)
};
BIND(OfferUI, gold, silver)

class PlainWindowTest : public testing::Test {
protected:
    PlainWindowTest() {
        Clock::SetManual(1000);
        before_ = SetLogSink([this](LogLevel, std::string_view line) { log.append(line).append("\n"); });
        std::string theme(Assets::Current().Open("theme.xml")->Text());
        for (const auto& [base, own] :
             {std::pair("BaseUI", "AnyWindow"), {"InfoUiBase", "AnyPart"}, {"BaseItemData", "AnyCell"}})
            theme.replace(theme.find(base), strlen(base), own);
        theme = Regex(R"(<(Tween|OUIAnimation|OvrenUI|SnugFrame)[^>]*/>)").Replace(theme, "");  // these are the game's too
        Theme::Current().Read(theme, "theme.xml");
        // The stand-ins have no fields to say how they lie over others.
        Theme::Current().Read("<theme><styles><popup/></styles></theme>", "popup");
    }
    ~PlainWindowTest() override {
        SetLogSink(before_);
        EXPECT_EQ(log, "");
    }
    std::string log;
    Engine engine;

private:
    LogSink before_;
};

TEST_F(PlainWindowTest, AClassWithoutAFileGetsAWindowThatWorks) {
    const auto window = Assets::Current().Get<Template>("Prefab2/Gift_win")->Instantiate();
    EXPECT_EQ(window->Name(), "Gift_win(Clone)");
    const auto gift = window->GetComponent<GiftUI>();
    EXPECT_EQ(gift->TitleText->GetText(), "Gift");
    EXPECT_TRUE(gift->timeLeft && gift->noItem);
    ASSERT_GE(gift->li_item.size(), 4u);
    EXPECT_TRUE(gift->li_item[3]->icon && gift->li_item[3]->itemName);
    EXPECT_NE(gift->li_item[0]->icon, gift->li_item[3]->icon);

    gift->button_get->GetComponent<Button>()->Click();
    window->FindInside("ClearOutTime")->GetComponent<Button>()->Click();
    window->FindInside("close")->GetComponent<Button>()->Click();
    gift->countSlider->SetValue(0.5);
    ASSERT_EQ(gift->Toggles.size(), 2u);
    gift->Toggles[1]->SetOn(true);
    EXPECT_EQ(gift->done, (std::vector<std::string>{"gain", "clear", "slide 0.5", "war"}));
    EXPECT_EQ(gift->closed, 1);
    EXPECT_EQ(gift->Toggles[1]->GetComponentInChildren<Text>()->GetText(), "War");
}

TEST_F(PlainWindowTest, PartsOfAWindowBuildThemselvesInsideIt) {
    const auto canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    const auto offer = Assets::Current().Get<Template>("OfferUI")->Instantiate(canvas)->GetComponent<OfferUI>();
    Canvas::UpdateAll();
    EXPECT_GT(offer->gold->price->GetRect().Height(), 20);
    EXPECT_GT(offer->silver->price->GetRect().Height(), 20);
    offer->silver->Owner().FindInside("Buy")->GetComponent<Button>()->Click();
    EXPECT_EQ(offer->silver->bought, 1);
    EXPECT_EQ(offer->gold->bought, 0);
}

TEST_F(PlainWindowTest, AListGetsTheCellsThatAreNamedLikeIt) {
    Theme::Current().Read(
        "<theme><elements><list shows='Scroll'><Scroll source='{cell}'/></list>"
        "<tile-list><Scroll source='{cell}'/></tile-list></elements></theme>",
        "list");
    const auto window = Assets::Current().Get<Template>("GiftHistoryUI")->Instantiate();
    EXPECT_EQ(window->GetComponent<GiftHistoryUI>()->LoopScroll->source, "Gift_cell");
}

TEST_F(PlainWindowTest, TheRestOfAWrittenWindowBuildsItself) {
    const auto window = Template::Parse(R"(<window class="GiftUI" title="Mine">
        <text id="timeLeft" text="soon"/>
        <button id="button_get" click="OnClickGain"/>
        <rest/></window>)",
                                        "Gift.xml")
                            ->Instantiate();
    const auto gift = window->GetComponent<GiftUI>();
    EXPECT_EQ(gift->timeLeft->GetText(), "soon");
    EXPECT_TRUE(gift->noItem && gift->countSlider);
    EXPECT_FALSE(window->FindInside("OnClickGain"));
    EXPECT_TRUE(window->FindInside("ClearOutTime"));
}

}  // namespace
