#pragma once
#include "ui/windows/BaseUI.h"

// The window with a page of help. Its parameter is the id of a row of the table Help, or the text itself.
class HelpUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ShowTipsByID(int id);
    void ShowTipsByString(const std::string& des);

private:
    BOUND(HelpUI)
    Handle<Text> Title, Desc;
};

// A window that shows a text. Its parameter is that text.
class HelpDescUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(HelpDescUI)
    Handle<Text> Desc;
};

// A window that shows what its template says, and no more.
class NoFunctionUI : public BaseUI {
private:
    BOUND(NoFunctionUI)
};
