#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

// The cell of a portrait that the player may choose. Its data is the id of a row of HeadIcon.
class ChangeHeadCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    int GetHead() const { return head; }

private:
    BOUND(ChangeHeadCell)
    Handle<Image> Icon;
    // Locked: shown if the player doesn't have the portrait; Now: shown on the current portrait.
    Handle<SceneObject> Locked, Now;
    int head = 0;
};
