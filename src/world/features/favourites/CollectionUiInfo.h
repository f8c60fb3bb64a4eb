#pragma once
#include "engine/controls/InputField.h"
#include "social/chat/ChatData.h"
#include "ui/windows/BaseUI.h"

// Asks the player in which channel of the chat to share the place, then calls `share` with this channel.
void AskWhereToShare(const std::string& name, int x, int y, const Delegate<void(ChatChannelType::Id)>& share);
void SharePlace(ChatChannelType::Id channel, const Msg::MsgContentPoint& place);

// The window that names a place and stores it as a favourite. Parameter: a Ref<Msg::WorldNodeData>, or a
// Ref<Msg::WPoint> for an empty tile. With a Ref<Msg::WorldFavorite>, the window changes this favourite.
class CollectionUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnToggleClick(int type);
    void OnClickCollect();
    void OnChangeMessage();
    void OnClickShare();
    void ShareToChat(ChatChannelType::Id channel);

private:
    BOUND(CollectionUiInfo)
    void ShowCollectionInfo(const Ref<Msg::WorldNodeData>& node);
    void ShowCollectionInof(const Msg::WPoint& point);
    void ShowChangeCollection(const Ref<Msg::WorldFavorite>& kept);
    void ShowPlace(const Msg::WPoint& point, const std::string& name);

    Handle<Text> titleText, coordinateText;
    Handle<InputField> markInput;
    std::vector<Handle<Toggle>> toggles;  // a toggle for each kind of favourite
    Handle<SceneObject> collectionGo, changeGo;

    Ref<Msg::WPoint> curPoint;         // tile of a new favourite
    Ref<Msg::WorldNodeData> nodeData;  // node on the tile of a new favourite; nothing for an empty tile
    Ref<Msg::WorldFavorite> favorite;  // the favourite that is being changed
    Msg::FavoriteType favoriteType = Msg::FavoriteType::Favorite;
    std::string pointName;
};
