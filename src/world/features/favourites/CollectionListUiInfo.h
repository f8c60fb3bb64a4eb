#pragma once
#include "social/chat/ChatData.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"

// A list cell that shows a place: a favourite, or a building or deposit of the alliance.
class CollectionCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void InitData(const Ref<Msg::WorldFavorite>& kept);
    void InitResouceData(const Msg::AllianceResource& resource);
    void InitAllianceData(const Msg::AllianceBuilding& building);
    void SetButtonEnable(bool gray);

    void OnChangeMessage();
    void OnDelete();
    void OnMoveTo();
    void OnShare();
    void ShareToChat(ChatChannelType::Id channel);

private:
    BOUND(CollectionCell)
    void ShowPlace(const Msg::WPoint& point, const std::string& name, const std::string& icon, const char* atlas);

    Handle<Text> nameText, posText;
    Handle<Image> typeImage;
    Handle<Button> deleteButton, editorButton;
    // The favourite that the cell shows; nothing for a building or deposit of the alliance.
    Ref<Msg::WorldFavorite> favorite;
    std::string placeName_;
    int PointX = 0, PointY = 0;
};

// The window that lists the player's favourites, with a tab for each kind. A last tab lists the alliance's buildings
// and deposits.
class CollectionListUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnCollectionTypeSelect(int type);

private:
    BOUND(CollectionListUiInfo)
    void OnListUpdate();
    void OnUpdateScroll(int type);
    void RequestAllianceResource();
    void Refresh();
    void ShowPlaces(const Values& places, std::string_view keyWhenEmpty);

    Handle<LoopScrollRect> listScrollRect;
    std::vector<Handle<Toggle>> toggles;
    Handle<Text> numText, emptyText;
    Handle<SceneObject> emptyGo;
    int curFavoriteType = 0;  // the selected tab
};
