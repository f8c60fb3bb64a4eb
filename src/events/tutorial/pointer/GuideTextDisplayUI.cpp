#include "events/tutorial/pointer/GuideTextDisplayUI.h"

#include "engine/canvas/Canvas.h"
#include "events/tutorial/GuideManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(GuideTextDisplayUI, BgArrow, Bg, DisDesc, Finger, EventButton, AnotherButton)

void GuideTextDisplayUI::OnCreate() { bubbleHome = Bg->Rect()->AnchoredPosition(); }
void GuideTextDisplayUI::OnEnable() { Owner().SetLastSibling(); }

void GuideTextDisplayUI::OnDisable() {
    Finger->SetLocalScale(Vector3(1));
    Finger->SetActive(true);
    TextDisplay("");
    HideNathorUiButton();
}

// Destroys AnotherButton here, because its first use has moved it out of the pointer. So it isn't destroyed together
// with the pointer.
void GuideTextDisplayUI::OnDestroy() {
    if (AnotherButton) AnotherButton->Owner().Destroy();
}

void GuideTextDisplayUI::TextDisplay(const std::string& Desc) {
    constexpr double kTextSettles = 0.02;
    constexpr float kAroundText = 72, kWidestText = 568, kLongWord = 70;
    // If the step has only searched for its target again, the bubble already shows this text.
    if (Desc == descKey && Bg->IsActive()) return;
    CancelCall(&GuideTextDisplayUI::RefreshText);
    BgArrow->Owner().SetActive(false);
    if (!GuideManager::IsGiven(Desc)) {
        DisDesc->SetText("");
        return Bg->SetActive(false);
    }
    descKey = Desc;
    DisDesc->SetText(Word(Desc));
    // Breaks the text into lines of about equal length.
    const float text = DisDesc->PreferredWidth(), lines = std::ceil(text / kWidestText);
    Bg->Rect()->SetWidth((lines > 1 ? std::min(text / lines + kLongWord, kWidestText) : text) + kAroundText);
    Bg->Rect()->SetAnchoredPosition(bubbleHome);
    CallAfter(kTextSettles, &GuideTextDisplayUI::RefreshText);
}

void GuideTextDisplayUI::RefreshText() {
    DisDesc->SetText(Word(descKey));
    InitUiEffect();  // keeps the bubble inside the screen
}

void GuideTextDisplayUI::InitUiEffect() {
    if (!GuideManager::IsGiven(DisDesc->GetText())) return Bg->SetActive(false);
    Bg->SetActive(true);
    Layout::Rebuild(*Bg);

    constexpr float kRim = 14;  // least distance between the bubble and the notch or the screen's left or right edge
    const SceneObject& screen = *UIManager::GetGuideRoot();  // keeps clear of the notch
    const Vector2 onScreen(screen.PointToLocal(Bg->Position()));
    const Vector2 overflow =
        glm::abs(onScreen) + (Bg->Rect()->Size() - screen.Rect()->Size()) / 2.0f + Vector2(kRim, 0);
    Vector3 place = Bg->LocalPosition();
    if (overflow.x > 0) place.x += onScreen.x > 0 ? -overflow.x : overflow.x;
    if (overflow.y > 0) place.y = -place.y;
    Bg->SetLocalPosition(place);

    const float side = place.y > Finger->LocalPosition().y ? 1 : -1;
    SceneObject& tail = BgArrow->Owner();
    Vector3 tailPlace = tail.LocalPosition();
    tailPlace.y = place.y - side * (Bg->Rect()->Height() + tail.Rect()->Height()) / 2;
    tail.SetLocalPosition(tailPlace);
    tail.SetLocalScale({1, side, 1});
    tail.SetActive(true);
}

void GuideTextDisplayUI::UseUiButton() {
    EventButton->onClick.Clear();
    EventButton->onClick.Add(this, &GuideTextDisplayUI::HideUiButton);
    EventButton->Owner().SetActive(true);
}

void GuideTextDisplayUI::HideUiButton() { HideNathorUiButton(); }

void GuideTextDisplayUI::HideNathorUiButton() {
    for (const auto& button : {EventButton, AnotherButton})
        if (button) button->Owner().SetActive(false);
}

void GuideTextDisplayUI::UseNathorUiButton(Vector3 pos, Delegate<void()> action) {
    SceneObject& button = AnotherButton->Owner();
    button.SetParent(Owner().Parent());
    button.SetLastSibling();
    button.SetPosition(pos);
    AnotherButton->onClick.Clear();
    AnotherButton->onClick.Add(this, [this, action] {
        HideNathorUiButton();
        action();
    });
    button.SetActive(true);
}
