/*
 * Draws one page of a paged menu in a window built from a template. Open and Close only flip a
 * flag and the block on the game's UI; OnFrame carries the flag over to the window, which it
 * creates on the first visible frame. While visible, each frame refreshes the title and lets the
 * current page request its controls between BeginFrame and EndFrame.
 */
#include "debug/OvrenDebugMenu.h"

#include "app/App.h"
#include "debug/DebugGui.h"
#include "debug/ZNDebugMenuPage.h"
#include "engine/content/Template.h"
#include "engine/text/Text.h"
#include "ui/windows/UIManager.h"

BIND(OvrenDebugMenu)

namespace {

// Over all windows, and as fine as the screen.
constexpr const char* kWindow = R"(
    <object name="DebugMenu"><Canvas order="1000" ownOrder="true" match="1"/>
        <panel fill="16"><text name="title" top="4" height="50" left="20" right="20" style="heading"/>
            <object name="surface" fill="10" top="54"/></panel>
    </object>)";

bool IsGameLoaded() { return App::GetGameMode() != GameMode::StartLoading; }

}  // namespace

OvrenDebugMenu::OvrenDebugMenu() = default;
OvrenDebugMenu::~OvrenDebugMenu() = default;

void OvrenDebugMenu::Open() {
    _visible = true;
    if (IsGameLoaded()) UIManager::ShowBlockLoadingUI();
}

void OvrenDebugMenu::Close() {
    _visible = false;
    if (IsGameLoaded()) UIManager::HideBlockLoadingUI();
}

ZNDebugMenuPage& OvrenDebugMenu::GetMenuPage(const std::string& pageName) {
    for (const auto& page : MenuPages)
        if (page->Name == pageName) return *page;
    // Pages are held by pointer, so references returned earlier stay valid when the vector grows.
    return *MenuPages.emplace_back(std::make_unique<ZNDebugMenuPage>(*this, pageName));
}

void OvrenDebugMenu::ChangeSheet(int amount) {
    const int count = static_cast<int>(MenuPages.size());
    _currentPage += amount;
    // With 5 pages, -1 from page 0 gives 4, and 1 from page 4 gives 0. Any overshoot lands on 0,
    // so steps aren't carried round the end.
    if (_currentPage < 0) _currentPage = count - 1;
    if (_currentPage >= count) _currentPage = 0;
}

std::string OvrenDebugMenu::GetCurrentPageName() const {
    const auto page = static_cast<size_t>(_currentPage);
    return page < MenuPages.size() ? MenuPages[page]->Name : "Debug Window";
}

void OvrenDebugMenu::MakeWindow() {
    window_ = Template::Parse(kWindow, "debug menu")->Instantiate(&Owner());
    gui_ = std::make_unique<DebugGui>(window_->FindInside("surface"));
}

void OvrenDebugMenu::OnFrame() {
    // Must come before the return below, or a closed menu would leave its window on the screen.
    if (window_) window_->SetActive(_visible);
    if (!_visible) return;
    if (!window_) MakeWindow();
    window_->FindInside("title")->GetComponent<Text>()->SetText(GetCurrentPageName());
    gui_->BeginFrame();
    if (const auto page = static_cast<size_t>(_currentPage); page < MenuPages.size()) {
        MenuPages[page]->OnGUI(*gui_);
    } else if (MenuPages.empty()) {
        gui_->Label(gui_->Flow({800, 50}), "No menu pages have been setup for the debug menu!");
        if (gui_->Button(gui_->Flow({300, 60}), "Close")) Close();
    }
    gui_->EndFrame();
}
