#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;

// A row with soldiers of one kind that scouts have counted. Its data is a Ref<Msg::SpySoldier>.
class SpyTroopUnit : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    virtual void SetSoliderData(int id, const std::string& count);

private:
    BOUND(SpyTroopUnit)
    Handle<TroopPortrait> icoImage;
    Handle<Text> levText, nameText, numText;
};

// A row with soldiers of one kind in a march. If their number is hidden from the player, for example because the radar
// is too weak, "??" is shown.
class SpytroopUnit2 : public SpyTroopUnit {
public:
    void SetSoliderData(int id, const std::string& count) override;

private:
    BOUND(SpytroopUnit2)
};
