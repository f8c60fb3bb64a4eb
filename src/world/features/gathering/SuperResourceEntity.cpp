/*
 * Draws a great deposit on the world map and labels it. The entity takes its model from the
 * CollectPoint table and colours its ring by the node's `state`, while the label picks its bubble
 * by `collectFlag`, so the two can show different relations. kGreatDeposits ties both classes to
 * the World_SuperResource type. On an update, the entity colours the ring again and reloads the
 * model.
 */
#include "world/features/gathering/SuperResourceEntity.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/entities/EntityKind.h"

BIND(SuperResourceHUD, flagImage, nameText, levText)

static const EntityKind kGreatDeposits =
    EntityKind::For<SuperResourceEntity>({GameDataType::World_SuperResource}, "SuperResourceHUD");

void SuperResourceEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    const auto collect = CollectPointManager::Instance()->GetDataByID(node->cid);
    // No model is configured here for an unknown cid. LoadModel returns early while modelConfig is
    // empty, so the node doesn't cause a failure there.
    if (!collect) return OvrenDebug::Log(fmt::format("Resource  model not exist:{}", node->cid));
    SetModelConfig(collect->GetMapModel());
}

void SuperResourceEntity::ReLoadModel() {
    OvrenEntity::ReLoadModel();
    LoadModel();
}

void SuperResourceEntity::LoadModel() {
    if (!modelConfig) return;
    // An exhausted deposit has a model of its own. That is why UpdateData reloads the model:
    // rssExhaustion may have changed with the new node.
    OvrenEntity::LoadModel(NodeData->rssExhaustion ? modelConfig->GetModelNew() : modelConfig->GetModel(),
                           AssetManager::Art_WorldResource_Path);
}

void SuperResourceEntity::SetHUDInfo() {
    OvrenEntity::SetHUDInfo();
    SetBgEffectColor();
}

void SuperResourceEntity::UpdateData(const Ref<Msg::WorldNodeData>& node, bool) {
    OvrenEntity::UpdateData(node, false);
    SetBgEffectColor();
    ReLoadModel();
}

void SuperResourceEntity::SetBgEffectColor() {
    constexpr int kOwn = 2, kAllied = 4;  // values of the node's `state`
    // 2 gives Self and 4 gives Ally; any other value, such as 3, gives None.
    const auto relation = NodeData->state == kOwn      ? AllianceRelationState::Self
                          : NodeData->state == kAllied ? AllianceRelationState::Ally
                                                       : AllianceRelationState::None;
    OvrenEntity::SetBgEffectColor(OvrenUtils::ChangeLineColor(relation, kRingAlpha));
}

void SuperResourceHUD::InitData(const Ref<Msg::WorldNodeData>& node) {
    if (const auto row = CollectPointManager::Instance()->GetDataByID(node->cid))
        SetPlayerInfo(Word(row->GetName()), node->level);
    state = kOthers;  // the label may still have the state of the deposit that used it before
    UpdateData(node);
}

void SuperResourceHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    flagImage->Owner().SetActive(node->collectFlag != kNobody);
    // Returns before `state` is overwritten. If the flag goes from 3 to 0, the bubble disappears
    // but `state` remains 3, so UseConfigColor still returns true.
    if (node->collectFlag == kNobody) return;
    state = node->collectFlag;
    SetFlag(state == kOthers   ? "Main_bubble_Resource_Others"
            : state == kAllies ? "Main_bubble_Resource_Alliance"
                               : "Main_bubble_Resource");
}

void SuperResourceHUD::SetPlayerInfo(const std::string& name, int level) {
    nameText->SetText(name);
    levText->SetText(std::to_string(level));
}

void SuperResourceHUD::SetFlag(std::string_view icon) {
    flagImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, AssetManager::Atlas_Common));
}
