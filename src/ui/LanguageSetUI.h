/*
 * Declares a cell that shows one language and a window that holds the list of them. The cell keeps
 * its row so that the window can read the choice back from whichever cell was tapped.
 */
#pragma once
#include "gds/LanguageSet.h"
#include "ui/BaseItemDataCanSelect.h"
#include "ui/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Text;
}

enum class LanguageSetType : int32_t { PlayerLanguageSet = 0, AllianceLanguageSet = 1 };

class LanguageSetCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    const Ref<Ovren::GDS::LanguageSet>& Language() const { return language_; }

private:
    BOUND(LanguageSetCell)
    Handle<Text> Desc;
    // Null until the first ChangeData.
    Ref<Ovren::GDS::LanguageSet> language_;
};

// The languages of the game; the chosen one holds at once, on every screen.
class LanguageSetUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void SetLanguage();

private:
    BOUND(LanguageSetUI)
    void BackLanguageID(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> loopScrollRect;
    // Null until a cell is tapped.
    Ref<Ovren::GDS::LanguageSet> chosen_;
};
