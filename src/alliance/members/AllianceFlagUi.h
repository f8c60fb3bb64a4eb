#pragma once
#include <array>

#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;
class BaseItemData;
class LoopScrollRect;
namespace engine {
class Button;
class Text;
}  // namespace engine

// Where the leader composes a new flag for his alliance.
class AllianceFlagUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void SaveLogo();
    void OpenHelpDetail();

private:
    BOUND(AllianceFlagUi)
    enum Part { kSign, kGround, kGroundColour, kSignColour };  // in the order of the flag's text
    void Offer(const Handle<LoopScrollRect>& list, Part part);
    void Select(Part part, const Handle<BaseItemData>& cell);
    std::string GetLogoString() const;
    void SetLogo();

    Handle<AllianceLogoImageGroup> LogoImage;
    Handle<LoopScrollRect> PatternScrollView, BottomScrollView, BottomColours, PatternColours;
    Handle<Text> CostText;
    Handle<Button> FlagButton;
    std::array<int, 4> parts_{};
};
