#include "events/tutorial/pointer/GuideTextTips.h"

#include "engine/canvas/Canvas.h"
#include "engine/input/Input.h"
#include "ui/text/LocalizationMgr.h"

BIND(GuideTextTips, Tips)
BIND(GuideTextForTeamTips, SelectMask, Tips, GridRect)

void GuideTextTips::OnCreate() { home_ = Owner().Rect()->AnchoredPosition(); }

void GuideTextTips::PlaceHigh(bool isHigh) {
    // The distance from the top of the screen to the middle of the text. It leaves room for the clock of a battle.
    constexpr float kBelowClock = 168;
    const float top = Owner().Parent()->Rect()->Height() / 2;
    Owner().Rect()->SetAnchoredPosition({home_.x, isHigh ? top - kBelowClock : home_.y});
}

void GuideTextTips::TextDisplay(const std::string& Desc) {
    Owner().SetActive(true);
    InitText(Desc);
}

void GuideTextTips::InitText(const std::string& Desc) { Tips->SetText(Word(Desc)); }

void GuideTextForTeamTips::TextDisplay(const std::vector<std::string>& Desc, const Handle<SceneObject>& parent) {
    SelectMask->SetPosition(parent->Position());
    Owner().SetActive(true);
    StopAllRoutines();
    StartRoutine(ShowLines(Desc));
}

// Shows the lines one after the other, in real time because the battle is paused. Lines for which there is no room are
// left out.
Routine GuideTextForTeamTips::ShowLines(std::vector<std::string> lines) {
    constexpr double kLineInterval = 0.5, kTimeToRead = 5;
    for (size_t i = 0; i < std::min(lines.size(), Tips.size()); ++i) {
        Tips[i]->TextDisplay(lines[i]);
        co_await RealSeconds(kLineInterval);
    }
    canClick = true;
    Layout::Rebuild(*GridRect);
    co_await NextFrame();
    Canvas::UpdateAll();
    co_await RealSeconds(kTimeToRead);
    EneShow();
}

void GuideTextForTeamTips::OnFrame() {
    const auto touches = Input::Current().Touches();
    if (canClick && !touches.empty() && touches[0].phase == TouchPhase::Began) EneShow();
}

// Removes the tips before calling EndAction, because EndAction may begin a step that shows new tips.
void GuideTextForTeamTips::EneShow() {
    const auto ended = std::exchange(EndAction, nullptr);
    Owner().DestroyNow();
    ended();
}
