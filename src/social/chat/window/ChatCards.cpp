/*
 * Fills the cards that appear in chat lines. Each cell receives the line as a Ref<ChatData> and
 * reads the part of its content that belongs to its kind. Texts that the short form of a line also
 * needs come from ChatModel, while names, colours and pictures for battles come from ReportModel.
 * The caller must give a battle cell only lines that carry a battle report.
 */
#include "social/chat/window/ChatCards.h"

#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "player/RoleModel.h"
#include "social/chat/ChatModel.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(ChatShareCoordinateCell, TitleText, ContentText)
BIND(ChatBattleReportCell, ShareText, AttackerIcon, AttackerNameText, DeffenceIcon, DeffenceNameText)

namespace {

// A scouted building is named after its table entry; otherwise the name in the message is used, as
// for a target that FindBuilding doesn't know.
std::string NameOfScouted(const Msg::MsgContentSpy& spy) {
    const auto building = ReportModel::FindBuilding(spy.MapType, spy.Cid);
    return building ? building->name : spy.OtherName;
}

}  // namespace

void ChatShareCoordinateCell::ChangeData(int, const Value& data) {
    const auto line = data.As<Ref<ChatData>>();
    const Msg::ChatContent& content = line->Content();
    std::string title, text;
    switch (line->Kind()) {
        using enum ChatContentType::Id;
        case ChatSharePosition:
            // Unlike the short text of the same line, this gives the name of the place as well as
            // its coordinates.
            ChatModel::GetRallyContent(*content.SharePoint, text);
            return Show(Word("UI.ChatCoordinateShare"), text);
        case ChatScout:
            return Show(
                ReportModel::GetSubTypeMsg(content.ShareSpy->MailSubType),
                OvrenUtils::CovrtToALlName(content.ShareSpy->OtherAllianceName, NameOfScouted(*content.ShareSpy)));
        case ChatAllianceInvitation:
            return Show(Word("UI.ChatAllianceInvitation"),
                        OvrenUtils::CovrtToALlName(content.AllianceInvite->AllianceShortName,
                                                   content.AllianceInvite->AllianceName));
        case ChatAssembly:
        case CallBackTeam: ChatModel::GetRallyContent(*content.RallyMsg, title, text); return Show(title, text);
        case AllianceGift: return Show(Word("UI.AllianceSupplySharingT"), ChatModel::GetGiftContent(*line));
        // Takes every remaining kind as a supply or a request for help. If the tables lack it, the
        // title stands above an empty text.
        default: return Show(Word("UI.SupplyBoxText1"), ChatModel::GetGiftContent(*line));
    }
}

void ChatShareCoordinateCell::Show(const std::string& title, const std::string& content) {
    TitleText->SetText(title);
    ContentText->SetText(content);
}

void ChatBattleReportCell::ChangeData(int, const Value& data) {
    const Msg::MsgContentBattleReport& battle = *data.As<Ref<ChatData>>()->Content().ShareBattle;
    ShareText->SetText(ReportModel::Coloured(ReportModel::GetSubTypeMsg(battle.MailSubType), battle.MailSubType));
    AttackerNameText->SetText(ReportModel::GetBattleTroopName(battle.AttackerType, battle.NpcId, battle.AttackName,
                                                              battle.AttackAllianceName));
    RoleModel::SetHeadImage(AttackerIcon,
                            ReportModel::GetBattleTroopHeadId(battle.AttackerType, battle.NpcId, battle.AttackHeadId));
    ShowDefender(battle);
}

// The defender is either a building, with its own name and icon, or a troop, with the name and
// head of a player or NPC. The building is tried first and ends the function when found.
void ChatBattleReportCell::ShowDefender(const Msg::MsgContentBattleReport& battle) {
    if (const auto building = ReportModel::FindBuilding(battle.MapType, battle.Cid)) {
        // Only a castle shows the alliance that holds it; for other buildings the alliance's name
        // is left empty.
        const std::string holder = ReportModel::IsCastle(battle.MapType) ? battle.DefenceAllianceName : "";
        DeffenceNameText->SetText(OvrenUtils::CovrtToALlName(holder, building->name));
        return DeffenceIcon->SetSprite(building->icon);
    }
    // Reaching this point with an alliance building means that its row is missing. That is logged,
    // and the card still shows the defending troop instead of staying blank.
    if (ReportModel::IsLeagueBuildInfoByType(battle.MapType))
        OvrenDebug::LogError(fmt::format("{}不存在于LeagueBuilding中", battle.Cid));
    DeffenceNameText->SetText(ReportModel::GetBattleTroopName(battle.DefenceerType, battle.NpcId, battle.DefenceName,
                                                              battle.DefenceAllianceName));
    RoleModel::SetHeadImage(
        DeffenceIcon, ReportModel::GetBattleTroopHeadId(battle.DefenceerType, battle.NpcId, battle.DefenceHeadId));
}
