#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace engine {
class Image;
}

// The cell of a portrait that the player may choose. Its data is the id of a row of HeadIcon.
class ChangeHeadCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    int GetHead() const { return head; }

private:
    BOUND(ChangeHeadCell)
    Handle<Image> Icon;
    Handle<SceneObject> Locked, Now;  // Locked: the player doesn't have it; Now: the player wears it
    int head = 0;
};
