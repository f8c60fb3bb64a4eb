#pragma once
#include "debug/menu/ZNDebugMenuItem.h"

// A list of items in two columns.
class DebugColumns {
public:
    static constexpr int kMaxColumns = 2;

    void AddVerticalSpace(float height) { _currentYOffset += height; }

    std::function<void(DebugGui& gui)> CustomOnGUI;  // if set, draws the page's content in place of the items
    bool UseFullWidth = false;
    bool Dirty = false;  // whether the items need new positions

protected:
    using Items = std::vector<Ref<ZNDebugMenuItem>>;
    static constexpr float kLeft = 10, kTop = 80;

    void Add(Ref<ZNDebugMenuItem> item, float width, float height);
    void BeginNextColumn();
    void PlaceItems(float width);
    Items ItemsOf(int column) const;

    Items items_;
    int _currentColumn = 0;
    float _currentXOffset = kLeft, _currentYOffset = kTop;
    Vector2 scrollPosition_{0};
};

// A page of the developers' menu.
class ZNDebugMenuPage : public DebugColumns {
public:
    ZNDebugMenuPage(OvrenDebugMenu& menu, std::string name) : Name(std::move(name)), menu_(menu) {}

    const std::string Name;

    void AddItem(Ref<ZNDebugMenuItem> item, float height);
    void GoToNextColumn();
    void ClearItems();
    void OnGUI(DebugGui& gui);

private:
    void ShowNavigation(DebugGui& gui);
    void ShowColumn(DebugGui& gui, const Items& column, float width);

    OvrenDebugMenu& menu_;
};

// An item that contains other items and scrolls them.
class ZNDebugScrollArea : public ZNDebugMenuItem, public DebugColumns {
public:
    ZNDebugScrollArea();

    void AddItem(Ref<ZNDebugMenuItem> item, float height);
    void GoToNextColumn();
    void ClearItems();
    void ClearAfterFirstNItems(int n);

    void UpdateRect(float width) override;
    void OnGUI(DebugGui& gui) override;
};
