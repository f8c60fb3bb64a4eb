#pragma once
#include "ui/windows/BaseUI.h"

// The window that tells a player who has never been in an alliance which reward the first one brings.
class AllianceNoJoin : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(AllianceNoJoin)
    Handle<Text> FirstJoinTips;
};
