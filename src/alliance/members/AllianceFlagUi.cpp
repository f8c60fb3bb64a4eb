/*
 * Lets the player put together a new alliance flag from a pattern, a background and a colour for
 * each, and pay to save it. The choice lives in parts_, which starts as the current flag's ids. A
 * tap on any of the four lists goes through Select, which changes one part and then has SetLogo
 * redraw the preview, the tints and the save button. Nothing reaches the alliance until SaveLogo
 * has gone through the purchase window.
 */
#include "alliance/members/AllianceFlagUi.h"

#include "alliance/members/AllianceFlagCellInfo.h"
#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceFlagUi, LogoImage, PatternScrollView, BottomScrollView, BottomColours, PatternColours, CostText,
     FlagButton, SaveLogo, OnClickLeftPattern, OnClickRightPattern, OnClickLeftBottom, OnClickRightBottom)

namespace {

// Fills one of the lists of flag parts and colours, and selects the row with this id. Returns the row's index, or -1 if
// there is none.
template <class Rows>
int OfferChoices(LoopScrollRect& list, const Rows& rows, int id, BaseItemData::Handler chosen) {
    // For rows with the ids 10, 20 and 30, id 20 gives index 1.
    const auto current = std::ranges::find(rows, id, [](const auto& row) { return row->GetID(); });
    const int place = current == rows.end() ? -1 : static_cast<int>(current - rows.begin());
    list.RegisterHandler(std::move(chosen));
    list.SetItemData(rows);
    list.SetCurrentSelectIndex(place);
    // Refilled last, so that the new cells are built with the handler, data and selection set
    // above.
    list.RefillCells();
    return place;
}

void ScrollOn(LoopScrollRect& list, int direction) {
    // One step is one item's share of the scroll range: with 20 items it is 0.05, and from 0.98 a
    // step forward is clamped to 1. The minimum of 1 avoids dividing by zero for an empty list.
    const float step = static_cast<float>(direction) / static_cast<float>(std::max(list.totalCount, 1));
    list.SetHorizontalNormalizedPosition(std::clamp(list.horizontalNormalizedPosition() + step, 0.f, 1.f));
}

int Price() { return ServerConfigManager::Instance()->GetAllianceFlagSaveCost(); }

}  // namespace

void AllianceFlagUi::InitUIData(const Values&) {
    CostText->SetText(std::to_string(Price()));
    const auto model = Model<AllianceModel>();
    for (int part = 0; int& id : parts_) id = model->GetLogoIdByIndex(part++);
    // The names give the order of the ids in parts_, which is also their order in the logo string.
    const auto [pattern, bottom, bottomColor, patternColor] = parts_;
    model->InitFlag();
    const int place =
        OfferChoices(*PatternScrollView, model->LeagueFlagPattems, pattern, {this, &AllianceFlagUi::SelectPattern});
    // Index 0 needs no scrolling, and -1 means that the current pattern isn't in the list.
    if (place > 0) PatternScrollView->ScrollToShowIndex(place);
    OfferChoices(*BottomScrollView, model->LeagueFlagBottoms, bottom, {this, &AllianceFlagUi::SelectBottom});
    OfferChoices(*PatternColours, model->LeagueFlagColorPattems, patternColor,
                 {this, &AllianceFlagUi::SelectColorPattern});
    OfferChoices(*BottomColours, model->LeagueFlagColorBottoms, bottomColor,
                 {this, &AllianceFlagUi::SelectColorBottom});
    // When the list of backgrounds scrolls, its cells show other backgrounds. TintBottoms gives them the colours that
    // the player has chosen.
    BottomScrollView->onValueChanged.Add({this, &AllianceFlagUi::TintBottoms});
    // Needs the filled lists, because it also tints the cells of the background list.
    SetLogo();
}

// ---- Choosing patterns and colours ----

void AllianceFlagUi::SelectPattern(Handle<BaseItemData> cell) {
    Select(AllianceModel::kPattern, Cast<AllianceFlagCellInfo>(cell)->GetLeagueFlag()->GetID(), *PatternScrollView,
           *cell);
}
void AllianceFlagUi::SelectBottom(Handle<BaseItemData> cell) {
    Select(AllianceModel::kBottom, Cast<AllianceFlagCellInfo>(cell)->GetLeagueFlag()->GetID(), *BottomScrollView,
           *cell);
}
void AllianceFlagUi::SelectColorPattern(Handle<BaseItemData> cell) {
    Select(AllianceModel::kPatternColor, Cast<AllianceFlagButtonInfo>(cell)->GetLeagueFlag()->GetID(), *PatternColours,
           *cell);
}
void AllianceFlagUi::SelectColorBottom(Handle<BaseItemData> cell) {
    Select(AllianceModel::kBottomColor, Cast<AllianceFlagButtonInfo>(cell)->GetLeagueFlag()->GetID(), *BottomColours,
           *cell);
}

void AllianceFlagUi::Select(AllianceModel::FlagPart part, int id, LoopScrollRect& list, const BaseItemData& cell) {
    // Stored first, because SetLogo builds the preview and the tints from parts_.
    parts_[part] = id;
    list.CurrentSelectIndex(cell.GetMyIndex());
    list.RefreshCellsInPlaying();
    SetLogo();
}

void AllianceFlagUi::TintBottoms() {
    const auto colours = LeagueColorManagerManager::Instance();
    const auto before = colours->GetDataByID(parts_[AllianceModel::kBottomColor]);
    const auto behind = colours->GetDataByID(parts_[AllianceModel::kPatternColor]);
    // Covers just the range of items that the list has cells for; those that scroll in later are
    // tinted through onValueChanged.
    for (int index = BottomScrollView->ItemTypeStart(); index < BottomScrollView->ItemTypeEnd(); ++index) {
        const auto cell = BottomScrollView->GetCellPositionForIndex(index)->GetComponent<AllianceFlagCellInfo>();
        // A colour id without a table row leaves the cell's tint as it was.
        if (before) cell->ChangeBeforeColor(*before);
        if (behind) cell->ChangeBgColor(*behind);
    }
}

void AllianceFlagUi::OnClickLeftPattern() { ScrollOn(*PatternScrollView, -1); }
void AllianceFlagUi::OnClickRightPattern() { ScrollOn(*PatternScrollView, 1); }
void AllianceFlagUi::OnClickLeftBottom() { ScrollOn(*BottomScrollView, -1); }
void AllianceFlagUi::OnClickRightBottom() { ScrollOn(*BottomScrollView, 1); }

// ---- Showing and saving the new flag ----

std::string AllianceFlagUi::GetLogoString() const {
    // The parts 3, 12, 5 and 8 give "3_12_5_8". The result is compared as text with the alliance's
    // stored logo, so order and separator must match that format.
    return fmt::format("{}_{}_{}_{}", parts_[0], parts_[1], parts_[2], parts_[3]);
}

void AllianceFlagUi::SetLogo() {
    LogoImage->InitLogo(GetLogoString());
    TintBottoms();
    // Here true enables the button, so going back to the current flag disables saving again.
    UIManager::SetButtonInteractable(FlagButton, GetLogoString() != Model<AllianceModel>()->GetAllianceInfo()->logo);
}

void AllianceFlagUi::SaveLogo() {
    // The button's state dates from the last SetLogo, so the choice is compared with the logo as
    // it is now, before any payment is offered.
    if (GetLogoString() == Model<AllianceModel>()->GetAllianceInfo()->logo)
        return UIManager::ShowNoticeByLangueKey("Tips.FlagNoChanged");
    OvrenUtils::OpenPurchaseUi(
        Price(), {this, [this] {
                      // The string is built when the purchase window calls back, from the parts
                      // chosen at that moment. The window closes once SetAllianceLogo calls back
                      // in turn.
                      AllianceModel::SetAllianceLogo(GetLogoString(), {this, [this] { CloseImmediate(false); }});
                  }});
}
