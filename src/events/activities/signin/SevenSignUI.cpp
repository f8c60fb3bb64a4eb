#include "events/activities/signin/SevenSignUI.h"

#include "city/bag/BagModel.h"
#include "city/bag/ItemInfoDataCell.h"
#include "content/AssetManager.h"
#include "engine/canvas/GridLayout.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/signin/SevenSignModel.h"
#include "gds/HeroNew.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/DropType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(SevenSignUI, ArrireBtn, BestSixDay, SevenDay, SignEffect, SignImage, Desc, HavePreview, heroAnchor, Icon,
     maskManager, SignBtn)

namespace {

constexpr int kLastDay = 7, kWeeksOfMornings = 4;
constexpr double kMarkIsSeen = 1;  // seconds

ActivityRewards::Items GiftsOf(const Ovren::GDS::Sign& day) {
    ActivityRewards::Items items;
    for (const auto& award : day.GetSignAward())
        if (award.size() > 2)
            items.push_back(ItemInfoEntity::Of(Model<HeroModel>()->GetUsefulShard(award[1]), award[2]));
    return items;
}

}  // namespace

void SevenSignUI::InitUIData(const Values& /*parameters*/) {
    const auto state = Model<SevenSignModel>()->GetSignInfo();
    maskManager->ClearAllClickArea();
    ShowMarks(state->day, state->sign);
    for (const auto& day : SevenSignModel::GetSignListType(state->week)) {
        const auto gifts = GiftsOf(*day);
        const int number = day->GetSignDay();
        if (number == kLastDay) {
            ShowPreview(*day);
            ActivityRewards::Show(gifts, SevenDay, lastGifts_, maskManager);
        } else if (number >= 1 && number <= std::ssize(BestSixDay) && !gifts.empty()) {
            const auto& cell = BestSixDay[number - 1];
            cell->SetItem(number, gifts[0]);
            cell->MaskClickEvent = maskManager->GetClickEvent();
            maskManager->AddClickArea(cell->Owner().Rect());
        }
    }
    // Nerin has a sentence for each morning of the first week, which explains the gifts, and of the four weeks that
    // follow and then repeat. The last one stays when the gift has been taken.
    const int week = state->week > 1 ? 1 + (state->week - 2) % kWeeksOfMornings : 0;
    const int morning = week * kLastDay + state->day + (state->sign ? 0 : 1);
    Desc->SetText(Word(fmt::format("UI.SignReward.{}", morning)));
}

void SevenSignUI::ShowMarks(int signedDays, bool isTodaySigned) {
    for (int day = 0; const auto& mark : SignImage) mark->SetActive(day++ < signedDays);
    for (int day = 0; const auto& light : SignEffect) light->SetActive(day++ == signedDays && !isTodaySigned);
    UIManager::SetButtonInteractable(ArrireBtn, !isTodaySigned);
}

void SevenSignUI::ShowPreview(const Ovren::GDS::Sign& lastDay) {
    const auto& preview = lastDay.GetPreview();
    const bool isShown = (lastDay.GetWeek() == 1 || lastDay.GetWeek() == 8) && preview.size() > 1;
    HavePreview->SetActive(isShown);
    if (!isShown) {
        // The gifts take the preview's place: larger, and two in a row.
        constexpr float kLarger = 1.5f;
        SevenDay->GetComponent<GridLayout>()->SetConstraint(GridLayout::Constraint::Columns, 2);
        SevenDay->SetLocalScale(Vector3(kLarger));
        return;
    }
    Icon->Owner().SetActive(preview[0] == ObjectTypeItem);
    if (preview[0] == ObjectTypeItem) BagModel::SetItemIcon(Icon, preview[1]);

    const auto hero = preview[0] == ObjectTypeHero ? HeroNewManager::Instance()->GetDataByID(preview[1]) : nullptr;
    const std::string figure = hero ? hero->GetSkeletonName() : "";
    heroAnchor->SetActive(!figure.empty() && figure != "na");
    if (!heroAnchor->IsActive()) return;
    if (const auto look = AssetManager::Instance()->LoadPrefab(figure, AssetManager::UI_Spine_NPC_Path, ResourceTag))
        look->Instantiate(heroAnchor);
}

void SevenSignUI::SignBtn() {
    const auto before = Model<SevenSignModel>()->GetSignInfo();
    if (before->sign) return UIManager::ShowNotice(Word("Tips.CheckinReceived"));
    SendOrder(Msg::GetSignReward{}, [self = Handle(this)] {
        const auto state = Model<SevenSignModel>()->GetSignInfo();
        // Number of the gift that the player has just taken. If the push that confirms it hasn't arrived yet,
        // `state->day` is still the day of the previous gift.
        const int today = state->sign ? state->day : state->day + 1;
        if (self) {
            self->ShowMarks(today, true);
            self->CallAfter(kMarkIsSeen, &SevenSignUI::CloseUI);  // there is nothing more to do here today
        }
        ActivityModel::InitEventSquareTips();
        const auto days = SevenSignModel::GetSignListType(state->week);
        if (today >= 1 && today <= std::ssize(days)) UIManager::OpenRewardsTips(GiftsOf(*days[today - 1]));
    });
}

void SevenSignUI::OnDestroy() {
    BaseUI::OnDestroy();
    AssetManager::Instance()->ReleaseTag(ResourceTag);
}
