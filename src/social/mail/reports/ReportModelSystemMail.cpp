// The part of ReportModel that writes the texts of system mails. Each kind of mail gives its parameters another
// meaning.
#include "city/screen/ResourceModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/ActivityCenter.h"
#include "gds/ActivityTaskData.h"
#include "gds/Boss.h"
#include "gds/BuildingType.h"
#include "gds/CollectPoint.h"
#include "gds/LeagueHelpEvent.h"
#include "gds/RechargeGift.h"
#include "gds/SystemMailNew.h"
#include "rules/DropType.h"
#include "rules/SystemMailId.h"
#include "social/mail/MailArgs.h"
#include "social/mail/reports/ReportModel.h"
#include "ui/text/ListOf.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// Collects the parameters for the placeholders in a mail's text. Its functions take indices of `args`, the arguments
// that the server has sent with the mail.
class MailWording {
public:
    explicit MailWording(const std::vector<std::string>& words) : args(words) {}

    const MailArgs args;
    ReportModel::CurMailPos place;

    MailWording& Add(Value parameter) {
        parameters_.push_back(std::move(parameter));
        return *this;
    }
    MailWording& Plain(size_t at) { return at < args.size() ? Add(args[at]) : *this; }
    MailWording& Rest(size_t first) {
        for (const Value& word : args.From(first)) Add(word);
        return *this;
    }
    MailWording& Player(size_t tag) { return Add(OvrenUtils::CovrtToALlName(args[tag], args[tag + 1])); }
    // Adds the kind of a place as a parameter. The place's name is stored for the additional parameter kWhole, which
    // the game's built-in texts use instead.
    MailWording& Place(const std::string& kind, const std::string& name) {
        pieces_ = {name};
        return Add(kind);
    }
    MailWording& Castle(size_t at) {
        return Place(ReportModel::GetCityTypeName(MapTypeProvinceCity, args[at]),
                     ReportModel::GetPlaceName(MapTypeProvinceCity, args[at]));
    }

    // Adds a time in UTC as a parameter. The additional parameter kWhole shows it in the device's time zone.
    MailWording& Moment(size_t at) {
        const auto time = args.Number(at);
        if (!time) return *this;
        pieces_ = {OvrenUtils::GetDataTimeLocal(*time)};
        return Add(OvrenUtils::GetDataTimeString(*time));
    }

    MailWording& Position(size_t x) {
        place = {true, {.x = args.Id(x), .y = args.Id(x + 1)}};
        return Add(OvrenUtils::GetSuperLinkPos({args[x], args[x + 1]}));
    }

    template <class Manager>
    MailWording& Name(size_t at) {
        const auto row = Manager::Instance()->GetDataByID(args.Id(at));
        return row ? Add(Word(row->GetName())) : *this;
    }

    MailWording& Activity(size_t at) {
        if (const auto row = ActivityCenterManager::Instance()->GetDataByID(args.Id(at)))
            return Add(Word(row->GetActivityTitle()));
        if (args.Id(at) > 0) OvrenDebug::LogError(fmt::format("ActivityCenter has no row {}", args.Id(at)));
        return *this;
    }

    MailWording& Stage(size_t at) {
        const auto row = ActivityTaskDataManager::Instance()->GetDataByID(args.Id(at));
        return row ? Add(row->GetStage()).Add(Word(row->GetName())) : *this;
    }

    // Treats the arguments from `first` on as table ids, and adds the names of the rows that exist.
    template <class Manager>
    MailWording& Names(size_t first, const auto& nameOf, std::string_view suffix = "") {
        for (size_t at = first; at < args.size(); ++at)
            if (const auto row = Manager::Instance()->GetDataByID(args.Id(at))) {
                pieces_.push_back(Word(std::invoke(nameOf, *row)));
                Add(pieces_.back() + std::string(suffix));
            }
        return *this;
    }

    MailWording& Amount(size_t at, int dropType, int resource) {
        const int64_t amount = args.Number(at).value_or(0);
        if (amount <= 0) return *this;
        const std::string name = ResourceModel::GetResourceName(dropType, resource);
        pieces_.push_back(Word("UI.AmountAndName", {amount, name}));
        return Add(fmt::format(" {}  ", amount)).Add(name);
    }

    // Adds amounts of resources. The arguments from `first` on are pairs of a resource type and its amount.
    MailWording& Cargo(size_t first) {
        for (size_t at = first; at + 1 < args.size(); at += 2)
            if (args.Id(at) > 0) Amount(at + 1, ObjectTypeResource, args.Id(at));
        return *this;
    }

    std::string In(const std::string& key) {
        parameters_.resize(kWhole, "");
        parameters_.push_back(ListOf(pieces_));
        return Word(key, parameters_);
    }

private:
    // The index of an additional parameter, after all others. It contains goods and names as one list, the name of a
    // castle, or a time in the device's time zone. The game's built-in texts use it in place of the single entries.
    static constexpr size_t kWhole = 50;

    std::vector<std::string> pieces_;
    Values parameters_;
};

// Returns how an aid event has ended: the key of the title, and with ".Text" that of the sentence. Older mails don't
// name the event.
std::string OutcomeOfAid(const MailArgs& args) {
    const auto event = args.size() > 1 ? LeagueHelpEventManager::Instance()->GetDataByID(args.Id(1)) : nullptr;
    return (event ? event->GetEventName() : "Aid") + ".Over";
}

bool TellsOfMarchTarget(int id) {
    using namespace SystemMailId;
    return id == BuildingAttacked || (id >= TargetGone && id <= GarrisonFull) ||
           (id >= GuardRecalled && id <= CityMoved) || id == NothingToScout || id == ScoutsTurnedAway ||
           (id >= RallyCalledOff && id <= TooLateForRally);
}

// Adds the parameters for the text of a system mail. Returns false if the mail has too few arguments.
bool WordSystemMail(int id, MailWording& text) {
    using namespace SystemMailId;
    const MailArgs& args = text.args;
    if (TellsOfMarchTarget(id)) {
        if (args.size() < 6) return false;
        const auto target = [&](std::string (*nameOf)(int, const std::string&)) {
            const int mapType = args.Id(1);
            return OvrenUtils::CovrtToALlName(args[0], mapType == MapTypeMainCity ? args[3] : nameOf(mapType, args[2]));
        };
        text.Place(target(&ReportModel::GetCityTypeName), target(&ReportModel::GetPlaceName)).Position(4);
        return true;
    }
    switch (id) {
        case Refund:
            text.Amount(0, ObjectTypeMoney, ResourcesType::Money);
            for (int resource = 1; resource <= 4; ++resource) text.Amount(resource, ObjectTypeResource, resource);
            break;
        case StageOver: text.Activity(0).Stage(1).Plain(2); break;
        case GoalsReached: text.Activity(0).Stage(1); break;
        case RankingOfDay: text.Name<ActivityTaskDataManager>(0).Plain(1); break;
        case EventOver:
        case RewardsOfAlliance: text.Activity(0).Rest(1); break;
        case LeftOver:
            if (const auto event = ActivityCenterManager::Instance()->GetDataByID(args.Id(0)))
                text.Add(Word("EventMail.LeftOver.From", {Word(event->GetActivityTitle())}));
            break;
        case SwarmBroken:
        case LastBlow: text.Name<BossManager>(0); break;
        case NewAlliance:
        case NewKing: text.Player(0); break;
        case GoodsRefused:
        case GuardArrived:
            if (args.size() < 4) return false;
            text.Player(0).Position(2);
            break;
        case GoodsReceived:
        case GoodsDelivered: text.Player(0).Position(2).Cargo(4); break;
        case DepositEmpty:
        case DepositLost: text.Name<CollectPointManager>(0).Position(1).Plain(3); break;
        case CastleWarComes:
        case CastleWarOver:
        case Silenced: text.Moment(0); break;
        case CastleWon:
            text.Castle(0);
            if (args.size() >= 3) text.Add(OvrenUtils::GetPos({args[1], args[2]}));
            break;
        case CastleLost:
        case GiftOfLord: text.Castle(0); break;
        case NewOffice: text.Add(OvrenUtils::CovrtToALlName(args[0], "")).Player(0).Plain(2); break;
        case ShipHasGrown: text.Plain(0).Names<BuildingTypeManager>(1, &Ovren::GDS::BuildingType::GetName, " "); break;
        case ThanksForPurchase:
            text.Plain(0).Names<RechargeGiftManager>(1, &Ovren::GDS::RechargeGift::GetRechargeGiftName);
            break;
        case AlliesHelped: {
            std::string helpers = args[2];
            std::erase(helpers, ' ');
            text.Plain(1).Add(helpers).Cargo(3);
            break;
        }
        case AlliesHaveCome: text.Add(Word(OutcomeOfAid(args) + ".Text")).Plain(0); break;
        case News: text.Add(args.Raw(1)); break;  // unescaped, because this text may contain colours and links
        default: text.Rest(0);
    }
    return true;
}

}  // namespace

std::string ReportModel::GetSystemMailTitle(const Ovren::GDS::SystemMailNew& row,
                                            const std::vector<std::string>& args) {
    using namespace SystemMailId;
    MailWording title(args);
    switch (row.GetID()) {
        case StageOver:
        case GoalsReached: title.Activity(0).Stage(1); break;
        case RankingOfDay: title.Name<ActivityTaskDataManager>(0).Plain(1); break;
        case EventOver:
        case RewardsOfAlliance: title.Activity(0); break;
        case SwarmBroken:
        case LastBlow: title.Name<BossManager>(0); break;
        case GoodsDelivered: title.Plain(1); break;
        case AlliesHelped:
            if (const auto event = LeagueHelpEventManager::Instance()->GetDataByID(title.args.Id(0)))
                title.Add(Word(event->GetEventName()));
            break;
        case AlliesHaveCome: title.Add(Word(OutcomeOfAid(title.args))); break;
        default: title.Rest(0);
    }
    return title.In(row.GetTitle());
}

std::string ReportModel::GetSystemMailMsg(const Ovren::GDS::SystemMailNew& row, const std::vector<std::string>& args) {
    MailWording text(args);
    const bool isComplete = WordSystemMail(row.GetID(), text);
    CurrentMailPosInWorld = text.place;
    return isComplete ? text.In(row.GetMain()) : "";
}
