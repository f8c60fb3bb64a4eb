#pragma once
#include "ui/widgets/BaseItemData.h"

class TroopPortrait;
namespace engine {
class Text;
}

// Soldiers of one kind, as scouts have counted them: a Ref<Msg::SpySoldier>.
class SpyTroopUnit : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    virtual void SetSoliderData(int id, const std::string& count);

private:
    BOUND(SpyTroopUnit)
    Handle<TroopPortrait> icoImage;
    Handle<Text> levText, nameText, numText;
};

// Soldiers of one kind, as the radar shows them. If the radar is too weak to count them, the row says so.
class SpytroopUnit2 : public SpyTroopUnit {
public:
    void SetSoliderData(int id, const std::string& count) override;

private:
    BOUND(SpytroopUnit2)
};
