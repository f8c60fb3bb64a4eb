/*
 * Fills a window that names a map tile, and turns the player's clicks into requests to
 * CollectionsModel or messages in the chat. InitUIData picks the mode by the type of its
 * parameter: a node or a tile sets curPoint for a new favourite, a stored favourite sets
 * `favorite` for a change. ShowPlace and the click handlers then test these two fields.
 * AskWhereToShare and SharePlace don't depend on the window's state.
 */
#include "world/features/favourites/CollectionUiInfo.h"

#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/Monster.h"
#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/features/favourites/CollectionsModel.h"
#include "world/map/TaggedName.h"
#include "world/map/WorldDataManager.h"

BIND(CollectionUiInfo, titleText, coordinateText, markInput, toggles, collectionGo, changeGo, OnToggleClick,
     OnClickCollect, OnChangeMessage, OnClickShare)

void AskWhereToShare(const std::string& name, int x, int y, const Delegate<void(ChatChannelType::Id)>& share) {
    // The lambdas copy `share`, because the caller's delegate may be gone when the player presses
    // a button.
    UIManager::OpenConfirmPopupWithTwoButtonUi(
        {Word("Tips.SharedCoordinates", {name, x, y}), Word("Title.SharedCoordinates"), Word("Btn.ChatTypeAlliance"),
         Word("Btn.ChatTypeStellar")},
        [share] { share(ChatChannelType::ChatTypeAlliance); }, [share] { share(ChatChannelType::ChatTypeStellar); });
}

void SharePlace(ChatChannelType::Id channel, const Msg::MsgContentPoint& place) {
    Model<ChatModel>()->Share(
        channel, {.MsgType = ChatContentType::ChatSharePosition, .SharePoint = MakeRef<Msg::MsgContentPoint>(place)});
}

// Returns the name proposed for a favourite at this place; empty if the tables don't contain the place.
static std::string ProposedNameOf(const Msg::WorldNodeData& node) {
    const auto withLevel = [&](const auto& row) {
        return row ? Word("UI.PlaceAndLevel", {Word(row->GetName()), Word("UI.Level", {node.level})}) : "";
    };
    const auto withTag = [&](const std::string& name) { return TaggedName(node.allianceShortName, name); };
    switch (OvrenUtils::GetGameDataTypeById(node.type)) {
        case GameDataType::Resource:
        case GameDataType::World_SuperResource:
            return withLevel(CollectPointManager::Instance()->GetDataByID(node.cid));
        case GameDataType::World_Monster: {
            const auto monster = MonsterManager::Instance()->GetDataByID(node.cid);
            return monster ? Word("UI.MonsterAndGatherNameShow", {node.level, Word(monster->GetName())}) : "";
        }
        case GameDataType::Chapter_Main_City: return withTag(node.name);
        case GameDataType::World_Monster_Boss:
        case GameDataType::World_GroupBoss_Smaller:
        case GameDataType::World_GroupBoss: return withLevel(BossManager::Instance()->GetDataByID(node.cid));
        case GameDataType::World_Alliance_1:
        case GameDataType::World_Alliance_2:
        case GameDataType::World_Alliance_3: {
            const auto building = LeagueBuildingManager::Instance()->GetDataByID(node.cid);
            return building ? withTag(Word(building->GetLeagueBuildingName())) : "";
        }
        default: {
            const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(node.type);
            return kind ? Word(kind->GetKey()) : "";
        }
    }
}

void CollectionUiInfo::InitUIData(const Values& parameters) {
    const Value& what = parameters[0];
    if (what.Is<Ref<Msg::WorldNodeData>>()) ShowCollectionInfo(what.As<Ref<Msg::WorldNodeData>>());
    if (what.Is<Ref<Msg::WorldFavorite>>()) ShowChangeCollection(what.As<Ref<Msg::WorldFavorite>>());
    if (what.Is<Ref<Msg::WPoint>>()) ShowCollectionInof(*what.As<Ref<Msg::WPoint>>());
    // Types count from 1 and toggles from 0, so type 2 selects toggles[1]. Type 0 wraps round to
    // the largest size_t, fails the comparison and selects nothing.
    const auto kind = static_cast<size_t>(favoriteType) - 1;
    if (kind < toggles.size()) toggles[kind]->SetOn(true);
}

void CollectionUiInfo::ShowCollectionInfo(const Ref<Msg::WorldNodeData>& node) {
    nodeData = node;
    curPoint = MakeRef<Msg::WPoint>(*node->point);
    ShowPlace(*curPoint, ProposedNameOf(*node));
}

void CollectionUiInfo::ShowCollectionInof(const Msg::WPoint& point) {
    curPoint = MakeRef<Msg::WPoint>(point);
    ShowPlace(point, Word("UI.EmptyNodeName"));
}

void CollectionUiInfo::ShowChangeCollection(const Ref<Msg::WorldFavorite>& kept) {
    // Must be set before ShowPlace, which uses it to choose the title and to switch between
    // changeGo and collectionGo. This mode doesn't set curPoint, so OnChangeMessage takes the tile
    // from here.
    favorite = kept;
    favoriteType = kept->type;
    ShowPlace(*kept->point, kept->name);
}

void CollectionUiInfo::ShowPlace(const Msg::WPoint& point, const std::string& name) {
    titleText->SetText(Word(favorite ? "Title.EditorCollection" : "Title.CoordCollection"));
    coordinateText->SetText(Word("UI.TextAndRest", {Word("UI.Coordinate"), OvrenUtils::GetPos(point)}));
    markInput->SetText(name);
    // Kept for OnClickShare, so the question about sharing shows this name even after the player
    // has edited the input field.
    pointName = name;
    changeGo->SetActive(bool(favorite));
    collectionGo->SetActive(!favorite);
}

void CollectionUiInfo::OnToggleClick(int type) {
    // A toggle that has just been switched off must not overwrite the choice, hence the test.
    // `type` counts from 1; at() throws for a value outside the toggles.
    if (toggles.at(type - 1)->IsOn()) favoriteType = static_cast<Msg::FavoriteType>(type);
}

void CollectionUiInfo::OnClickCollect() {
    if (curPoint) Model<CollectionsModel>()->OnCollectionAdd(*curPoint, markInput->GetText(), favoriteType);
    CloseImmediate(false);
}

void CollectionUiInfo::OnChangeMessage() {
    // The tile identifies the favourite, so only its name and type can change here.
    if (favorite) Model<CollectionsModel>()->OnCollectionUpdate(*favorite->point, markInput->GetText(), favoriteType);
    CloseImmediate(false);
}

void CollectionUiInfo::OnClickShare() {
    // The window stays open until a channel is chosen; ShareToChat closes it.
    if (curPoint) AskWhereToShare(pointName, curPoint->x, curPoint->y, {this, &CollectionUiInfo::ShareToChat});
}

void CollectionUiInfo::ShareToChat(ChatChannelType::Id channel) {
    // An empty tile has no node, so a default one supplies the fields other than the coordinates.
    // The message carries the node's own name, not the text in markInput. curPoint must be set, as
    // OnClickShare ensures.
    const Msg::WorldNodeData node = nodeData ? *nodeData : Msg::WorldNodeData{};
    SharePlace(channel, {.Name = node.name,
                         .X = curPoint->x,
                         .Y = curPoint->y,
                         .MapType = node.type,
                         .Cid = node.cid,
                         .Level = node.level,
                         .AllianceShortName = node.allianceShortName});
    CloseImmediate(false);
}
