#pragma once
#include "ui/windows/BaseUI.h"
#include "world/marches/dispatch/CountRow.h"

// A row to choose the amount of one resource for a transport. Its index is the resource's type minus one.
class TransMaterialCell : public CountRow {
public:
    void ChangeData(int index, const Value& item) override;  // shows the resource with this index; `item` isn't read
    // Sets the amount to send, and returns -1. If the march can't carry it, changes nothing and returns the highest
    // possible amount.
    int64_t SetResourceCount(int64_t count);
    int64_t ResourceCount() const { return resourceCount; }

private:
    BOUND(TransMaterialCell)
    int64_t Offer(int64_t count) override { return SetResourceCount(count); }
    void Store(int64_t count) override;
    int64_t Count() const override { return resourceCount; }

    Handle<Image> icon;
    Handle<Text> nameText;
    int64_t resourceCount = 0;
};

// The window that sends resources to another player's city. Parameter: the city's Ref<Msg::WorldNodeData>.
class TransportMarchUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnTransport();

private:
    BOUND(TransportMarchUiInfo)
    void UpdateResouceDetail(Handle<BaseItemData> cell);
    void UpdateTime();
    void updateOwner();

    std::vector<Handle<TransMaterialCell>> transMaterials;
    // For each resource: the amount that arrives, and the amount that stays with the player.
    std::vector<Handle<Text>> resource, ownResource;
    Handle<Text> taxText, nameText, receiverText, timeText, loadText;
    Handle<Button> marchBtn;
    Ref<Msg::WorldNodeData> NodeData;
};
