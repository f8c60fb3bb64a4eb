#pragma once
#include "ui/windows/BaseUI.h"

// The window that announces a skill that a hero has just unlocked. Parameters: [id of the hero, the skill's row].
class SkillUnlockFullTips : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void CloseUI() override;  // also closes the other popups below it
    void OnExit() override;

private:
    BOUND(SkillUnlockFullTips)
    static void ShowHero(int model);  // shows the hero, who cheers; `model`: id of the hero's row in ModelShowParameter

    Handle<Image> SkillImage;
    Handle<Text> NameText, DescText;
};
