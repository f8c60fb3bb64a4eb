#include <gtest/gtest.h>

#include <pugixml.hpp>

#include "engine/content/Assets.h"
#include "engine/content/XmlFile.h"
#include "ui/windows/BaseUI.h"

namespace {

class WindowOfElements : public BaseUI {
public:
    void InitUIData(const Values&) override {}
    void LeftButton() {}
    void RightButton() {}

private:
    BOUND(WindowOfElements)
};
BIND(WindowOfElements, LeftButton, RightButton)

TEST(ThemeTest, EveryElementCanBeMade) {
    Engine engine;
    std::string log;
    const auto before = SetLogSink([&](LogLevel, std::string_view line) { log.append(line).append("\n"); });
    const XmlFile theme("theme.xml", Assets::Current().Open("theme.xml")->Text());
    int count = 0;
    for (const pugi::xml_node element : theme.Root().child("elements").children()) {
        if (element.type() != pugi::node_element) continue;
        // The element stands in a window, a cell and a group of tabs, because it may call their operations.
        const std::string xml = fmt::format(
            "<object class='WindowOfElements'><BaseItemDataCanSelect/><tabs><{}/></tabs></object>", element.name());
        EXPECT_TRUE(Template::Parse(xml, element.name())->Instantiate());
        ++count;
    }
    SetLogSink(before);
    EXPECT_EQ(log, "");
    EXPECT_GT(count, 20);
}

}  // namespace
