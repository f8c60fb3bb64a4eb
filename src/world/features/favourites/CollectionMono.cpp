/*
 * Keeps a star image in step with CollectionsModel and starts the storing of a new favourite. The
 * star is redrawn when a node is set and on each EventName::WorldCollectUpdate. Both OfferToKeep
 * overloads go through Offer, which asks the model about the tile before it opens UI_Collection.
 */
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
    // The event can arrive before InitPoint has set a node; there is no tile to look up then.
    if (NodeData) ShowStar(collectionBg, *NodeData->point);
}

void CollectionMono::ShowStar(const Handle<Image>& star, const Msg::WPoint& place) {
    const bool isKept = bool(Model<CollectionsModel>()->GetCollection(place));
    star->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(
        isKept ? "Mail_deco_Favorite" : "Mail_deco_NoFavorite", AssetManager::Atlas_Common));
}

static void Offer(const Msg::WPoint& tile, const Value& place) {
    if (Model<CollectionsModel>()->GetCollection(tile)) return UIManager::ShowNoticeByLangueKey("UI.PointHasCollected");
    // Passes on the node or the tile itself, since the window picks its mode by the type of this
    // value.
    UIManager::OpenMenuUI(UIName::UI_Collection, {place});
}

void CollectionMono::OfferToKeep(const Ref<Msg::WorldNodeData>& node) {
    if (node) Offer(*node->point, node);
}

void CollectionMono::OfferToKeep(const Ref<Msg::WPoint>& emptyTile) { Offer(*emptyTile, emptyTile); }
