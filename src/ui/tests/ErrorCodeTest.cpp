/*
 * Feeds a small error table to the code that shows server errors, and checks how each error
 * appears.
 */
#include "core/OvrenUtils.h"
#include "tables/TableSource.h"
#include "ui/tests/WindowTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

TEST_F(WindowTest, ErrorsOfTheServerAreShownAsTheirTableSays) {
    // The columns are the code, the way to show it and the key of its text.
    SetTableSource([](const std::string&) { return "31\t1\tErr.Full\n32\t2\tErr.Gone\n33\t9\tErr.Quiet\n"; });
    LocalizationMgr::SetText("Err.Full", "The bag is full");
    LocalizationMgr::SetText("Err.Gone", "It is gone");
    const auto seen = [] {
        std::string all;
        for (const auto& text : UIManager::GetCanvas()->Owner().GetComponentsInChildren<Text>())
            all += text->GetText() + "|";
        return all;
    };
    // Code 30 is not in the table, and 33 has a way that shows nothing.
    for (const int code : {30, 33}) OvrenUtils::ErrorCodeShow(code);
    EXPECT_EQ(seen(), "");
    OvrenUtils::ErrorCodeShow(31);
    EXPECT_NE(seen().find("The bag is full"), std::string::npos) << seen();
    EXPECT_EQ(UIManager::GetCurrentUIName(), "");
    OvrenUtils::ErrorCodeShow(32);
    EXPECT_NE(seen().find("It is gone"), std::string::npos) << seen();
    // Way 1 showed a passing text; way 2 opens a popup.
    EXPECT_EQ(UIManager::GetCurrentUIName(), UIName::UI_ConfirmPopup);
}

}  // namespace
