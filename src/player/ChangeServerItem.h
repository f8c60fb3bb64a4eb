#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

struct ServerDataItem;

// A row in the list of the servers to which the player can move.
class ChangeServerItem : public BaseItemDataCanSelect {
public:
    ChangeServerItem() { DefaultSelected = false; }
    void ChangeData(int index, const Value& item) override;
    const Ref<ServerDataItem>& GetServer() const { return data; }

private:
    BOUND(ChangeServerItem)
    Ref<ServerDataItem> data;
    Handle<Text> textName, textState;
};
