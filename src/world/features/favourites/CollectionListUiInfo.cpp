/*
 * Lists the player's favourite places by type, and the alliance's places on a tab of their own.
 * Favourites come straight from CollectionsModel, while alliance places are requested and shown
 * when Refresh is called. Both ways end in ShowPlaces, which puts records of different types into
 * one list; each CollectionCell then chooses its display by the record's type. The cell keeps the
 * tile and name, which its buttons use later.
 */
#include "world/features/favourites/CollectionListUiInfo.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenUtils.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueBuilding.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/features/favourites/CollectionUiInfo.h"
#include "world/features/favourites/CollectionsModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"

BIND(CollectionCell, nameText, posText, typeImage, deleteButton, editorButton, OnChangeMessage, OnDelete, OnMoveTo,
     OnShare)
BIND(CollectionListUiInfo, listScrollRect, toggles, numText, emptyText, emptyGo, OnCollectionTypeSelect)

static constexpr int kAlliancePlacesTab = 4;

// ---- The list ----

void CollectionListUiInfo::InitUIData(const Values&) {
    // Registered on opening, so that changes to the favourites renew both the count and the rows.
    AddEventHandler(EventName::WorldCollectUpdate, &CollectionListUiInfo::OnListUpdate);
    toggles.front()->SetOn(true);
    OnListUpdate();
}

void CollectionListUiInfo::OnListUpdate() {
    const int count = Model<CollectionsModel>()->Collections();
    numText->SetText(OvrenUtils::OutOf(count, CollectionsModel::kMax));
    // On the alliance tab this call changes nothing, as favourites don't affect that list.
    OnUpdateScroll(curFavoriteType);
    if (count >= CollectionsModel::kMax) UIManager::ShowNoticeByLangueKey("UI.CollectionsIsFull");
}

void CollectionListUiInfo::OnCollectionTypeSelect(int type) {
    // The handler may also run for the tab that is being switched off; that call must not change
    // curFavoriteType.
    if (!toggles.at(type)->IsOn()) return;
    curFavoriteType = type;
    // Without this, the rows of the previous tab would stay visible while the alliance's places
    // are being fetched.
    listScrollRect->ClearCells();
    type == kAlliancePlacesTab ? RequestAllianceResource() : OnUpdateScroll(type);
}

void CollectionListUiInfo::OnUpdateScroll(int type) {
    // These places aren't in CollectionsModel, and tab 4 must not be cast to a FavoriteType below.
    // Refresh fills this tab instead.
    if (type == kAlliancePlacesTab) return;
    const auto model = Model<CollectionsModel>();
    Values places;
    // The index of a favourites tab doubles as the value of its FavoriteType, so the order of the
    // toggles has to match that enum.
    for (const int key : model->GetCollectionTypes(static_cast<Msg::FavoriteType>(type)))
        places.push_back(model->GetCollection(key));
    ShowPlaces(places, "UI.TagIsEmpty");
}

void CollectionListUiInfo::RequestAllianceResource() {
    Model<AllianceModel>()->GetAllianceBuilding({this, &CollectionListUiInfo::Refresh});
}

void CollectionListUiInfo::Refresh() {
    // The player may have changed tabs before the answer came; the alliance's places must not
    // replace the favourites then.
    if (curFavoriteType != kAlliancePlacesTab) return;
    const auto alliance = Model<AllianceModel>();
    // The order of the loops is the order of the rows: buildings, then deposits, then flags.
    Values places;
    for (const auto& building : alliance->FilterAllianceBuilding()) places.push_back(building);
    for (const auto& deposit : alliance->GetBuildingInfo().resources) places.push_back(deposit);
    for (const auto& flag : alliance->GetBuildingInfo().flags) places.push_back(flag);
    ShowPlaces(places, "UI.AllianceTabBuilding");
}

void CollectionListUiInfo::ShowPlaces(const Values& places, std::string_view keyWhenEmpty) {
    FillCells(listScrollRect, places);
    // The hint depends on this list alone, so an empty tab shows it even if other tabs have
    // places.
    emptyGo->SetActive(places.empty());
    emptyText->SetText(Word(keyWhenEmpty));
}

// ---- A row ----

void CollectionCell::ChangeData(int, const Value& item) {
    // Only InitData sets this again. Without the reset, a cell that showed a favourite before
    // would keep it while showing an alliance's place.
    favorite = nullptr;
    if (item.Is<Ref<Msg::WorldFavorite>>()) InitData(item.As<Ref<Msg::WorldFavorite>>());
    if (item.Is<Ref<Msg::AllianceResource>>()) InitResouceData(*item.As<Ref<Msg::AllianceResource>>());
    if (item.Is<Ref<Msg::AllianceBuilding>>()) InitAllianceData(*item.As<Ref<Msg::AllianceBuilding>>());
    // True means gray, despite the function's name: a row without a favourite has nothing to edit
    // or delete.
    SetButtonEnable(!favorite);
}

void CollectionCell::InitData(const Ref<Msg::WorldFavorite>& kept) {
    favorite = kept;
    // Types other than Friend and Enemy share the neutral icon.
    const char* icon = kept->type == Msg::FavoriteType::Friend  ? "UI_ico_Friendly"
                       : kept->type == Msg::FavoriteType::Enemy ? "UI_ico_Enemy"
                                                                : "UI_ico_Neutral";
    ShowPlace(*kept->point, kept->name, icon, AssetManager::Atlas_UI);
}

void CollectionCell::InitResouceData(const Msg::AllianceResource& resource) {
    const auto row = CollectPointManager::Instance()->GetDataByID(resource.id);
    // Without a table row the name stays empty, but the tile is still shown and can be visited or
    // shared.
    ShowPlace(*resource.point, row ? Word(row->GetName()) : "", "UI_ico_Neutral", AssetManager::Atlas_UI);
}

void CollectionCell::InitAllianceData(const Msg::AllianceBuilding& building) {
    const auto row = LeagueBuildingManager::Instance()->GetDataByID(building.id);
    // An unknown building has no icon of its own, so the neutral one is taken, and with it the
    // other atlas.
    if (!row) return ShowPlace(*building.point, "", "UI_ico_Neutral", AssetManager::Atlas_UI);
    ShowPlace(*building.point, Word(row->GetLeagueBuildingName()), row->GetIcon(),
              AssetManager::Atlas_Alliance_Building);
}

void CollectionCell::ShowPlace(const Msg::WPoint& point, const std::string& name, const std::string& icon,
                               const char* atlas) {
    // Stored for OnMoveTo and ShareToChat, which therefore work for all three kinds of record
    // without knowing which one is shown.
    PointX = point.x;
    PointY = point.y;
    placeName_ = name;
    nameText->SetText(name);
    posText->SetText(OvrenUtils::GetPos({.x = PointX, .y = PointY}));
    typeImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, atlas));
}

void CollectionCell::SetButtonEnable(bool gray) {
    UIManager::SetButtonInteractableWithGray(deleteButton, gray);
    UIManager::SetButtonInteractableWithGray(editorButton, gray);
}

void CollectionCell::OnChangeMessage() { UIManager::OpenMenuUI(UIName::UI_Collection, {favorite}); }

// Needs a row that shows a favourite, since `favorite` is null for the alliance's places.
void CollectionCell::OnDelete() { Model<CollectionsModel>()->OnCollectionDelete(*favorite->point); }

void CollectionCell::OnMoveTo() {
    // The row holds tile coordinates, which must be converted to a point of the world before the
    // camera can go there.
    WorldCameraController::Instance()->MoveCameraDirect(MapGridManager::Grid2Point(PointX, PointY), false);
    UIManager::CloseUI();
}

// Sharing takes two steps: the player picks a channel first, and ShareToChat then sends the stored
// name and tile to it.
void CollectionCell::OnShare() { AskWhereToShare(placeName_, PointX, PointY, {this, &CollectionCell::ShareToChat}); }

void CollectionCell::ShareToChat(ChatChannelType::Id channel) {
    SharePlace(channel, {.Name = placeName_, .X = PointX, .Y = PointY});
}
