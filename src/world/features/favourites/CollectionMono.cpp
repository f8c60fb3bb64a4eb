#include "world/features/favourites/CollectionMono.h"

#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/favourites/CollectionsModel.h"

BIND(CollectionMono, collectionBg, ShareTo)

void CollectionMono::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::WorldCollectUpdate, this, &CollectionMono::UpdateCollection);
}

void CollectionMono::InitPoint(const Ref<Msg::WorldNodeData>& node) {
    NodeData = node;
    UpdateCollection();
}

void CollectionMono::UpdateCollection() {
    const bool isKept = NodeData && Model<CollectionsModel>()->GetCollection(*NodeData->point);
    collectionBg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
        isKept ? "Mail_deco_Favorite" : "Mail_deco_NoFavorite", AssetManager::Atlas_Common));
}

void CollectionMono::OfferToKeep(const Ref<Msg::WorldNodeData>& node) {
    if (!node) return;
    if (Model<CollectionsModel>()->GetCollection(*node->point))
        return UIManager::ShowNoticeByLangueKey("UI.PointHasCollected");
    UIManager::OpenMenuUI(UIName::UI_Collection, {node});
}
