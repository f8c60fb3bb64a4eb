#include "tests/support/Pupil.h"

#include "app/App.h"
#include "battle/screen/Battle.h"
#include "battle/screen/BattleLander.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "battle/screen/SkillItem.h"
#include "battle/screen/UseSkill.h"
#include "core/OvrenUtils.h"
#include "engine/input/Input.h"
#include "engine/input/TouchRouter.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/opening/OpeningAnimationManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "hero/campaign/ChapterModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

bool Pupil::IsLed() { return OpeningAnimationManager::Instance() || GuideManager::IsInNewPlayerGuide(); }

int Pupil::Step() {
    if (const auto& opening = OpeningAnimationManager::Instance()) return std::max(0, opening->CurrentId());
    return GuideManager::IsInNewPlayerGuide() ? UIManager::GetGuideManager()->CurFteStep : 0;
}

bool Pupil::Act() {
    return UIManager::Instance() && (Agree() || ReadOn() || FollowHand() || GoIntoBattle() || Fight());
}

void Pupil::Look() {
    const int step = Step();
    game_.Wait(0.5);
    if (beforeTouch && step == Step()) beforeTouch();
}

bool Pupil::Agree() {
    if (game_.TopWindow() != UIName::UI_ConfirmPopup) return false;
    for (const char* button : {"normalGroup", "costGroup"}) {  // its text names what it does
        if (!game_.Sees(button)) continue;
        game_.Tap(button);
        game_.Wait(0.5);
        return true;
    }
    return false;
}

bool Pupil::ReadOn() {
    if (!SceneObject::FindComponent<ExpeditionPlotUI>()) return false;
    Look();
    if (SceneObject::FindComponent<ExpeditionPlotUI>()) game_.Tap(Screen::Size() / 2.0f);
    game_.Wait(0.3);  // after its last line it fades
    return true;
}

bool Pupil::FollowHand() {
    const auto finger = [] { return SceneObject::FindComponent<GuideTextDisplayUI>(); };
    const auto moving = [] { return SceneObject::FindComponent<MoveHandAnimationLogic>(); };
    if (!finger() && !moving()) return false;
    Look();
    if (const auto slider = moving() ? moving()->GetComponentInParents<Slider>() : nullptr) {
        const auto corners = slider->Owner().Rect()->WorldCorners();
        game_.Drag(Vector2(corners[0] + corners[1]) / 2.0f + Vector2(14, 0), Vector2(corners[2] + corners[3]) / 2.0f);
    } else if (finger() && moving() && Clock::TimeScale() == 0) {
        game_.Drag(Vector2(finger()->Owner().Position()), Screen::Size() / 2.0f);
    } else if (finger()) {
        game_.Tap(Vector2(finger()->Owner().Position()));
    }
    return true;
}

bool Pupil::GoIntoBattle() {
    const std::string window = game_.TopWindow();
    // The hand chooses the first hero. Then the others join by themselves.
    constexpr int kTeam = 3;
    if (IsLed() && (window != UIName::UI_ExpeditionChooseHero || Model<ChapterModel>()->GetSelectHeroCount() < kTeam))
        return false;
    for (const auto& [name, button] :
         {std::pair(UIName::UI_ExpeditionDetail, "challengeBtn"), {UIName::UI_ExpeditionChooseHero, "ovrenBtn"}}) {
        if (window != name) continue;
        Look();
        if (game_.TopWindow() != window) return true;  // the battle has begun meanwhile
        game_.Tap(button);
        for (int tries = 0; tries < 20 && game_.TopWindow() == window; ++tries) game_.Wait(0.5);
        return true;
    }
    return false;
}

bool Pupil::Fight() {
    const auto battle = Cast<Battle>(UIManager::GetCurrentUI());
    if (!battle || IsLed()) return false;
    // The victory that ends a chapter has another title.
    if (game_.Sees(Word("Battle.Victory")) || game_.Sees(Word("Battle.GoOn"))) {
        Look();
        if (game_.Sees(Word("Battle.GoOn"))) game_.Tap(Word("Battle.GoOn"));  // the back key leaves it, too
        return true;
    }
    if (game_.Sees(Word("Battle.Defeat")) && game_.Sees(Word("Battle.Again"))) {  // the cards lie below
        if (!TouchRouter::IsOn()) return false;                                   // it has only just appeared
        Look();
        game_.Tap(Word("Battle.Again"));
        return true;
    }
    for (const auto* cards : {&battle->TitanBattleLanders(), &battle->HeroBattleLanders(), &battle->SoliderLanders()})
        for (const auto& card : *cards)
            if (card && card->Candown->IsActiveInScene()) {
                game_.Tap(Vector2(OvrenUtils::GetCenterPosition(*card->Owner().Rect())));
                return true;
            }
    for (const auto& card : battle->HeroBattleLanders())
        if (card && card->Skill->useSkill && card->Skill->useSkill->IsEnoughEnergy) {
            game_.Tap(Vector2(card->Skill->Owner().Position()));
            return true;
        }
    return false;
}

// Connections are made in real time, so only the time in the game counts.
void Pupil::FollowUntil(const std::function<bool()>& isSo, std::string_view what) {
    constexpr double kLongest = 900;
    const auto realEnd = std::chrono::steady_clock::now() + std::chrono::minutes(10);
    for (double spent = 0; !isSo();) {
        if (spent > kLongest || std::chrono::steady_clock::now() > realEnd)
            throw PlayError(
                fmt::format("step {} does not lead to {}. On the screen: {}", Step(), what, game_.Describe()));
        const double before = Clock::RealTime();
        if (!Act()) game_.Step();
        if (App::GetGameMode() != GameMode::StartLoading) spent += std::max(0.0, Clock::RealTime() - before);
    }
}

void Pupil::FollowUntilStep(int id) {
    FollowUntil([id] { return Step() == id; }, fmt::format("step {}", id));
}

void Pupil::FinishTutorial() {
    FollowUntil([] { return UIManager::Instance() && !Model<PlayerInfoModel>()->GetFTE(); }, "the tutorial's end");
}
