/*
 * Shows the heroes of a combo by their relation to the team that the player is putting together.
 * StandingOf works out this relation for each kind of team, and both the rows with a button and
 * the portraits with marks derive their state from it. A tap on a row's button hands the hero on
 * to the march or to event handlers, and then runs the callback from Init.
 */
#include "hero/roster/combos/HeroComboItems.h"

#include "city/bag/BagModel.h"
#include "city/bag/ShowItemInfoTips.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenEventManager.h"
#include "gds/ItemNew.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/roster/HeroWidgets.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(HeroComboForceItem)
BIND(HeroComboSingleItem, label_name, face, btn_go, OnClickGo)
BIND(HeroComboGroupHead, icon_head, icon_bg, icon_busy, icon_comp, OnClick)

namespace {

// The relation between a hero and a team.
struct Standing {
    bool isOpen = false;  // whether the player has such a team at the moment, so that heroes can be added to it
    bool isChosen = false, isBusy = false;
};

// The team being put together counts as chosen, not as busy. In a march, a hero with
// TeamStatus_March and index 2 is chosen; with index -1, the same hero is busy.
Standing StandingOf(int heroId, HeroComboSource source) {
    const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    // A hero whom the player doesn't own counts as idle, and so is never busy.
    const TeamStatus status = hero ? hero->teamStatus : TeamStatus_Idle;
    const auto isInMarch = [&] { return WorldMarchContainer::Instance()->GetHeroIndexById(heroId) >= 0; };
    if (source == HeroComboSource::pve) return {true, Model<ChapterModel>()->IsSelectedForHeroId(heroId), false};
    if (source == HeroComboSource::pvp)
        return {true, isInMarch(), (status == TeamStatus_March || status == TeamStatus_Guard) && !isInMarch()};
    const auto wall = Model<BuildingInfoModel>()->GetBridgeInfo();
    // HeroComboSource::none also ends here. Its standing is not open, which hides the button in a
    // row.
    if (source != HeroComboSource::def || !wall || wall->DefenceHeroIds.empty()) return {};
    return {true, std::ranges::count(wall->DefenceHeroIds, heroId) > 0, status == TeamStatus_March && !isInMarch()};
}

}  // namespace

void HeroComboForceItem::Init(int heroId) { ChangeData(mIndex, Model<HeroModel>()->GetHeroDataForId(heroId)); }

void HeroComboSingleItem::Init(int id, HeroComboSource team, Delegate<void()> gone) {
    heroId = id;
    source = team;
    cb = std::move(gone);
    const auto hero = Model<HeroModel>()->GetHeroDataForId(id);
    label_name->SetText(hero ? hero->GetHeroName() : "");
    if (face) face->SetItem(0, hero);
    const Standing standing = StandingOf(id, source);
    if (btn_go)
        btn_go->SetActive(hero && hero->IsHaveHero && standing.isOpen && !standing.isChosen && !standing.isBusy);
}

void HeroComboSingleItem::OnClickGo() {
    if (source == HeroComboSource::pve) OvrenEventManager::SendMessage(EventName::HeroComboOneKeyGo, heroId);
    if (source == HeroComboSource::pvp) {
        auto& march = *WorldMarchContainer::Instance();
        march.SetHeroId(march.GetFirstEmptyHeroIndex(), heroId);
    }
    if (source == HeroComboSource::pvp || source == HeroComboSource::def)
        OvrenEventManager::SendMessage(EventName::MarchHero_Select, Model<HeroModel>()->GetHeroDataForId(heroId));
    // Runs last, because the callback may close the list that contains this row, as
    // HeroComboTips::Close does.
    cb();
}

void ShowComboHeroes(const std::vector<Handle<HeroComboSingleItem>>& rows, const std::vector<int32_t>& heroIds,
                     HeroComboSource source, const Delegate<void()>& gone) {
    ShowFirst(rows, static_cast<int>(heroIds.size()));
    // With three rows and two heroes, the third row is hidden and not initialised. Heroes beyond
    // the last row are left out.
    for (size_t i = 0; i < std::min(rows.size(), heroIds.size()); ++i) rows[i]->Init(heroIds[i], source, gone);
}

void HeroComboGroupHead::Init(int heroId, HeroComboSource source) {
    protoHero = HeroNewManager::Instance()->GetDataByID(heroId);
    BagModel::SetItemIcon(icon_head, protoHero->GetHeroCardItemId());
    BagModel::GetQualityIcon(protoHero->GetQuality(), icon_bg);
    // A hero whom the player doesn't own is gray.
    UIManager::SetImageGray(icon_head, !Model<HeroModel>()->GetOwnHeroDataForId(heroId));
    const Standing standing = StandingOf(heroId, source);
    icon_comp->SetActive(standing.isChosen);
    icon_busy->SetActive(standing.isBusy);
}

void HeroComboGroupHead::OnClick() {
    const auto request = ShowItemTipsEntity::At(*icon_head->Owner().Rect(), {}, Word(protoHero->GetHeroName()));
    request->ShowType = ShowType::NoItemIcon;
    request->clickEvent = MaskClickEvent;
    ShowItemInfoTips::Show(request);
}
