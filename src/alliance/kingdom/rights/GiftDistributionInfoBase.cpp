/*
 * Lists the kinds of gifts that can be handed out, with their contents and the number left. The
 * page takes the gift records from PlanetBattleModel::CurProtectorRight, which must be set before
 * it opens. Each record goes to a cell, which looks up the gift's name and contents in the game
 * tables. The cell keeps the record itself, so when Update_GrantGfitState arrives it just reads
 * the count again.
 */
#include "alliance/kingdom/rights/GiftDistributionInfoBase.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "core/OvrenEventManager.h"
#include "events/shop/tabs/ShopGiftCell.h"
#include "gds/Drop.h"
#include "gds/ItemNew.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(GiftDistributionInfoBase, scroll)
BIND(GiftDistributionItem, nameText, countText, grantButton, scroll, SelectPlayer)

void GiftDistributionInfoBase::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    InitGift();
}

void GiftDistributionInfoBase::InitGift() {
    auto gifts = Model<PlanetBattleModel>()->CurProtectorRight->gift;
    // Sorts a copy, so the model's own order stays as it is; the copied entries still refer to the
    // shared records.
    std::ranges::stable_sort(gifts, {}, [](const auto& gift) { return gift->id; });
    FillCells(scroll, gifts);
}

void GiftDistributionItem::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Update_GrantGfitState, this, &GiftDistributionItem::GrantGfitState);
}

void GiftDistributionItem::ChangeData(int, const Value& item) {
    const int before = castleGfit ? castleGfit->id : 0;
    castleGfit = item.Maybe<Ref<Msg::CastleGift>>();
    if (!castleGfit) return;
    // A cell that gets the same gift again keeps its contents list as it stands until it is
    // refilled below.
    if (castleGfit->id != before) scroll->ClearCells();
    UpdateGiftCount();
    const auto pack = ItemNewManager::Instance()->GetDataByID(castleGfit->id);
    if (!pack) return;
    const auto& effects = pack->GetEffect();
    // The second number of the item's first effect is the drop group: effects {{4, 120}} give
    // group 120. Without that number, group 0 is looked up.
    InitDropItems(!effects.empty() && effects[0].size() > 1 ? effects[0][1] : 0);
    nameText->SetText(Word(pack->GetName()));
}

void GiftDistributionItem::UpdateGiftCount() {
    const bool isUsedUp = castleGfit->count < 1;
    countText->SetText(isUsedUp ? Word("UI.AlreadyIssued") : Word("UI.RemainingGiftPackage", {castleGfit->count}));
    // Passing true greys the button out, so it is the used-up state that goes in here.
    UIManager::SetButtonInteractableWithGray(grantButton, isUsedUp);
}

// Shows the contents of the gift: the rows of the table Drop with this group. An item with several entries is shown
// once, with the count of the first.
void GiftDistributionItem::InitDropItems(int dropGroup) {
    std::vector<Ref<GiftShopNumber>> lines;
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != dropGroup) continue;
        for (size_t i = 0; i < drop->GetDropIds().size(); ++i) {
            const int item = drop->GetDropIds()[i];
            // Item ids {5, 7, 5} with counts {1, 2, 3} give two lines: 5 with count 1 and 7 with
            // count 2.
            if (std::ranges::none_of(lines, [item](const auto& line) { return line->id == item; }))
                lines.push_back(MakeRef(GiftShopNumber{.id = item, .num = drop->GetDropNums().at(i)}));
        }
    }
    FillCells(scroll, lines);
}

void GiftDistributionItem::SelectPlayer() { UIManager::OpenMenuUI(UIName::UI_KingsGift, {0, castleGfit->id}); }

void GiftDistributionItem::GrantGfitState(const Value& giftId) {
    // The event carries the id of one gift, so cells with another gift, or with none yet, ignore
    // it.
    if (castleGfit && castleGfit->id == giftId.As<int>()) UpdateGiftCount();
}
