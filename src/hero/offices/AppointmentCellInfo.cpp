/*
 * Fills the list cells that show an office: its texts, its current effects, and a row of seats
 * that are taken, free or locked. ChangeData stores the office and calls RefreshData, which can
 * also run alone and reads the office's record and seat count afresh from HeroModel. Taps on a
 * seat go back through the stored actions to ChangeHero, or through Cancle to a dismissal request.
 */
#include "hero/offices/AppointmentCellInfo.h"

#include "gds/HeroOfficial.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

BIND(AppointmentCellHeroInfo, seatedGo, emptyGo, lockedGo, UnlockText, UnlockTips, Add, Change, Cancle)
BIND(AppointmentCellInfo, OfficeName, OfficeDesc, EffectText, LockObj, LoopScroll, HeroInfos)

void AppointmentCellHeroInfo::InitData(int index, const Ref<HeroData>& hero, Action action,
                                       Ref<Ovren::GDS::HeroOfficial> heroOfficial) {
    SetItem(index, hero);
    heroOfficialData = std::move(heroOfficial);
    haveAction = std::move(action);
    ShowPanel(seatedGo);
}

void AppointmentCellHeroInfo::SetEmety() {
    // The cell is reused for other states, so an earlier hero must go: Add passes mHeroData on,
    // and a free seat must pass null.
    mHeroData = nullptr;
    haveAction = {};
    ShowPanel(emptyGo);
}

void AppointmentCellHeroInfo::SetLocked(int level) {
    lockLevel = level;
    ShowPanel(lockedGo);
    UnlockText->SetText(Word("UI.ShipUnlockLevel", {level}));
}

void AppointmentCellHeroInfo::ShowPanel(const Handle<SceneObject>& shown) {
    for (const auto& panel : {seatedGo, emptyGo, lockedGo}) panel->SetActive(panel == shown);
}

void AppointmentCellHeroInfo::UnlockTips() { UIManager::ShowNoticeByLangueKey("UI.ShipUnlockLevel", {lockLevel}); }

void AppointmentCellHeroInfo::Cancle() {
    if (!mHeroData) return;
    // The seat changes only with the server's next list. Until then, another tap must not dismiss the hero again.
    const auto dismissed = [self = Handle(this), hero = mHeroData](const Msg::Result&) {
        // The seat may show another hero by the time this runs; that hero must stay.
        if (self && self->mHeroData == hero) self->mHeroData = nullptr;
    };
    Model<HeroModel>()->CancleHeroOfficials(heroOfficialData->GetID(), mHeroData->heroId, dismissed);
}

void AppointmentCellInfo::ChangeData(int, const Value& item) {
    const auto office = item.As<Ref<Ovren::GDS::HeroOfficial>>();
    // std::exchange stores the new office and returns the old one, so the effect list is cleared
    // only if the cell changes to another office.
    if (std::exchange(heroOfficial, office) != office) LoopScroll->ClearCells();
    OfficeName->SetText(Word(heroOfficial->GetName()));
    OfficeDesc->SetText(Word(heroOfficial->GetDesc()));
    RefreshData();
}

void AppointmentCellInfo::RefreshData() {
    const auto heroes = Model<HeroModel>();
    const auto record = heroes->GetOfficialDataByOffId(heroOfficial->GetID());
    const int seats = HeroModel::GetSeatCount(*heroOfficial),
              taken = record ? static_cast<int>(record->Heros.size()) : 0;
    LoopScroll->Owner().SetActive(taken > 0);
    // The record can be read here because `taken` above 0 implies that it exists.
    if (taken > 0) FillCells(LoopScroll, record->Effects);
    LockObj->SetActive(taken == 0);
    EffectText->SetText(Word(heroOfficial->GetUnappointDesc()));

    const HeroItemBaseInfoShow::Action choose{this, &AppointmentCellInfo::ChangeHero};
    // Hero i of the record sits in seat i. With 3 open seats and 1 hero, seat 0 is taken, seats 1
    // and 2 are free, and the rest are locked.
    for (int i = 0; i < std::ssize(HeroInfos); ++i) {
        AppointmentCellHeroInfo& seat = *HeroInfos[i];
        seat.SetEmetyAction(choose);
        if (i >= seats)
            seat.SetLocked(GetUnlockLevel(i, heroOfficial->GetNum()));
        else if (i < taken)
            seat.InitData(i, heroes->GetOwnHeroDataForId(record->Heros[i]), choose, heroOfficial);
        else
            seat.SetEmety();
    }
}

// Finds the first level whose seat count exceeds the index. With {0, 1, 1, 2}, seat 1 needs a
// count of 2, which the fourth entry reaches, so the result is 4.
int AppointmentCellInfo::GetUnlockLevel(int heroIndex, const std::vector<int32_t>& ints) {
    const auto enough = std::ranges::find_if(ints, [=](int seats) { return heroIndex < seats; });
    return enough == ints.end() ? 999 : static_cast<int>(enough - ints.begin()) + 1;
}

void AppointmentCellInfo::ChangeHero(Ref<HeroData> seated) {
    UIManager::OpenPopupByName(UIName::UI_HeroAppoint_win, {heroOfficial, seated});
}
