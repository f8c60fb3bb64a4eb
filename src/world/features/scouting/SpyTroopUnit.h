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

// The same on the radar, which says so when it is too weak to count them.
class SpytroopUnit2 : public SpyTroopUnit {
public:
    void SetSoliderData(int id, const std::string& count) override;

private:
    BOUND(SpytroopUnit2)
};
