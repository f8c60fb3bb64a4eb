// The part of ReportModel that writes the titles and summaries of mails, and the names of the places that they mention.
#include "alliance/members/AllianceModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/CastleDefense.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/Monster.h"
#include "gds/MotherShip.h"
#include "gds/SystemMailNew.h"
#include "gds/Wildcard.h"
#include "social/mail/MailArgs.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/WorldDataManager.h"

namespace {

// Returns the row with the texts of a mail, or nothing for a mail that brings its own text.
Ref<Ovren::GDS::SystemMailNew> TextRowOf(const MailData& data) {
    using enum MailSubType;
    if (data.SubType() == MailSubtypeSystemServer || data.SubType() == MailSubtypeKarma) return nullptr;
    // A missing row is logged and returned as nothing, so the callers treat such a mail like one
    // with its own text. GetReportTitle, for example, then shows the first raw title argument.
    const auto row = SystemMailNewManager::Instance()->GetDataByID(data.mail->ContentStrId);
    if (!row) OvrenDebug::LogError(fmt::format("SystemMailNew has no row {}", data.mail->ContentStrId));
    return row;
}

struct Quarry {
    std::string name;
    int rank;
};

// The first brief argument is a table id, and the mail's subtype decides whether it is looked up
// among bosses or monsters. If that table lacks the id, the result is empty, and so is the text
// that the callers make from it.
std::optional<Quarry> QuarryOf(const MailData& data) {
    const auto describe = [](const auto& row) {
        return row ? std::optional(Quarry{Word(row->GetName()), row->GetRank()}) : std::nullopt;
    };
    const int id = MailArgs(data.mail->ContentBriefArgs).Id(0);
    // The range relies on the order of the enum: a boss subtype outside it would be looked up
    // among the monsters.
    const bool isBoss = data.SubType() >= MailSubType::KillBoss && data.SubType() <= MailSubType::ChallengeAssemblyBoss;
    return isBoss ? describe(BossManager::Instance()->GetDataByID(id))
                  : describe(MonsterManager::Instance()->GetDataByID(id));
}

// The coordinates are arguments 4 and 5, so at least six are needed. With fewer, the sentence gets
// an empty text in place of the link.
std::string LinkToPlace(const MailArgs& args) {
    return args.size() > 5 ? OvrenUtils::GetLinkRegexText("battle", OvrenUtils::GetPos({args[4], args[5]})) : "";
}

// Battle mails carry, in this order, the map type, the place's id, the holder's name and tag, and
// x and y. ShareBattleInfo::Fill passes its five parameters to the same texts in the same order as
// here, so both must change together.
std::string BattleSummary(int subType, const MailArgs& args) {
    const int mapType = args.Id(0);
    return ReportModel::GetReportDesc(
        subType, {OvrenUtils::CovrtToALlName(args[3], ""), ReportModel::NameOfHolder(mapType, args[2], args[3]),
                  ReportModel::GetCityTypeName(mapType, args[1]), LinkToPlace(args),
                  ReportModel::GetPlaceName(mapType, args[1])});
}

std::string AllianceSummary(const MailData& data, const MailArgs& args) {
    const int subType = data.mail->MailSubType;
    // Thanks from earlier versions name nobody.
    if (data.SubType() == MailSubType::MailSubtypeAllianceContributeRank)
        return ReportModel::GetReportDesc(subType, {args[0]});
    // Other subtypes hand their arguments to the text unchanged. A job mail carries the job as a
    // number in argument 1, which has to become a name first; if it isn't a number, the summary
    // stays empty.
    if (data.SubType() != MailSubType::MailSubtypeAllianceJob) return ReportModel::GetReportDesc(subType, args.From(0));
    return args.Number(1) ? ReportModel::GetReportDesc(subType, {args[0], AllianceModel::GetAllianceJob(args.Id(1))})
                          : "";
}

// Argument 0 is the deposit's id and argument 1 the amount. The resource is found through the
// deposit's row, so without that row there is no summary.
std::string GatheringSummary(const MailArgs& args) {
    const auto point = CollectPointManager::Instance()->GetDataByID(args.Id(0));
    if (!point) return "";
    return Word("UI.AmountAndName",
                {args[1], ResourceModel::GetResourceName(point->GetDropType(), point->GetDropId())});
}

std::string HuntSummary(const MailData& data, const MailArgs& args) {
    // The rank comes before the name here, while GetReportTitle passes the name first. Each order
    // belongs to its own text of the Wildcard row.
    if (const auto quarry = QuarryOf(data))
        return ReportModel::GetReportDesc(data.mail->MailSubType, {quarry->rank, quarry->name, LinkToPlace(args)});
    OvrenDebug::LogError(fmt::format("there is no monster or boss {}", args[0]));
    return "";
}

template <class Manager>
std::string NameOfPlace(const std::string& pointId, const std::string& otherwise) {
    // An empty id isn't logged, since GetCityTypeName may be called without one. An empty id, a
    // text that isn't a number and an id without a row all give `otherwise`.
    const auto id = MailArgs::Parse32(pointId);
    if (!id && !pointId.empty()) OvrenDebug::LogError(fmt::format("{} is not the number of a place", pointId));
    const auto row = id ? Manager::Instance()->GetDataByID(*id) : nullptr;
    return row ? Word(row->GetName()) : otherwise;
}

}  // namespace

// Titles get the colour of the subtype's outcome, except for the sender's name and the name of a
// deposit, which are returned directly. A deposit or quarry that isn't found leaves the title
// empty.
std::string ReportModel::GetReportTitle(const MailData& mailData) {
    const Msg::Mail& mail = *mailData.mail;
    std::string title;
    switch (mailData.TypeOfMail) {
        case MailTypePrivate: return mailData.GetMailSender();
        case MailTypeSystem: {
            const auto row = TextRowOf(mailData);
            title = row ? GetSystemMailTitle(*row, mail.ContentArgs) : MailArgs(mail.TitleStrArgs).Raw(0);
            break;
        }
        case MailTypeCollection:
            if (const auto point = CollectPointManager::Instance()->GetDataByID(MailArgs(mail.ContentBriefArgs).Id(0)))
                return Word("UI.LevelAndName", {Word("UI.Level", {point->GetLevel()}), Word(point->GetName())});
            break;
        case MailTypeMonster:
            if (const auto quarry = QuarryOf(mailData))
                title = GetSubTypeMsg(mail.MailSubType, {quarry->name, quarry->rank});
            break;
        case MailTypeAlliance:
        case MailTypeBattle: title = GetSubTypeMsg(mail.MailSubType); break;
        default: break;
    }
    return Coloured(title, mail.MailSubType);
}

// `isInMailItem` matters for system mails: the list shows the row's subheading, or nothing for a
// mail with its own text, and leaves CurrentMailPosInWorld as it is. The opened mail gets the
// whole text and updates that place. Battle summaries and private messages are returned without
// the colour of an outcome.
std::string ReportModel::GetReportMsg(const MailData& mailData, bool isInMailItem) {
    const Msg::Mail& mail = *mailData.mail;
    const MailArgs args(mail.ContentBriefArgs);
    std::string text;
    switch (mailData.TypeOfMail) {
        case MailTypePrivate:
            if (args.size() == 0) return "……";
            return mailData.SubType() == MailSubType::MailSubtypePrivateAlliance ? Word("UI.AllMail", {args[0]})
                                                                                 : args[0];
        case MailTypeBattle: return BattleSummary(mail.MailSubType, args);
        case MailTypeAlliance: text = AllianceSummary(mailData, args); break;
        case MailTypeCollection: text = GatheringSummary(args); break;
        case MailTypeMonster: text = HuntSummary(mailData, args); break;
        case MailTypeSystem:
            if (const auto row = TextRowOf(mailData)) {
                text = isInMailItem ? Word(row->GetSubheading()) : GetSystemMailMsg(*row, mail.ContentArgs);
            } else if (!isInMailItem) {
                // GetSystemMailMsg isn't called on this path, so the place has to be cleared here;
                // otherwise the one from a mail opened before would stay.
                CurrentMailPosInWorld = {};
                text = MailArgs(mail.ContentArgs).Raw(0);
            }
            break;
        default: break;
    }
    return Coloured(text, mail.MailSubType);
}

// The subtype is the id of the Wildcard row, whose content key gives the title and whose message
// key gives the summary in GetReportDesc. An unknown subtype gives an empty text.
std::string ReportModel::GetSubTypeMsg(int subType, const Values& args) {
    const auto row = WildcardManager::Instance()->GetDataByID(subType);
    return row ? Word(row->GetContentKey(), args) : "";
}

std::string ReportModel::GetReportDesc(int subType, const Values& args) {
    const auto row = WildcardManager::Instance()->GetDataByID(subType);
    return row ? Word(row->GetMsgKey(), args) : "";
}

std::string ReportModel::GetSubTypeColor(int subType) {
    const ReportOutcome outcome = OutcomeOf(static_cast<MailSubType>(subType));
    return outcome == ReportOutcome::Win ? "#73B464" : outcome == ReportOutcome::Loss ? "#E72929" : "#FFFFFF";
}

std::string ReportModel::Coloured(const std::string& text, int subType) {
    return OvrenUtils::GetStringWithSpecialColor(text, GetSubTypeColor(subType));
}

// The conversion to float comes before the division: as integers, 1234 / 100 would give 12 and
// lose the decimals.
std::string ReportModel::GetShare(int64_t hundredths) {
    return fmt::format("{}%", OvrenUtils::GetDoubleValue(static_cast<float>(hundredths) / 100));
}

// ---- Places

std::string ReportModel::GetCityTypeName(int mapType, const std::string& pointId) {
    switch (OvrenUtils::GetGameDataTypeById(mapType)) {
        using enum GameDataType;
        case Resource:
        case World_SuperResource:
            return NameOfPlace<CollectPointManager>(pointId, Word("Mail.PlaceNameAllianceResources"));
        case World_Monster: return Word("Mail.PlaceNameChaosFleet");
        case World_GroupBoss_Smaller:
        case World_GroupBoss: return NameOfPlace<BossManager>(pointId, "");
        default: {
            const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(mapType);
            return kind ? Word(kind->GetKey()) : "";
        }
    }
}

// Both texts must be empty for the husks: a castle with a tag but no owner's name keeps its empty
// name.
std::string ReportModel::NameOfHolder(int mapType, const std::string& name, const std::string& tag) {
    return name.empty() && tag.empty() && IsCastle(mapType) ? Word("UI.Chaos") : name;
}

// An id that isn't a number is looked up as 0. If no castle is found, the name of the type is
// used.
std::string ReportModel::GetPlaceName(int mapType, const std::string& pointId) {
    const auto castle =
        IsCastle(mapType) ? FindBuilding(mapType, MailArgs::Parse32(pointId).value_or(0)) : std::nullopt;
    return castle ? castle->name : GetCityTypeName(mapType, pointId);
}

// The result tells that the type is a kind of building, not that `row` was found. For monsters and
// deposits, `row` is looked up although the result is false. FindBuilding therefore checks both.
bool ReportModel::IsBuildInfoByType(int mapType, int pointId, Value& row) {
    row = nullptr;
    if (mapType == MapTypeMonster) row = MonsterManager::Instance()->GetDataByID(pointId);
    if (mapType == MapTypeNormalResource || mapType == MapTypeSuperResource)
        row = CollectPointManager::Instance()->GetDataByID(pointId);
    if (mapType == MapTypeMainCity) row = MotherShipManager::Instance()->GetDataByID(pointId);
    if (IsCastle(mapType)) row = WorldDataManager::Instance()->GetCastleDefense(pointId);
    if (IsLeagueBuildInfoByType(mapType)) row = LeagueBuildingManager::Instance()->GetDataByID(pointId);
    return mapType == MapTypeMainCity || IsCastle(mapType) || IsLeagueBuildInfoByType(mapType);
}

std::optional<ReportModel::Building> ReportModel::FindBuilding(int mapType, int64_t pointId) {
    Value row;
    if (!IsBuildInfoByType(mapType, static_cast<int>(pointId), row) || !row) return std::nullopt;
    const auto& assets = AssetManager::Instance();
    if (IsCastle(mapType)) {
        const auto castle = row.As<Ref<Ovren::GDS::CastleDefense>>();
        return Building{Word(castle->GetName()),
                        assets->LoadSpriteFromAtlas(castle->GetIcon(), AssetManager::Atlas_UI)};
    }
    // A main city can pass the first check with its MotherShip row. It is stopped here, because
    // that row must not be cast to a LeagueBuilding.
    if (!IsLeagueBuildInfoByType(mapType)) return std::nullopt;
    const auto building = row.As<Ref<Ovren::GDS::LeagueBuilding>>();
    return Building{Word(building->GetLeagueBuildingName()),
                    assets->LoadSpriteFromAtlas(building->GetIcon(), AssetManager::Atlas_Alliance_Building)};
}
