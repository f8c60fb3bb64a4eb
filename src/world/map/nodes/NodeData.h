#pragma once

class NodeSelectHelp;
class OvrenComponent;
namespace Msg {
struct WorldNodeData;
}

// A node of the map that the server has sent, and its view.
class NodeData {
public:
    void InitData(const Ref<Msg::WorldNodeData>& data, int key);
    void UpdateData(const Ref<Msg::WorldNodeData>& data, bool isUpdate);
    bool IsInRectRange() const { return isInRectRange_; }  // close enough to the camera to have a HUD
    void SetIsInRectRange(bool isInside);

    void InitOvrenEntity(bool isFlyIn);
    bool RemoveOvrenEntity(bool serverDel);  // true: the view stays until the defeat has been shown
    void DelayRecycle();                     // releases the view after the defeat has been shown

    Ref<Msg::WorldNodeData> ServerData;
    int nodeDataKey = 0;
    Handle<OvrenComponent> ovren;          // nothing until the node gets its view
    NodeSelectHelp* nodeSelect = nullptr;  // set after the node has been marked
    bool IsWorldGet = false;               // the view that is being merged contains this node

private:
    void RecycleView();

    bool isInRectRange_ = false;
};
