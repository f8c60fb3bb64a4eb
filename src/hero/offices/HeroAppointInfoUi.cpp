/*
 * Lets the player pick a hero for an office, compares the pick with the hero to be replaced, and
 * sends the new seating to the server. InitUIData has HeroModel build the candidate lists,
 * ShowInfo stores the chosen cell and hero and fills the panels, and Change leads to Appoint, with
 * a confirmation first if the hero holds an office. OnAppointed then closes the window.
 */
#include "hero/offices/HeroAppointInfoUi.h"

#include "gds/HeroOfficial.h"
#include "hero/offices/AppointAttributeBase.h"
#include "hero/offices/OfficeRecords.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroItemBaseInfoShow.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(HeroAppointChooseCellInfo, HeroInfoShow)
BIND(AppointHeroPanel, portrait, attributes, skills)
BIND(HeroAppointInfoUi, LoopScroll, changePanel, addPanel, oldPanel, selectPanel, shortage, Change)

void HeroAppointChooseCellInfo::ChangeData(int index, const Value& item) {
    // This comes first because GetHeroData reads the hero back from HeroInfoShow.
    HeroInfoShow->SetItem(index, item);
    ShowOrHideTip(Model<HeroModel>()->IsHadOfficial(GetHeroData()->heroId));
    isCanApp = Model<HeroModel>()->IsCanAppoint(GetHeroData()->heroId);
    BaseItemDataCanSelect::ChangeData(index, item);
}

Ref<HeroData> HeroAppointChooseCellInfo::GetHeroData() const { return HeroInfoShow->GetHeroData(); }

void AppointHeroPanel::Show(const Ovren::GDS::HeroOfficial& office, const Ref<HeroData>& hero,
                            const Ref<HeroData>& replaced) {
    Owner().SetActive(true);
    portrait->SetItem(0, hero);
    portrait->SetQuality(1);
    // The third parameter is the value of the hero to be replaced, or -1 if there is none.
    attributes.at(0)->Init({office.GetEffect1Type(), HeroModel::GetAttribute1Ratio(office, *hero),
                            replaced ? HeroModel::GetAttribute1Ratio(office, *replaced) : -1});
    attributes.at(1)->Init({office.GetEffect2Type(), HeroModel::GetAttribute2Ratio(office, *hero),
                            replaced ? HeroModel::GetAttribute2Ratio(office, *replaced) : -1});
    const auto his = HeroModel::GetAppointSkillAttributeList(office, *hero);
    const auto before =
        replaced ? HeroModel::GetAppointSkillAttributeList(office, *replaced) : std::vector<AppointAttributeData>();
    // Cells beyond the hero's effects are hidden: with 3 cells and 2 effects, the last one goes
    // off. An effect with no counterpart in `before` gets an empty value as its second parameter.
    for (size_t i = 0; i < skills.size(); ++i) {
        if (i >= his.size())
            skills[i]->Owner().SetActive(false);
        else
            skills[i]->Init({MakeRef<AppointAttributeData>(his[i]),
                             i < before.size() ? Value(MakeRef<AppointAttributeData>(before[i])) : Value()});
    }
}

void HeroAppointInfoUi::InitUIData(const Values& parameters) {
    const auto heroes = Model<HeroModel>();
    official = parameters[0].As<Ref<Ovren::GDS::HeroOfficial>>();
    // A null oldHeroData means a free seat. ShowInfo and Appoint use it to choose between adding
    // and replacing.
    if (parameters[1]) oldHeroData = parameters[1].As<Ref<HeroData>>();
    addPanel->Owner().SetActive(false);
    changePanel->SetActive(false);
    LoopScroll->RegisterHandler({this, &HeroAppointInfoUi::ShowInfo});
    // Must run before the list is filled, because the cells ask IsCanAppoint, which reads the
    // lists that are built here.
    heroes->InitAppointHeroDataList(*official, /*isForUi=*/false);
    FillCells(LoopScroll, heroes->AppointHeroDatas);
    for (const auto& hint : shortage) hint->SetActive(heroes->CanAppointHeroDatas.empty());
}

void HeroAppointInfoUi::ShowInfo(Handle<BaseItemData> data) {
    const auto cell = Cast<HeroAppointChooseCellInfo>(data);
    // Cells are reused while the list scrolls, so `info` may show another hero by now. herodata
    // keeps the actual choice, and the two are compared before the cell is selected again.
    if (!cell->IsCanAppoint()) {
        cell->CancleSelectItem();
        // The list has selected the tapped cell, whose hero isn't available. So the cell of the chosen hero is selected
        // again.
        if (info && info->GetHeroData() == herodata) info->SelectItem();
        return UIManager::ShowNoticeByLangueKey("Tips.HeroAppointed");
    }
    // The old cell is deselected first, so that a second tap on the same cell leaves it selected.
    if (info) info->CancleSelectItem();
    info = cell;
    cell->SelectItem();
    herodata = cell->GetHeroData();
    if (!oldHeroData) return addPanel->Show(*official, herodata, nullptr);
    changePanel->SetActive(true);
    // The present hero is shown without a comparison; only the panel of the new hero compares the
    // two.
    oldPanel->Show(*official, oldHeroData, nullptr);
    selectPanel->Show(*official, herodata, oldHeroData);
}

void HeroAppointInfoUi::Change() {
    if (!herodata) return;
    // The cell's state dates from its last fill, so whether the hero holds an office is asked
    // again here.
    if (!Model<HeroModel>()->IsHadOfficial(herodata->heroId)) return Appoint();
    UIManager::OpenConfirmPopupUI(
        {Word("Tips.CommissionReplacement"), 0, Word("Btn.AppointChange"), Word("Title.HeroAppoint")},
        {this, &HeroAppointInfoUi::Appoint});
}

void HeroAppointInfoUi::Appoint() {
    // The request carries the whole seating of the office, so it starts from the current record.
    // If 12 is replaced by 20 in {11, 12}, it sends {11, 20}; for a free seat it sends {11, 12,
    // 20}.
    const auto record = Model<HeroModel>()->GetOfficialDataByOffId(official->GetID());
    std::vector<int> seating = record ? record->Heros : std::vector<int>();
    if (oldHeroData && !seating.empty())
        std::ranges::replace(seating, oldHeroData->heroId, herodata->heroId);
    else
        seating.push_back(herodata->heroId);
    Model<HeroModel>()->AppointHeroC2S(official->GetID(), seating, {this, &HeroAppointInfoUi::OnAppointed});
}

Handle<BaseItemData> HeroAppointInfoUi::GetCellObject(const Value& heroId) {
    constexpr int kBefore = 2;  // number of cells that stay visible before the hero's cell
    if (!LoopScroll->Owner().IsActive()) return nullptr;
    const Values& heroes = LoopScroll->GetCurDataList();
    const auto found = std::ranges::find_if(
        heroes, [&](const Value& hero) { return hero.As<Ref<HeroData>>()->heroId == heroId.As<int>(); });
    // An unknown hero gives place 0, the first cell.
    const int place = found == heroes.end() ? 0 : static_cast<int>(found - heroes.begin());
    // The list creates cells only around the visible part, so it is refilled to bring the hero's
    // cell into being. Place 5 makes the list start at 3; places 0 to 2 need no refill.
    if (place > kBefore) LoopScroll->RefillCells(place - kBefore);
    const auto cell = LoopScroll->GetCellPositionForIndex(place);
    return cell ? cell->GetComponent<HeroAppointChooseCellInfo>() : nullptr;
}
