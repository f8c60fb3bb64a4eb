#pragma once

class NodeSelectHelp;
class OvrenComponent;
namespace Msg {
struct WorldNodeData;
}

// A node of the map that the server has told of, and what shows it.
class NodeData {
public:
    void InitData(const Ref<Msg::WorldNodeData>& data, int key);
    void UpdateData(const Ref<Msg::WorldNodeData>& data, bool isUpdate);
    bool IsInRectRange() const { return isInRectRange_; }  // close enough to the camera to have a HUD
    void SetIsInRectRange(bool isInside);

    void InitOvrenEntity(bool isFlyIn);
    bool RemoveOvrenEntity(bool serverDel);  // true: the view stays until it has shown its defeat
    void DelayRecycle();                     // it has

    Ref<Msg::WorldNodeData> ServerData;
    int nodeDataKey = 0;
    Handle<OvrenComponent> ovren;          // nothing until its turn has come
    NodeSelectHelp* nodeSelect = nullptr;  // once it has had the mark
    bool IsWorldGet = false;               // while an answer is merged: it is in there

private:
    void RecycleView();

    bool isInRectRange_ = false;
};
