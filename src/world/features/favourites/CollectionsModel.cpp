/*
 * Mirrors the player's favourites from the server in two structures that must agree: `collections`
 * maps a tile's key to its favourite, and collectionTypes lists these keys by type and once more
 * under All. An addition, a change or a single deletion alters them only when the server's answer
 * has state 0. InitCollection, DeleteCollection and UpdateCollections keep both structures in
 * step, and EventName::WorldCollectUpdate tells listeners to read them again.
 */
#include "world/features/favourites/CollectionsModel.h"

#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "net/ServerRequests.h"
#include "protocol/RouteName.h"
#include "world/map/MapGridManager.h"

CollectionsModel::Favourite CollectionsModel::GetCollection(const Msg::WPoint& point) const {
    return GetCollection(MapGridManager::GridPoint2Key(point));
}

CollectionsModel::Favourite CollectionsModel::GetCollection(int key) const {
    const auto found = collections.find(key);
    return found == collections.end() ? nullptr : found->second;
}

// ---- Requests ----

void CollectionsModel::OnGetCollectList(int serverId) {
    FetchFromServer<Msg::S2CWorldFavoriteGet>(
        {RouteName::WorldFavoriteGet, Msg::C2SWorldFavoriteGet{.serverId = serverId}},
        {this, [this](const auto& answer) { InitCollections(*answer); }},
        /*isBlock=*/false);
}

void CollectionsModel::OnCollectionAdd(const Msg::WPoint& point, const std::string& name, Msg::FavoriteType type) {
    const auto favorite = MakeRef(Msg::WorldFavorite{.point = MakeRef<Msg::WPoint>(point), .name = name, .type = type});
    const auto answered = [this, favorite](const Msg::S2CWorldFavorite& answer) {
        if (answer.state != 0) return;
        InitCollection(favorite);
        OvrenEventManager::SendMessage(EventName::WorldCollectUpdate);
        // From 51 favourites on, the first key in the All list is dropped from this model. The key
        // is copied into the parameter before DeleteCollection erases it from that same list.
        if (Collections() > kMax) DeleteCollection(GetCollectionTypes(Msg::FavoriteType::All).front());
    };
    SendUnlessPending<Msg::S2CWorldFavorite>(*favorite, {this, answered},
                                             /*isBlock=*/false);
}

void CollectionsModel::OnCollectionUpdate(const Msg::WPoint& point, const std::string& name, Msg::FavoriteType type) {
    const auto favorite = GetCollection(point);
    if (!favorite) return;
    // Copies the arguments, because the references may have ended when the answer arrives.
    // UpdateCollections looks the favourite up again, as it may have been deleted meanwhile.
    const auto answered = [=, this](const Msg::S2CWorldFavorite& answer) {
        if (answer.state == 0) UpdateCollections(point, name, type);
    };
    SendUnlessPending<Msg::S2CWorldFavorite>(
        {RouteName::WorldFavoriteUpdate,
         Msg::C2SWorldFavoriteUpdate{.point = favorite->point, .name = name, .type = type}},
        {this, answered},
        /*isBlock=*/false);
}

void CollectionsModel::OnCollectionDelete(const Msg::WPoint& point) {
    const auto answered = [this, point](const Msg::S2CWorldFavoriteDelete& answer) {
        if (answer.state != 0) return;
        // Must precede the message: a listener such as CollectionMono looks the tile up again when
        // it gets the message.
        DeleteCollection(MapGridManager::GridPoint2Key(point));
        OvrenEventManager::SendMessage(EventName::WorldCollectUpdate);
    };
    SendUnlessPending<Msg::S2CWorldFavoriteDelete>(
        {RouteName::WorldFavoriteDelete, Msg::C2SWorldFavoriteDelete{.point = MakeRef<Msg::WPoint>(point)}},
        {this, answered}, /*isBlock=*/false);
}

void CollectionsModel::OnCollectionDeleteList(const std::vector<Ref<Msg::WPoint>>& points) {
    SendUnlessPending<Msg::S2CWorldFavoriteDeleteMe>(
        {RouteName::WorldFavoriteDeleteMe, Msg::C2SWorldFavoriteDeleteMe{.point = points}}, {}, /*isBlock=*/false);
}

// ---- The lists ----

void CollectionsModel::InitCollections(const Msg::S2CWorldFavoriteGet& answer) {
    ClearCollections();
    for (const auto& favorite : answer.favorite) InitCollection(favorite);
}

void CollectionsModel::ClearCollections() {
    collections.clear();
    collectionTypes.clear();
}

void CollectionsModel::InitCollection(const Favourite& favorite) {
    const int key = MapGridManager::GridPoint2Key(favorite->point);
    // A tile has one favourite at most. Removing an earlier one also takes its key out of the list
    // of its old type, where it would otherwise remain.
    DeleteCollection(key);
    // Must come before SortTypeList, which reads the time of `key` through collections.at() and
    // would throw.
    collections[key] = favorite;
    // A favourite of type All would otherwise get its key into the All list twice.
    if (favorite->type != Msg::FavoriteType::All) SortTypeList(favorite->type, key);
    SortTypeList(Msg::FavoriteType::All, key);
}

void CollectionsModel::DeleteCollection(int key) {
    for (auto& [type, keys] : collectionTypes) std::erase(keys, key);
    collections.erase(key);
}

void CollectionsModel::UpdateCollections(const Msg::WPoint& point, const std::string& name, Msg::FavoriteType type) {
    const int key = MapGridManager::GridPoint2Key(point);
    const auto favorite = GetCollection(key);
    if (!favorite) return;
    favorite->name = name;
    if (favorite->type != type) {
        // The old type is needed to find the list, so favorite->type changes last.
        std::erase(collectionTypes[favorite->type], key);
        SortTypeList(type, key);
        favorite->type = type;
    }
    OvrenEventManager::SendMessage(EventName::WorldCollectUpdate);
}

// Doesn't sort the whole list, in spite of its name. Inserts the favourite's key before that of the last older
// favourite in the list; if none is older, at the end.
void CollectionsModel::SortTypeList(Msg::FavoriteType type, int key) {
    // With times 30, 20, 10 in the list, a key with time 25 goes before 10, which gives 30, 20,
    // 25, 10. A key with time 5 goes to the end.
    auto& keys = collectionTypes[type];
    const auto older = std::find_if(keys.rbegin(), keys.rend(),
                                    [&](int other) { return collections.at(other)->time < collections.at(key)->time; });
    // older.base() points one past the found element, so std::prev() gives the element itself.
    keys.insert(older == keys.rend() ? keys.end() : std::prev(older.base()), key);
}
