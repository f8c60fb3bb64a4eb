#include "social/chat/window/ChatCards.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/CastleDefense.h"
#include "gds/LeagueBuilding.h"
#include "player/RoleModel.h"
#include "social/PlainText.h"
#include "social/chat/ChatModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

BIND(ChatShareCoordinateCell, TitleText, ContentText)
TEMPLATES(ChatShareCoordinateCell, "ChatShareCoordinate_cell")
BIND(ChatBattleReportCell, ShareText, AttackerIcon, AttackerNameText, AttackerAllianceNameText, DeffenceIcon,
     DeffenceNameText, DeffenceAllianceNameText)
TEMPLATES(ChatBattleReportCell, "ChatBattleReport_cell")

namespace {

// By the type of a node.
bool IsCastlePlace(int mapType) { return mapType == 7 || mapType == 8 || mapType == 18; }
bool IsAlliancePlace(int mapType) { return mapType >= 12 && mapType <= 17; }

std::string TagOnly(const std::string& tag) { return OvrenUtils::CovrtToALlName(AsPlainText(tag), ""); }

std::string NameOfScouted(const Msg::MsgContentSpy& spy) {
    if (IsCastlePlace(spy.MapType))
        if (const auto castle = WorldDataManager::Instance()->GetCastleDefense(spy.Cid)) return Word(castle->GetName());
    if (IsAlliancePlace(spy.MapType))
        if (const auto building = LeagueBuildingManager::Instance()->GetDataByID(spy.Cid))
            return Word(building->GetLeagueBuildingName());
    return AsPlainText(spy.OtherName);
}

}  // namespace

void ChatShareCoordinateCell::ChangeData(int index, const Value& data) {
    mIndex = index;
    const auto line = data.As<Ref<ChatData>>();
    const Msg::ChatContent& content = line->Content();
    std::string title, text;
    switch (line->Kind()) {
        using enum ChatContentType;
        case ChatSharePosition:
            ChatModel::GetRallyContent(*content.SharePoint, text);
            return Show(Word("UI.ChatCoordinateShare"), text);
        case ChatScout:
            return Show(Word("Chat.Report"),
                        OvrenUtils::CovrtToALlName(AsPlainText(content.ShareSpy->OtherAllianceName),
                                                   NameOfScouted(*content.ShareSpy)));
        case ChatAllianceInvitation:
            return Show(Word("UI.ChatAllianceInvitation"),
                        AsPlainText(OvrenUtils::CovrtToALlName(content.AllianceInvite->AllianceShortName,
                                                               content.AllianceInvite->AllianceName)));
        case ChatAssembly:
        case CallBackTeam: ChatModel::GetRallyContent(*content.RallyMsg, title, text); return Show(title, text);
        case AllianceGift: return Show(Word("UI.AllianceSupplySharingT"), ChatModel::GetGiftContent(*line));
        case AllianceEventHelp:
            return Show(Word("UI.SupplyBoxText1"), Word("UI.SupplyBoxText2", {Word("Chat.AnEvent")}));
        default: return Show(Word("UI.SupplyBoxText1"), ChatModel::GetGiftContent(*line));
    }
}

void ChatShareCoordinateCell::Show(const std::string& title, const std::string& content) {
    TitleText->SetText(title);
    ContentText->SetText(content);
}

void ChatBattleReportCell::ChangeData(int index, const Value& data) {
    mIndex = index;
    const Msg::MsgContentBattleReport& battle = *data.As<Ref<ChatData>>()->Content().ShareBattle;
    AttackerAllianceNameText->SetText(TagOnly(battle.AttackAllianceName));
    AttackerNameText->SetText(AsPlainText(battle.AttackName));
    RoleModel::SetHeadImage(AttackerIcon, battle.AttackHeadId);
    DeffenceAllianceNameText->SetText(TagOnly(battle.DefenceAllianceName));
    ShowDefender(battle);
}

void ChatBattleReportCell::ShowDefender(const Msg::MsgContentBattleReport& battle) {
    const auto show = [&](const std::string& name, const std::string& icon, const char* atlas) {
        DeffenceNameText->SetText(name);
        DeffenceIcon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(icon, atlas));
    };
    if (IsCastlePlace(battle.MapType))
        if (const auto castle = WorldDataManager::Instance()->GetCastleDefense(battle.Cid))
            return show(Word(castle->GetName()), castle->GetIcon(), AssetManager::Atlas_UI);
    if (IsAlliancePlace(battle.MapType)) {
        if (const auto building = LeagueBuildingManager::Instance()->GetDataByID(battle.Cid))
            return show(Word(building->GetLeagueBuildingName()), building->GetIcon(),
                        AssetManager::Atlas_Alliance_Building);
        OvrenDebug::LogError(fmt::format("{}不存在于LeagueBuilding中", battle.Cid));
    }
    DeffenceNameText->SetText(AsPlainText(battle.DefenceName));
    RoleModel::SetHeadImage(DeffenceIcon, battle.DefenceHeadId);
}
