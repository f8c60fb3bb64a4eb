#pragma once
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "world/features/favourites/CollectionMono.h"

// Base class of the windows about one node of the map. It shows the star for favourites, keeps `nodeData` up to date,
// and closes when the node is gone or a march has been sent. ShowNode shows the rest. If that includes a model
// (UIManager::ShowWorldModel), the model is removed with the window. Parameter: Ref<Msg::WorldNodeData>.
class NodeDetailWindow : public BaseUI {
public:
    void InitUIData(const Values& parameters) final;
    void OnDestroy() override;

protected:
    virtual void ShowNode() = 0;
    // Returns the server's details about this node; nothing until they have arrived.
    const Msg::S2CWorldGetDetail* Detail() const;
    static void ShowItems(LoopScrollRect& list, const std::vector<int32_t>& itemIds);

    Ref<Msg::WorldNodeData> nodeData;

private:
    BOUND(NodeDetailWindow)
    void OnMarchUIClose();
    void FollowNode();

    Handle<CollectionMono> collection;
    bool isThere_ = false;
};
