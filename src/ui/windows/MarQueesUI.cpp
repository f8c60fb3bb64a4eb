#include "ui/windows/MarQueesUI.h"

#include "core/AppState.h"
#include "core/OvrenEventManager.h"
#include "engine/text/DisplayOrder.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(MarQueesUI, marQueesTxt, uiGo, rootGo, beginX, leftX, speed)

namespace {
constexpr double kOpeningTime = 0.4;  // seconds until the text begins to move
constexpr double kReadingTime = 2;    // seconds, once the whole text is there

// Returns whether the text begins at its right end. ReadingLevels returns nothing for a text without right-to-left
// letters.
bool BeginsAtRight(const std::string& text) {
    return LocalizationMgr::IsRightToLeft() &&
           !engine::ReadingLevels(engine::ToUtf16(text), engine::TextDirection::RightToLeft).empty();
}
}  // namespace

void MarQueesUI::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::ShowMarQuees, this, &MarQueesUI::StarShowNotice);
    OvrenEventManager::RegisterMessage(EventName::ChangeScenes, this, &MarQueesUI::StarShowNotice);
    for (const auto event : {EventName::Open_UI, EventName::Close_UI})
        OvrenEventManager::RegisterMessage(event, this, &MarQueesUI::FollowWindows);
    rootGo->SetActive(false);
}

void MarQueesUI::OnStart() { UIManager::Instance()->onLeavingScene.Add(this, &MarQueesUI::Stop); }

void MarQueesUI::Stop() {
    if (isShowFlag && !IsCallPending(&MarQueesUI::ShowMarQuees)) {
        shownFor_ += Clock::GameTime() - startedAt_;
        if (shownFor_ >= marQueesTxt->PreferredWidth() / speed + kReadingTime) entity = nullptr;
    }
    isShowFlag = false;
    CancelCall(&MarQueesUI::ShowMarQuees);
    run_.Kill();
    rootGo->SetActive(false);
}

// Returns whether a window covers the main screen, for example the reveal of a new hero or a conversation.
static bool IsScreenCovered() { return UIManager::GetCurrentUI() && !UIManager::CurrentUI(); }

void MarQueesUI::FollowWindows() { IsScreenCovered() ? Stop() : StarShowNotice(); }

void MarQueesUI::StarShowNotice() {
    const GameMode mode = AppState::GetGameMode();
    if (isShowFlag || IsScreenCovered() || mode == GameMode::SwitchLoading || mode == GameMode::PVEBattle) return;
    isShowFlag = true;
    entity ? OpenStrip() : ShowAgain();
}

void MarQueesUI::ShowAgain() {
    entity = GetMarQueesEntity();
    shownFor_ = 0;
    if (entity) return OpenStrip();
    isShowFlag = false;
    Tweener::Scale(uiGo, Vector3(0, 0.2f, 0), 0.3f).OnComplete(this, [this] {
        if (!isShowFlag) rootGo->SetActive(false);
    });
}

void MarQueesUI::OpenStrip() {
    rootGo->SetActive(true);
    TweenSequence().Then(Tweener::Scale(uiGo, Vector3(1, 0.2f, 1), 0.2f)).Then(Tweener::Scale(uiGo, Vector3(1), 0.3f));
    CallAfter(kOpeningTime, &MarQueesUI::ShowMarQuees);
}

void MarQueesUI::ShowMarQuees() {
    marQueesTxt->SetText(entity->txt);
    startedAt_ = Clock::GameTime();
    const float width = marQueesTxt->PreferredWidth(), away = leftX - width;
    const float gone = std::min(static_cast<float>(shownFor_) * speed, beginX - away);
    // A text that begins at its right end runs to the right, so that its beginning is seen first.
    const bool runsRight = BeginsAtRight(entity->txt);
    marQueesTxt->GetRect().SetAnchoredPosition({runsRight ? away - beginX + gone : -gone, 0});
    run_ = Tweener::MoveLocalX(&marQueesTxt->Owner(), runsRight ? beginX : away, (beginX - away - gone) / speed)
               .SetEase(Ease::Linear)
               .OnComplete(this, &MarQueesUI::ShowAgain);
}
