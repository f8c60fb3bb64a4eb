/*
 * Lets the player load resources for another city, and shows what arrives after tax, what stays
 * and how long the trip takes. A row checks a new amount against the remaining capacity, writes it
 * to the shared WorldMarchContainer and calls UpdateResouceDetail. That method calculates the
 * totals again from the container, which is therefore the one source for the texts and the button.
 * OnTransport closes the window and sends the load.
 */
#include "world/marches/dispatch/TransportMarchUiInfo.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "core/OvrenUtils.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/DropType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"

BIND(TransMaterialCell, icon, nameText)
BIND(TransportMarchUiInfo, transMaterials, resource, ownResource, taxText, nameText, receiverText, timeText, loadText,
     marchBtn, OnTransport)

namespace {

// Rows count from 0 and resource types from 1, so row 0 shows type 1.
int64_t OwnedOfRow(int index) { return Model<ResourceModel>()->GetResourceForType(index + 1); }

}  // namespace

void TransMaterialCell::ChangeData(int index, const Value&) {
    icon->SetSprite(ResourceModel::GetResourceSprite(index + 1));
    nameText->SetText(ResourceModel::GetResourceName(ObjectTypeResource, index + 1));
    resourceCount = 0;
    // The row offers no more than the player owns, and no more than the fixed limit for a
    // transport.
    ShowCount(std::min<int64_t>(OwnedOfRow(index), WorldMarchContainer::kMaxResources));
}

int64_t TransMaterialCell::SetResourceCount(int64_t count) {
    // This row's load is added back, because the remaining capacity already excludes it. With 300
    // loaded here and 200 left, up to 500 is accepted; 600 returns 500 and changes nothing.
    const int64_t allowed = resourceCount + WorldMarchContainer::Instance()->RemainResource();
    if (allowed < count) return allowed;
    Store(count);
    return kTaken;
}

void TransMaterialCell::Store(int64_t count) {
    resourceCount = count;
    // Must come before the handler, because UpdateResouceDetail reads the amounts from the
    // container and not from the row.
    WorldMarchContainer::Instance()->SetResouce(mIndex, count);
    handlerItemData(this);
}

void TransportMarchUiInfo::InitUIData(const Values& parameters) {
    if (!parameters[0].Is<Ref<Msg::WorldNodeData>>()) return;
    NodeData = parameters[0].As<Ref<Msg::WorldNodeData>>();
    WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    draft.InitResouce(*NodeData->point);
    updateOwner();
    // The lower of the two levels decides which resources can be sent: a ship of level 12 and a
    // city of level 8 give 8. A ship level below 1 counts as 1.
    const int lowerLevel = std::min(std::max(Model<BuildingInfoModel>()->GetShipLevel(), 1), NodeData->level);
    for (int index = 0; const auto& row : transMaterials) {
        row->Owner().SetActive(ResourceModel::GetResourceOpenByLev(index + 1, lowerLevel));
        row->handlerItemData = {this, &TransportMarchUiInfo::UpdateResouceDetail};
        row->SetItem(index++, {});
    }
    // curTax is the part that arrives, not the part taken: 0.9 is shown as 10%. The format drops
    // trailing zeros and tiny rounding errors.
    taxText->SetText(fmt::format("{:g}%", (1 - draft.curTax) * 100));
    nameText->SetText(NodeData->name);
    receiverText->SetText(LocalizationMgr::GetTextForKey("UI.PlayerGetRescource", {NodeData->name}));
    UpdateTime();
    // Fills in the totals for the empty load. The cell isn't read, so null will do.
    UpdateResouceDetail(nullptr);
}

void TransportMarchUiInfo::UpdateTime() {
    const auto& player = Model<PlayerInfoModel>()->GetPlayerInfo();
    // Without the player's position there is no distance, and the time text stays as it is.
    if (!player || !player->point) return;
    const int plain = OvrenUtils::GetDefaultTimeInTwoPoint(*player->point, *NodeData->point,
                                                           ServerConfigManager::Instance()->GetIntiTransSpeed());
    const int seconds =
        Model<EffectModel>()->GetMarchTime(static_cast<float>(plain), MarchRules::kShortest, MarchRules::Ordinary);
    timeText->SetText(
        OvrenUtils::GetTimeString(MarchRules::Magnify(seconds, MarchRules::Ordinary), OvrenUtils::kAllUnits));
}

void TransportMarchUiInfo::updateOwner() {
    for (int index = 0; const auto& kept : ownResource)
        kept->SetText(OvrenUtils::GetSymbolForNumber(OwnedOfRow(index++)));
}

void TransportMarchUiInfo::UpdateResouceDetail(Handle<BaseItemData>) {
    WorldMarchContainer& draft = *WorldMarchContainer::Instance();
    // Adds up the rows from zero instead of applying the last change, so the total can't drift
    // from the amounts in the container.
    draft.CurResource = 0;
    for (int index = 0; index < std::ssize(resource); ++index) {
        const int64_t loaded = draft.GetResource(index, false);
        draft.CurResource += static_cast<int>(loaded);
        resource[index]->SetText(OvrenUtils::GetSymbolForNumber(draft.GetResource(index, true)));
        // The player's stock can fall below the loaded amount while the window is open; the text
        // then shows 0 instead of a negative number.
        ownResource.at(index)->SetText(
            OvrenUtils::GetSymbolForNumber(std::max<int64_t>(OwnedOfRow(index) - loaded, 0)));
    }
    // Needs the finished sum, and must run before the lines below read the load after tax.
    draft.SetCurResource();
    loadText->SetText(OvrenUtils::OutOf(draft.CurResourceWithTax, draft.ResourceTotalWithTax));
    UIManager::SetButtonInteractable(marchBtn, draft.CurResourceWithTax != 0);
}

void TransportMarchUiInfo::OnTransport() {
    CloseImmediate(false);
    // The window closes in either case, but a march without a target or a load isn't sent.
    // CurResource is the sum from the last UpdateResouceDetail.
    if (NodeData && WorldMarchContainer::Instance()->CurResource > 0) WorldMarchContainer::Instance()->OnWorldMarch();
}
