#include "ui/tips/Tips.h"

#include "engine/Dice.h"
#include "ui/text/LocalizationMgr.h"

BIND(Tips, Label, Content, fadesTo)

namespace {
constexpr int kCount = 11;
constexpr double kInterval = 6;
constexpr float kFadeTime = 0.5f;
}  // namespace

// Translates the text here instead of in OnStart: a loading screen can be drawn before OnStart runs, and would show the
// text's key.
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
