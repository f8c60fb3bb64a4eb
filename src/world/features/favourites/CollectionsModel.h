#pragma once
#include "net/BaseModel.h"

// The player's favourite places on the map, keyed by their tiles.
class CollectionsModel : public BaseModel {
public:
    using Favourite = Ref<Msg::WorldFavorite>;
    static constexpr int kMax = 50;

    int Collections() const { return static_cast<int>(collections.size()); }
    Favourite GetCollection(const Msg::WPoint& point) const;
    Favourite GetCollection(int key) const;
    const std::vector<int>& GetCollectionTypes(Msg::FavoriteType type) { return collectionTypes[type]; }

    // ---- Requests. If the server accepts an addition, a change or the deletion of a single favourite,
    // EventName::WorldCollectUpdate is sent.
    void OnGetCollectList(int serverId);
    void OnCollectionAdd(const Msg::WPoint& point, const std::string& name, Msg::FavoriteType type);
    void OnCollectionUpdate(const Msg::WPoint& point, const std::string& name, Msg::FavoriteType type);
    void OnCollectionDelete(const Msg::WPoint& point);
    static void OnCollectionDeleteList(const std::vector<Ref<Msg::WPoint>>& points);

private:
    void InitCollections(const Msg::S2CWorldFavoriteGet& answer);
    void InitCollection(const Favourite& favorite);
    void ClearCollections();
    void DeleteCollection(int key);
    void UpdateCollections(const Msg::WPoint& point, const std::string& name, Msg::FavoriteType type);
    void SortTypeList(Msg::FavoriteType type, int key);

    std::map<int, Favourite> collections;
    // Keys of the favourites, in the order in which they are shown.
    std::map<Msg::FavoriteType, std::vector<int>> collectionTypes;
};
