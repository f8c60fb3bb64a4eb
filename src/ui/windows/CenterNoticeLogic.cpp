#include "ui/windows/CenterNoticeLogic.h"

BIND(CenterNoticeLogic, lines, m_News, m_NewsObject)

namespace {
// In real seconds: how long the notices stay after the latest one, and how often that is checked.
constexpr double kShownTime = 2, kCheckInterval = 0.2;
constexpr float kDistance = 16;  // from the upper edge of the screen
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

// Moves the notices to the top of the screen, or below the headline of a great moment.
void CenterNoticeLogic::PlaceLines() {
    const auto headline = Owner().Parent()->FindInside("headline", /*inactiveToo=*/false);
    const float top = Owner().Rect()->LocalRect().Top();
    const float distance =
        headline ? top - Owner().PointToLocal(headline->Position()).y + headline->Rect()->Height() / 2 : kDistance;
    lines->PlaceAtEdge(Axis::Vertical, distance, lines->Height());
}

void CenterNoticeLogic::ShowLines() {
    for (size_t i = 0; i < m_NewsObject.size(); ++i) {
        const bool isUsed = i < NoticeList.size();
        m_NewsObject[i]->SetActive(isUsed);
        if (isUsed) m_News[i]->SetText(NoticeList[i]);
    }
}

Routine CenterNoticeLogic::HideLater() {
    const double shownAt = Clock::RealTime();
    while (Clock::RealTime() - shownAt <= kShownTime) co_await RealSeconds(kCheckInterval);
    HideAll();
}

void CenterNoticeLogic::HideAll() {
    NoticeList.clear();
    ShowLines();
}
