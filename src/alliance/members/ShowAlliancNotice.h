#pragma once
#include "ui/windows/InfoUiBase.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// What the officers of the player's alliance want everybody to read.
class ShowAlliancNotice : public InfoUiBase {
public:
    void InitUIData(const Values& parameters) override;
    void EditorNotice();

private:
    BOUND(ShowAlliancNotice)
    Handle<Text> Notice;
    Handle<Button> NoticButton;
};
