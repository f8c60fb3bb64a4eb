/*
 * Decides whether a hero can join or gain a star, and slides a hint with his picture in or out.
 * ShowTip keeps the hero's data in heroData, which CloseIfOver later compares with the model's
 * data and ShowHeroInfo uses for its id. The slides share slide_, and the delayed CloseWhenSeen is
 * cancelled before it is set anew.
 */
#include "hero/roster/CanGetHeroTip.h"

#include "core/OvrenEventManager.h"
#include "core/PlayerPreferenceData.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(CanGetHeroTip, Icon, Quality, desc, ShowHeroInfo)

namespace {
constexpr double kShowTime = 10;
constexpr float kSlideTime = 0.2f;
constexpr float kAway = 1200;  // distance between the hidden and the visible place, in canvas units
}  // namespace

void CanGetHeroTip::OnCreate() {
    // Read before a slide moves the object; later the value could be a place on the way.
    restPlace_ = Owner().LocalPosition().x;
    OvrenEventManager::RegisterMessage(EventName::Refresh_ItemAwardSum, this, &CanGetHeroTip::CloseIfOver);
}

void CanGetHeroTip::CloseIfOver() {
    const auto hero = Owner().IsActive() && heroData ? Model<HeroModel>()->GetHeroDataForId(heroData->heroId) : nullptr;
    if (hero && (hero->IsHaveHero != heroData->IsHaveHero || hero->star != heroData->star)) Close();
}

float CanGetHeroTip::HiddenPlace() const { return restPlace_ - kAway; }

void CanGetHeroTip::ShowTip(int heroId) {
    const auto heroes = Model<HeroModel>();
    const auto hero = heroes->GetHeroDataForId(heroId);
    if (!hero) return;
    const bool isPossible = hero->IsHaveHero ? heroes->IsCanUpStar(*hero) : heroes->IsCanCallHero(*hero);
    // The hero of the second day's gift joins without a call.
    const bool isGift = !hero->IsHaveHero && heroId == ServerConfigManager::Instance()->GetSecondDayLandingShow();
    // CanShowUpStarTips comes last, so it isn't asked about a hero who fails the other tests.
    if (!isPossible || isGift || !PlayerPreferenceData::CanShowUpStarTips(heroId, hero->star)) return Close();

    heroData = hero;
    Icon->SetSprite(hero->GetIcon());
    Quality->SetSprite(HeroModel::GetHeroQulityIcon(hero->GetRarity()));
    desc->SetText(LocalizationMgr::GetTextForKey(hero->IsHaveHero ? "UI.CanUpStar" : "UI.CanGetHero",
                                                 {hero->GetHeroNameWithQuality()}));
    // A hint that is still visible, even one sliding out, goes on from where it is instead of
    // jumping left.
    if (!Owner().IsActive()) Owner().SetLocalPosition({HiddenPlace(), Owner().LocalPosition().y, 0});
    Owner().SetActive(true);
    // A slide-out that went on would deactivate the hint at its end.
    slide_.Kill();
    slide_ = Tweener::MoveLocalX(&Owner(), restPlace_, kSlideTime);
    CancelCall(&CanGetHeroTip::CloseWhenSeen);
    CallAfter(kSlideTime + kShowTime, &CanGetHeroTip::CloseWhenSeen);
}

// Closes the hint if the main screen is on top. Otherwise the player can't see the hint, so it stays open and this
// function is called again later.
void CanGetHeroTip::CloseWhenSeen() {
    if (UIManager::CurrentUI()) return Close();
    CallAfter(kShowTime, &CanGetHeroTip::CloseWhenSeen);
}

void CanGetHeroTip::Close() {
    // Cancelled even if the hint is hidden, so that no old call closes a later hint early.
    CancelCall(&CanGetHeroTip::CloseWhenSeen);
    if (!Owner().IsActive()) return;
    slide_.Kill();
    slide_ =
        Tweener::MoveLocalX(&Owner(), HiddenPlace(), kSlideTime).OnComplete(this, [this] { Owner().SetActive(false); });
}

void CanGetHeroTip::ShowHeroInfo() {
    Close();
    Model<HeroModel>()->GetViewListHeroDatasByDuty(0);
    // Close leaves heroData set, so the id is still there.
    UIManager::OpenPopupByName(UIName::UI_HeroInfo, {Model<HeroModel>()->GetHeroDataForId(heroData->heroId)});
}
