#pragma once
#include "ui/windows/BaseUI.h"

class Tiptip;

// The window in which the king confirms an appointment. It closes after the offices have been fetched again.
class OfficeConfirmUiInfo : public BaseUI {
public:
    // Opens the window to appoint this player; if the office is taken, only shows a notice.
    static void OpenFor(int officeId, const std::string& name, int64_t uid);

    // `parameters`: [id of the office, name of the player, uid of the player]
    void InitUIData(const Values& parameters) override;
    void Confirm();

private:
    BOUND(OfficeConfirmUiInfo)
    void UpdateOfficeState();

    Handle<Text> tipsText;
    std::vector<Handle<Tiptip>> bufEffect;
    int officeId = 0;
    int64_t playerId = 0;
};
