/*
 * Builds a message card by hand under the guide root and checks that a link in rich text can be
 * tapped. The link's href, "12,40", goes through OnHrefClick into a notice, and waiting for that
 * notice proves that the tap hit the link.
 */
#include "Tour.h"
#include "engine/canvas/RoundedPanel.h"
#include "engine/canvas/UIRect.h"
#include "ui/LinkImageText.h"
#include "ui/UIManager.h"

// A message of another player, with a link to a place in the world.
TOUR_STOP(135, RichText) {
    const auto card = SceneObject::Create("message", UIManager::GetGuideRoot());
    card->AddComponent<RoundedPanel>()->SetColor({0.07f, 0.11f, 0.17f, 1});
    card->GetComponent<UIRect>()->SetSize({1000, 420});
    const auto text = SceneObject::Create("text", card)->AddComponent<LinkImageText>();
    text->GetComponent<UIRect>()->SetSize({900, 340});
    text->SetFontSize(36);
    text->SetText(
        "<color=#5CC8EC>Ada</color> \\U0001f680 wrote:\n"
        "We gather at <a href=12,40><color=#FFD166>the old mine behind the ridge (12,40)</color></a> at noon. "
        "Bring <quad name=1f6e1 atlas=emoji sizeWidth=64 sizeHeight=64 /> and good cheer \\U0001f389\\U0001f44d");
    text->OnHrefClick.Add([](const std::string& place) { UIManager::ShowNotice("On the way to " + place); });
    tour.Wait(0.3);
    // The range depends on the text set above: when its wording or tags change, make sure that 70
    // to 80 still lies on the link.
    const auto link = text->Cover(70, 80);
    tour.Tap(text->GetComponent<UIRect>()->LocalToScreen(link.at(0).Center()));
    tour.WaitFor("On the way to 12,40");
    tour.Wait(0.5);
    tour.TakePicture("a message with a tapped link");
    card->Destroy();
}
