#pragma once
#include "ui/windows/BaseUI.h"

class OvrenButton;

// The window in which the player chooses the quality of the picture.
class ImageQualitySetting : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OpenToggle(int level);
    void AffirmModification();

private:
    BOUND(ImageQualitySetting)
    void RefreshPanel(int level);

    std::vector<Handle<Toggle>> ToggleLevel;
    Handle<OvrenButton> ovrenButton;  // button that applies the chosen quality; gray while that is the current one
    int Quality = -1;
};
