#include "ui/windows/CenterNoticeLogic.h"

#include "engine/input/Input.h"
#include "ui/windows/UIManager.h"

BIND(CenterNoticeLogic, lines, m_News, m_NewsObject)

namespace {
// In real seconds: how long the notices stay after the latest one, and how often that is checked.
constexpr double kShownTime = 2, kCheckInterval = 0.2;
constexpr double kAnswersTap = 1;  // real seconds after a tap in which a notice is taken for the answer to it
constexpr float kDistance = 16;    // between the notices and what is above them: a headline, a clock or the edge

// Returns the headline of the great moment on the screen; nothing if there is none.
Handle<SceneObject> FindHeadline() {
    return UIManager::Instance()->Owner().FindInside("headline", /*inactiveToo=*/false);
}

// Returns what the notices must leave visible at the top of the screen: a headline, or the clock of a battle.
Handle<SceneObject> FindWhatStaysVisible() {
    const auto headline = FindHeadline();
    return headline ? headline : UIManager::Instance()->Owner().FindInside("clock", /*inactiveToo=*/false);
}
}  // namespace

void CenterNoticeLogic::ShowUiNotice(const Values& pars) {
    PlayEnterAnimation();
    InitUIData(pars);
}

void CenterNoticeLogic::InitUIData(const Values& parameters) {
    Owner().SetLastSibling();
    const Value& notice = parameters[0];
    if (!notice.Is<std::string>() || notice.As<std::string>().empty()) return;
    std::erase(NoticeList, notice.As<std::string>());  // a notice that is still shown isn't shown twice
    NoticeList.push_back(notice.As<std::string>());
    if (NoticeList.size() > m_News.size()) NoticeList.erase(NoticeList.begin());
    PlaceLines();
    ShowLines();
    StopRoutine(hiding_);
    hiding_ = StartRoutine(HideLater());
}

// Moves the notices to the top of the screen, or below what must stay visible there.
void CenterNoticeLogic::PlaceLines() {
    const auto above = FindWhatStaysVisible();
    const float top = Owner().Rect()->LocalRect().Top();
    const float end = above ? top - Owner().PointToLocal(above->Position()).y - above->Rect()->LocalRect().y : 0;
    lines->PlaceAtEdge(Axis::Vertical, std::max(end, 0.f) + kDistance, lines->Height());
}

void CenterNoticeLogic::ShowLines() {
    for (size_t i = 0; i < m_NewsObject.size(); ++i) {
        const bool isUsed = i < NoticeList.size();
        m_NewsObject[i]->SetActive(isUsed);
        if (isUsed) m_News[i]->SetText(NoticeList[i]);
    }
}

// Hides the notices after a while. News waits until a great moment is over. Only the answer to a tap on that moment is
// shown at once, below the headline.
Routine CenterNoticeLogic::HideLater() {
    const bool isAnswer = FindHeadline() && Input::Current().RestTime() <= kAnswersTap;
    double shownAt = Clock::RealTime();
    while (Clock::RealTime() - shownAt <= kShownTime) {
        if (!isAnswer && FindHeadline()) {
            lines->Owner().SetActive(false);
            while (FindHeadline()) co_await RealSeconds(kCheckInterval);
            PlaceLines();
            shownAt = Clock::RealTime();
        }
        lines->Owner().SetActive(true);
        co_await RealSeconds(kCheckInterval);
    }
    HideAll();
}

void CenterNoticeLogic::HideAll() {
    NoticeList.clear();
    ShowLines();
}
