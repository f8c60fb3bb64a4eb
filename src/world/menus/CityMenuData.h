#pragma once

class MarchingQueue;

// The contents of the map's menu.
struct CityMenuData {
    struct Choice {
        std::string text, image;  // key of the button's text, and name of its sprite
        Delegate<void()> action;
    };

    bool IsDataEnable() const { return !choices.empty(); }
    void Clear() { *this = {}; }

    std::vector<Choice> choices;
    Vector3 followPos{0};
    Ref<Msg::WorldNodeData> nodeData;
    Ref<Msg::WPoint> pointTarget;  // the empty tile that the menu is for; nothing for other targets
    Handle<MarchingQueue> target;
};
