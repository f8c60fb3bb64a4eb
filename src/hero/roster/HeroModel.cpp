/*
 * Keeps the player's heroes in ownHeros and the others in unownHeros, and derives sorted lists
 * from them. A full list from the server rebuilds both maps and a single record updates one hero;
 * both paths end in OnSortHeroList, which renews ownHeroIds before it notifies the windows. The
 * lists for windows are snapshots: GetViewListHeroDatasByDuty must run before functions that use
 * an index in them, whereas lookups by id read the current maps.
 */
#include "hero/roster/HeroModel.h"

#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "ui/windows/MainUiButton.h"

namespace {

void Sort(HeroModel::Heroes& heroes) {
    // CompareTo has to be a consistent strict order, as the sort requires.
    std::ranges::sort(heroes, [](const auto& a, const auto& b) { return a->CompareTo(*b) < 0; });
}

HeroModel::Heroes WithDuty(const OrderedMap<int, HeroModel::Hero>& all, int duty) {
    HeroModel::Heroes heroes;
    for (const auto& [id, hero] : all)
        if (duty < 1 || hero->GetDuty() == duty) heroes.push_back(hero);
    Sort(heroes);
    return heroes;
}

// Returns the hero's object from `known` if the server's record hasn't changed, otherwise a new object. So windows only
// need to refresh heroes who have changed.
HeroModel::Hero AsKnown(const OrderedMap<int, HeroModel::Hero>& known, const Ref<Msg::Hero>& hero) {
    const HeroModel::Hero* before = known.Find(hero->heroId);
    return before && *(*before)->Hero == *hero ? *before : MakeRef<HeroData>(hero);
}

HeroModel::Hero Around(const HeroModel::Heroes& heroes, int index) {
    if (heroes.empty()) return nullptr;
    // Doesn't count on past the end: in a list of five, the indices 5 and 7 both give the first
    // hero, and -1 and -3 both the last.
    return index < 0 ? heroes.back() : index >= std::ssize(heroes) ? heroes.front() : heroes[index];
}

// Returns the hero's index, or -1 if the hero isn't in the list.
int PlaceAmong(const HeroModel::Heroes& heroes, int heroId) {
    const auto found = std::ranges::find(heroes, heroId, &HeroData::heroId);
    return found == heroes.end() ? -1 : static_cast<int>(found - heroes.begin());
}

}  // namespace

void HeroModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&HeroModel::ReceiveHeroMsg);
    RegisterWebSocketHandler(&HeroModel::ReceiveRecuitInfoMsg);
    RegisterWebSocketHandler(&HeroModel::UpdateHeroMsg);
    RegisterWebSocketHandler(&HeroModel::ReceiveArchaeologysMsg);
    RegisterWebSocketHandler(&HeroModel::InitHeroOfficialsList);
    RegisterWebSocketHandler(&HeroModel::ReceiveASecondDayLoginReward);
    MainUiButton::SetCounter(MainButtonType::Hero, {this, &HeroModel::GetReminderCount});
}

void HeroModel::ReceiveHeroMsg(const Ref<Msg::HeroInfo>& info) {
    heroInfo = info;
    // Sets the old map aside, so that AsKnown can reuse unchanged objects while ownHeros is filled
    // anew. Heroes who are missing in the new list drop out.
    const auto before = std::exchange(ownHeros, {});
    for (const auto& hero : info->heros) TakeIn(AsKnown(before, hero));
    // Must follow the loop: AddOwnHero skips heroes whom the model already knows, so ownHeros has
    // to be complete.
    InitUnownHero();
    OnSortHeroList();
}

// Adds a hero of the player. Heroes who are missing in the tables are left out: without names, pictures and skills they
// can't be used until the tables are updated.
void HeroModel::TakeIn(const Hero& hero) {
    if (hero->gdsHero) ownHeros.Set(hero->heroId, hero);
}

void HeroModel::InitUnownHero() {
    unownHeros.clear();
    for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict())
        if (row->GetIsPlayer()) AddOwnHero(id, 0);
}

void HeroModel::AddOwnHero(int heroId, int count) {
    // A hero who has just joined starts with level 1 and one star, unlike the initial data below.
    if (count < 0) return Expect(heroId, nullptr, [](Msg::Hero& hero) { hero.level = hero.star = 1; });
    if (!GetHeroDataForId(heroId))
        unownHeros.Set(heroId, MakeRef<HeroData>(MakeRef(Msg::Hero{.heroId = heroId}), /*isOwned=*/false));
}

void HeroModel::UpStarOwnHero(int heroId) {
    if (const Hero hero = GetOwnHeroDataForId(heroId)) Expect(heroId, hero, [](Msg::Hero& grown) { ++grown.star; });
}

void HeroModel::UpdateHeroMsg(const Ref<Msg::Hero>& hero) {
    TakeIn(AsKnown(ownHeros, hero));
    // GetHeroDataForId looks into unownHeros first, so an entry left there would hide the record
    // that has just arrived.
    unownHeros.Remove(hero->heroId);
    OnSortHeroList();
}

void HeroModel::OnSortHeroList() {
    ownHeroIds.clear();
    // The ids must be ready before NotifyUI, because windows may read them as they refresh.
    for (const Hero& hero : GetOwnHeroDatasByDuty(0)) ownHeroIds.push_back(hero->heroId);
    NotifyUI();
    ShowTispOnBuild();
}

void HeroModel::Remind() { OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum); }

void HeroModel::ShowTispOnBuild() const {
    // Without a BuildingInfoModel there is no block to name, so nothing is sent.
    if (const auto city = Model<BuildingInfoModel>())
        OvrenEventManager::SendMessage(EventName::RefreshBuildTips, city->GetBlockIdByType(BuildType::AdventurerBase));
}

// ---- Lists of heroes

HeroModel::Hero HeroModel::GetOwnHeroDataForId(int heroId) const {
    const Hero* hero = ownHeros.Find(heroId);
    return hero ? *hero : nullptr;
}

HeroModel::Hero HeroModel::GetHeroDataForId(int heroId) const {
    const Hero* hero = unownHeros.Find(heroId);
    return hero ? *hero : GetOwnHeroDataForId(heroId);
}

HeroModel::Heroes HeroModel::GetOwnHeroDatasByDuty(int duty) const { return WithDuty(ownHeros, duty); }
HeroModel::Heroes HeroModel::GetUnownHeroDatasByDuty(int duty) const { return WithDuty(unownHeros, duty); }

void HeroModel::GetViewListHeroDatasByDuty(int duty) {
    // Until the server's list has arrived, fills unownHeros from the tables, so that there are
    // heroes to show.
    if (!heroInfo) InitUnownHero();
    curDuty = duty;
    heroDatasUp.clear();
    heroDatasLow.clear();
    HeroDatas = GetOwnHeroDatasByDuty(duty);
    UnownHeroDatas = GetUnownHeroDatasByDuty(duty);
    // Heroes who can join now stand before the player's own in the upper list. With two of them,
    // the first of HeroDatas has index 2 in heroDatasUp, so indices of the two lists aren't
    // interchangeable.
    for (const Hero& hero : UnownHeroDatas) (IsCanCallHero(*hero) ? heroDatasUp : heroDatasLow).push_back(hero);
    heroDatasUp.insert(heroDatasUp.end(), HeroDatas.begin(), HeroDatas.end());
}

HeroModel::Hero HeroModel::GetDutyOwnHeroDataByIndex(int index) const {
    OvrenDebug::Log(fmt::format("HeroDatasUp.count:{}", heroDatasUp.size()));
    return Around(heroDatasUp, index);
}

HeroModel::Hero HeroModel::GetDutyUnownHeroDataByIndex(int index) const {
    OvrenDebug::Log(fmt::format("HeroDatasLow.count:{}", heroDatasLow.size()));
    return Around(heroDatasLow, index);
}

// Takes the neighbour's id from the snapshot but the record from the maps, because the hero may
// have grown since. From the last of five heroes, an offset of 1 gives index 5 and so the first
// hero.
HeroModel::Hero HeroModel::GetHeroBeside(int heroId, int offset) const {
    if (const int place = PlaceAmong(heroDatasUp, heroId); place >= 0)
        return GetHeroDataForId(GetDutyOwnHeroDataByIndex(place + offset)->heroId);
    if (const int place = PlaceAmong(heroDatasLow, heroId); place >= 0)
        return GetHeroDataForId(GetDutyUnownHeroDataByIndex(place + offset)->heroId);
    return GetHeroDataForId(heroId);
}

HeroModel::Hero HeroModel::GetUnownHeroDataForId(int heroId) const {
    const Hero* hero = unownHeros.Find(heroId);
    return hero ? *hero : nullptr;
}

int HeroModel::GetHeroIdForIndex(int index) const {
    std::vector<int> ids = ownHeroIds;
    for (const auto& [id, hero] : unownHeros) ids.push_back(id);
    // Sorts just the appended ids and leaves the player's heroes in list order: own ids 7, 3 and
    // others 9, 5 become 7, 3, 5, 9, so index 2 gives hero 5.
    std::sort(ids.begin() + std::ssize(ownHeroIds), ids.end());
    return index >= 0 && index < std::ssize(ids) ? ids[index] : 0;
}

HeroModel::Hero HeroModel::GetDutyHeroDataByIndex(int index) const {
    if (index < 0 || index >= GetDutyHeroDataCount()) return nullptr;
    // With four heroes in HeroDatas, index 6 means UnownHeroDatas[2].
    return index < std::ssize(HeroDatas) ? HeroDatas[index] : UnownHeroDatas[index - HeroDatas.size()];
}

int HeroModel::GetHeroIndexFromId(const HeroData& hero) const {
    const int own = PlaceAmong(HeroDatas, hero.heroId);
    return own >= 0 ? own : static_cast<int>(HeroDatas.size()) + PlaceAmong(UnownHeroDatas, hero.heroId);
}

int HeroModel::GetOwnHeroIndexFromId(const HeroData& hero) const {
    return std::max(0, PlaceAmong(HeroDatas, hero.heroId));
}

int HeroModel::GetUnownHeroIndexFromId(const HeroData& hero) const {
    return std::max(0, PlaceAmong(UnownHeroDatas, hero.heroId));
}

int HeroModel::GetGariisonEffectById(int effectId) const {
    // Uses find, since operator[] would add an entry for each unknown effect and can't be used in
    // a const function.
    const auto found = GarrisonDic.find(effectId);
    return found == GarrisonDic.end() ? 0 : found->second;
}

void HeroModel::AskInHall(const RoutedRequest& request, Agreed agreed, Action refused) {
    // Captures copies of the delegates, because the answer may arrive after this function has
    // returned.
    SendUnlessPending(request, {this, [=, this](const Msg::Result& answer) {
                                    if (answer.errorCode != 0) {
                                        OvrenUtils::ErrorCodeShow(answer.errorCode);
                                        return refused();
                                    }
                                    // Runs before the bubble is refreshed, so that the bubble can
                                    // reflect what the action has changed.
                                    agreed(answer);
                                    ShowTispOnBuild();
                                }});
}
