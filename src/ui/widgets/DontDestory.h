#pragma once

// Keeps its object when the scene changes.
class DontDestory : public Component {
public:
    void OnCreate() override { Owner().KeepAcrossScenes(); }

private:
    BOUND(DontDestory)
};
