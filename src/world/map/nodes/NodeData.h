#pragma once

class NodeSelectHelp;
class OvrenComponent;

// A node of the map that the server has sent, and the object that shows it, called its view.
class NodeData {
public:
    void InitData(const Ref<Msg::WorldNodeData>& data, int key);
    void UpdateData(const Ref<Msg::WorldNodeData>& data, bool isUpdate);
    // Returns whether the node is close enough to the camera to have a HUD.
    bool IsInRectRange() const { return isInRectRange_; }
    void SetIsInRectRange(bool isInside);

    void InitOvrenEntity(bool isFlyIn);
    // Releases the view; if the node was beaten (`serverDel`), the view may stay to show the defeat, and the function
    // returns true.
    bool RemoveOvrenEntity(bool serverDel);
    void DelayRecycle();  // releases the view after the defeat has been shown

    Ref<Msg::WorldNodeData> ServerData;
    int nodeDataKey = 0;
    Handle<OvrenComponent> ovren;          // the node's view; nothing until it has been created
    NodeSelectHelp* nodeSelect = nullptr;  // the mark on this node; nothing if the node isn't marked
    // Whether the server's new list of nodes contains this node; set while the list is merged.
    bool IsWorldGet = false;

private:
    void RecycleView();

    bool isInRectRange_ = false;
};
