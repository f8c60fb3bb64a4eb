#include "engine/input/AutoPlayer.h"
#include "engine/text/Text.h"
#include "ui/tests/WindowTest.h"

// A window as docs/windows.md describes it: a class, and no file.

namespace {

class SupplyCell : public Component {
public:
    void ChangeData(int index, const Value& data) { shown = fmt::format("{}: {}", index, data.ToText()); }
    std::string shown;

private:
    BOUND(SupplyCell)
};
BIND(SupplyCell)

class SupplyUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override {
        FillCells(li_item, parameters);
        timeLeft->SetText("soon");
        CallEvery(1.0, &SupplyUI::RefreshTime);
    }
    void OnClickGain() { CloseImmediate(false); }

private:
    BOUND(SupplyUI)
    void RefreshTime() { timeLeft->SetText("now"); }

    std::vector<Handle<SupplyCell>> li_item;
    Handle<Text> timeLeft;
    Handle<SceneObject> button_get;
};
BIND(SupplyUI, li_item, timeLeft, button_get, OnClickGain)
TEMPLATES(SupplyUI, "Supply_win")

class ExampleTest : public WindowTest {};

TEST_F(ExampleTest, AWindowNeedsOnlyItsClass) {
    AutoPlayer player;
    WriteWindow("CityUI", "TypeScene");
    WriteWindow("Mail", "TypeMenu");
    for (const char* below : {"CityUI", "Mail"}) UIManager::OpenMenuUI(below);
    Happened();
    const auto window = UIManager::OpenMenuUI("Supply_win", {"metal"});
    ASSERT_TRUE(window);
    EXPECT_EQ(window->GetPrefabUiInfo().uiType, UIType::TypeWindow);
    std::string cells;
    for (const auto& cell : window->Owner().GetComponentsInChildren<SupplyCell>()) cells += cell->shown + " ";
    EXPECT_EQ(cells, "0: metal ");
    player.WaitFor("now");
    player.Tap("Get");
    player.Wait(0.5);
    EXPECT_FALSE(window);
    EXPECT_EQ(Happened(), "Mail goes on, Mail resume");
}

}  // namespace
