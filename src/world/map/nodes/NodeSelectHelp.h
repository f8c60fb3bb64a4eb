#pragma once

// The mark that points out one node of the map for a few seconds.
class NodeSelectHelp {
public:
    Ref<Msg::WPoint> SelectPoint;  // tile of the node that waits for its mark; nothing once the mark has appeared
    bool IsSelectPoint(const Ref<Msg::WPoint>& point) const;

    void SetEffectParent(const Handle<SceneObject>& trans);
    void ShowSelectEffect();
    void HideSelectEffect();
    void Update();

private:
    double lastTime = 0;  // real time when the mark appeared
    Handle<SceneObject> parent, SelectEffect;
};
