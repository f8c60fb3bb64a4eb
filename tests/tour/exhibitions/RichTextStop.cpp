/*
 * Shows two messages on a card over the running game, one for each kind of rich text, and follows
 * a link by tapping it. Write builds both in the same way, so that only the type of the text
 * differs.
 */
#include "engine/canvas/RoundedPanel.h"
#include "tests/tour/Tour.h"
#include "ui/text/EmojiInUguiText.h"
#include "ui/text/LinkImageText.h"
#include "ui/windows/UIManager.h"

template <class T>
static Handle<T> Write(const Handle<SceneObject>& card, float y, const char* message) {
    const auto text = SceneObject::Create("text", card)->AddComponent<T>();
    // The type of `text` depends on T, so the word template is needed before the call.
    const auto rect = text->template GetComponent<UIRect>();
    // The two texts are placed 200 units apart, so a height of 190 leaves 10 between them.
    rect->SetSize({900, 190});
    rect->SetAnchoredPosition({0, y});
    text->SetFontSize(36);
    text->SetText(message);
    return text;
}

// Messages of other players, with a link to a place in the world, moving pictures and buttons.
TOUR_STOP(RichText) {
    tour.Start();
    const auto card = SceneObject::Create("message", UIManager::GetGuideRoot());
    const auto panel = card->AddComponent<RoundedPanel>();
    panel->SetColor({0.07f, 0.11f, 0.17f, 1});
    panel->GetComponent<UIRect>()->SetSize({1000, 420});
    const auto text = Write<LinkImageText>(
        card, 90,
        "<color=#5CC8EC>Ada</color> \\U0001f680 wrote:\n"
        "We gather at <a href=12,40><color=#FFD166>the old mine behind the ridge (12,40)</color></a> at noon. "
        "Bring <quad name=1f6e1 atlas=emoji sizeWidth=64 sizeHeight=64 /> and good cheer \\U0001f389\\U0001f44d");
    text->OnHrefClick.Add([](const std::string& place) { UIManager::ShowNotice("On the way to " + place); });
    Write<EmojiInUguiText>(card, -110,
                           "<color=#5CC8EC>Brin</color> wrote:\nI come along! <b=2,1f600>  <b=3,join>  <b=3,go>");
    tour.Wait(0.3);
    // The span from 70 to 80 has to lie within the link; whoever changes the message's words must
    // check these numbers. The tap goes to the middle of the first box, and the notice proves that
    // it hit.
    const auto link = text->Cover(70, 80);
    tour.Tap(text->GetComponent<UIRect>()->LocalToScreen(link.at(0).Center()));
    tour.WaitFor("On the way to 12,40");
    tour.Wait(0.5);
    tour.TakePicture("a message with a tapped link");
    card->Destroy();
}
