#pragma once
#include <memory>
#include <string>
#include <vector>

class DebugGui;
class ZNDebugMenuPage;

// The developers' menu: a window over the game that shows one of its pages at a time.
class OvrenDebugMenu : public Component {
public:
    OvrenDebugMenu();
    ~OvrenDebugMenu() override;
    static const Handle<OvrenDebugMenu>& Instance() { return instance_; }

    void Open();  // the game below takes no touches until it is closed
    void Close();
    bool IsOpen() const { return _visible; }

    // The page of that name; it is made when there is none.
    ZNDebugMenuPage& GetMenuPage(const std::string& pageName);
    void SetSheet(int sheet) { _currentPage = sheet; }
    void ChangeSheet(int amount);  // the first page follows the last
    std::string GetCurrentPageName() const;

    void OnCreate() override { instance_ = this; }
    void OnFrame() override;

private:
    BOUND(OvrenDebugMenu)
    void MakeWindow();

    static inline Handle<OvrenDebugMenu> instance_;

    std::vector<std::unique_ptr<ZNDebugMenuPage>> MenuPages;
    int _currentPage = 0;
    bool _visible = false;
    Handle<SceneObject> window_;
    std::unique_ptr<DebugGui> gui_;
};
