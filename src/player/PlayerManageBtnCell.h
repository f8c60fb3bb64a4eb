#pragma once
#include "ui/widgets/BaseItemData.h"

// An entry of the settings menu. Its data is the id of a row of SystemSet.
class PlayerManageBtnCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OpenSet();

private:
    BOUND(PlayerManageBtnCell)
    Handle<Image> Icon;
    Handle<Text> BtnName;
    int ID = 0;
};
