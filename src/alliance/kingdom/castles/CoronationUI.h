#pragma once
#include "ui/windows/BaseUI.h"

class AllianceLogoImageGroup;

// The window that celebrates the new king, if that is the player or the leader of the player's alliance. It gets the
// king's name.
class CoronationUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnExit() override;

private:
    BOUND(CoronationUI)
    void ShowLeader();  // shows the portrait of the king, who is one of the alliance's fetched members

    Handle<Text> kingName, meaning;
    Handle<Image> portrait;  // the king's
    Handle<AllianceLogoImageGroup> logo;
};
