/*
 * Declares a window built around four scrolling lists: one for signs, one for backgrounds, and one
 * of colours for each. Each list has its own handler for a tapped cell, and the shared Select
 * takes the flag part, the chosen id, the list and the cell.
 */
#pragma once
#include "alliance/members/AllianceModel.h"
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;
class BaseItemData;
class LoopScrollRect;

// The window in which the leader composes a new flag for the alliance.
class AllianceFlagUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void SaveLogo();
    void OnClickLeftPattern();
    void OnClickRightPattern();
    void OnClickLeftBottom();
    void OnClickRightBottom();

private:
    BOUND(AllianceFlagUi)
    void SelectPattern(Handle<BaseItemData> cell);
    void SelectBottom(Handle<BaseItemData> cell);
    void SelectColorPattern(Handle<BaseItemData> cell);
    void SelectColorBottom(Handle<BaseItemData> cell);
    void Select(AllianceModel::FlagPart part, int id, LoopScrollRect& list, const BaseItemData& cell);
    void TintBottoms();
    std::string GetLogoString() const;
    void SetLogo();

    Handle<AllianceLogoImageGroup> LogoImage;
    Handle<LoopScrollRect> PatternScrollView, BottomScrollView, BottomColours, PatternColours;
    Handle<Text> CostText;
    Handle<Button> FlagButton;
    // Four ids, one for each part of a flag; all are zero in a new window.
    std::array<int, 4> parts_{};
};
