#pragma once
#include "msg/all.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/BaseUI.h"
#include "world/features/favourites/CollectionMono.h"

// What the windows about one node of the map have in common: [Ref<Msg::WorldNodeData>]. They have a favourite's star
// and a view of the model, follow what becomes of the node, and close when it is gone or a march has been sent.
class NodeDetailWindow : public BaseUI {
public:
    void InitUIData(const Values& parameters) final;
    void OnDestroy() override;

protected:
    virtual void ShowNode() = 0;
    const Msg::S2CWorldGetDetail* Detail() const;  // nothing until that of this tile has come
    static void ShowItems(LoopScrollRect& list, const std::vector<int32_t>& itemIds);

    Ref<Msg::WorldNodeData> nodeData;

private:
    BOUND(NodeDetailWindow)
    void OnMarchUIClose();
    void FollowNode();

    Handle<CollectionMono> collection;
    bool isThere_ = false;
};
