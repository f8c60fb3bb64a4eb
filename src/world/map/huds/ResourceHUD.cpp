/*
 * Fills a deposit's label from the node's data. The level is written once in InitData, while
 * UpdateData derives the bubble from the node's user id each time it runs. With a user id of 0,
 * the bubble's object is switched off and its sprite stays as it was.
 */
#include "world/map/huds/ResourceHUD.h"

#include "content/AssetManager.h"

BIND(ResourceHUD, flagImage, levText)

static const char* GathererBubble(AllianceRelationState gatherer) {
    switch (gatherer) {
        case AllianceRelationState::Self: return "Main_bubble_Resource";
        case AllianceRelationState::Ally: return "Main_bubble_Resource_Alliance";
        case AllianceRelationState::Union: return "Main_bubble_Resource_Friends";
        case AllianceRelationState::Enemy: return "Main_bubble_Resource_Enemy";
        default: return "Main_bubble_Resource_Others";
    }
}

void ResourceHUD::InitData(const Ref<Msg::WorldNodeData>& node) {
    SetLevel(node->level);
    UpdateData(node);
}

void ResourceHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    const bool isTaken = node->userId != 0;
    // Self also stands for a free deposit, so UseConfigColor returns true both there and where the
    // player's own march gathers.
    state = isTaken ? OvrenUtils::GetRelationState(node) : AllianceRelationState::Self;
    flagImage->Owner().SetActive(isTaken);
    if (isTaken) SetFlag(GathererBubble(state));
}

void ResourceHUD::SetLevel(int level) { levText->SetText(std::to_string(level)); }

void ResourceHUD::SetFlag(std::string_view name) {
    flagImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_Common));
}
