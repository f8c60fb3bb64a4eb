#include "ui/widgets/Tips.h"

#include <random>

#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "ui/text/LocalizationMgr.h"

BIND(Tips, Label, Content)

namespace {
constexpr int kCount = 11;
constexpr double kInterval = 6;
constexpr float kFadeTime = 0.5f;
}  // namespace

void Tips::OnStart() { Label->SetText(LocalizationMgr::GetTextForKey(Label->GetText())); }

void Tips::ShowTips() {
    UpdateContent();
    CancelCall(&Tips::RefreshContent);
    CallEvery(kInterval, &Tips::RefreshContent, kInterval);
}

void Tips::UpdateContent() {
    static std::minstd_rand random{std::random_device()()};
    const int number = std::uniform_int_distribution(1, kCount)(random);
    Content->SetText(LocalizationMgr::GetTextForKey(fmt::format("UI.Tips.{}", number)));
}

void Tips::RefreshContent() {
    Tweener::Fade(Content, 0, kFadeTime).OnComplete(this, [this] {
        UpdateContent();
        Tweener::Fade(Content, 1, kFadeTime);
    });
}
