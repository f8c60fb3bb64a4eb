#include "alliance/members/AllianceFlagUi.h"

#include "alliance/members/AllianceFlagCellInfo.h"
#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceFlagUi, LogoImage, PatternScrollView, BottomScrollView, BottomColours, PatternColours, CostText,
     FlagButton, SaveLogo, OpenHelpDetail)
TEMPLATES(AllianceFlagUi, "AllianceFlag_win")

namespace {

constexpr int kFlagHelp = 14, kOfGround = 1, kOfSign = 2;  // types of parts and of colours

template <class Table>
std::vector<FlagChoice> ChoicesOf(const Table& table, int type) {
    std::vector<FlagChoice> choices;
    for (const auto& [id, row] : table)
        if (row->GetType() == type) choices.push_back({id, row->GetValue()});
    return choices;
}

int Price() { return ServerConfigManager::Instance()->GetAllianceFlagSaveCost(); }

}  // namespace

void AllianceFlagUi::InitUIData(const Values&) {
    CostText->SetText(std::to_string(Price()));
    const std::string& logo = Model<AllianceModel>()->GetAllianceInfo()->logo;
    std::sscanf(logo.c_str(), "%d_%d_%d_%d", &parts_[kSign], &parts_[kGround], &parts_[kGroundColour],
                &parts_[kSignColour]);
    Offer(PatternScrollView, kSign);
    Offer(BottomScrollView, kGround);
    Offer(BottomColours, kGroundColour);
    Offer(PatternColours, kSignColour);
    SetLogo();
}

void AllianceFlagUi::Offer(const Handle<LoopScrollRect>& list, Part part) {
    const int type = part == kGround || part == kGroundColour ? kOfGround : kOfSign;
    const auto choices = part == kSign || part == kGround
                             ? ChoicesOf(LeagueFlagManager::Instance()->GetAllDataDict(), type)
                             : ChoicesOf(LeagueColorManagerManager::Instance()->GetAllDataDict(), type);
    const auto current = std::find_if(choices.begin(), choices.end(),
                                      [&](const FlagChoice& choice) { return choice.id == parts_[part]; });
    list->RegisterHandler({this, [this, part](const Handle<BaseItemData>& cell) { Select(part, cell); }});
    list->SetItemData(choices);
    list->SetCurrentSelectIndex(static_cast<int>(current - choices.begin()));
    list->RefillCells();
}

void AllianceFlagUi::Select(Part part, const Handle<BaseItemData>& cell) {
    parts_[part] = Cast<AllianceFlagCellInfo>(cell)->GetChoice().id;
    const std::array lists{PatternScrollView, BottomScrollView, BottomColours, PatternColours};
    lists[part]->CurrentSelectIndex(cell->GetMyIndex());
    lists[part]->RefreshCellsInPlaying();
    SetLogo();
}

std::string AllianceFlagUi::GetLogoString() const {
    return fmt::format("{}_{}_{}_{}", parts_[kSign], parts_[kGround], parts_[kGroundColour], parts_[kSignColour]);
}

void AllianceFlagUi::SetLogo() {
    LogoImage->InitLogo(GetLogoString());
    UIManager::SetButtonInteractable(FlagButton, GetLogoString() != Model<AllianceModel>()->GetAllianceInfo()->logo);
}

void AllianceFlagUi::SaveLogo() {
    if (GetLogoString() == Model<AllianceModel>()->GetAllianceInfo()->logo)
        return UIManager::ShowNoticeByLangueKey("Tips.FlagNoChanged");
    OvrenUtils::OpenPurchaseUi(
        Price(), {this, [this] {
                      AllianceModel::SetAllianceLogo(GetLogoString(), {this, [this] { CloseImmediate(false); }});
                  }});
}

void AllianceFlagUi::OpenHelpDetail() { OpenHelp(kFlagHelp); }
