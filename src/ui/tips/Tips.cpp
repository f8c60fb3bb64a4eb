#include "ui/tips/Tips.h"

#include "engine/Dice.h"
#include "ui/text/LocalizationMgr.h"

BIND(Tips, Label, Content, fadesTo)

namespace {
constexpr int kCount = 11;
constexpr double kInterval = 6;
constexpr float kFadeTime = 0.5f;
}  // namespace

// Not in OnStart: the first picture of a loading screen can be drawn before, and would show the key.
void Tips::OnCreate() { Label->SetText(LocalizationMgr::GetTextForKey(Label->GetText())); }

void Tips::ShowTips() {
    UpdateContent();
    CancelCall(&Tips::RefreshContent);
    CallEvery(kInterval, &Tips::RefreshContent, kInterval);
}

void Tips::UpdateContent() {
    const int number = Dice::Roll(1, kCount);
    Content->SetText(LocalizationMgr::GetTextForKey(fmt::format("UI.Tips.{}", number)));
}

void Tips::RefreshContent() {
    Tweener::Fade(Content, fadesTo, kFadeTime).OnComplete(this, [this] {
        UpdateContent();
        Tweener::Fade(Content, 1, kFadeTime);
    });
}
