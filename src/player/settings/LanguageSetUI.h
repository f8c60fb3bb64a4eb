#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Text;
}

// Whose language is chosen.
enum class LanguageSetType : int32_t { PlayerLanguageSet = 0, AllianceLanguageSet = 1 };

// A language that can be chosen, by its row in the table of the game's languages, or of those that alliances speak.
struct LanguageTypeSet {
    int id = 0;
    std::string name;
    bool isCurrent = false;
};

// One of these in the list.
class LanguageSetCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // a LanguageTypeSet
    const LanguageTypeSet& Language() const { return language_; }

private:
    BOUND(LanguageSetCell)
    Handle<Text> Desc;
    LanguageTypeSet language_;
};

// The languages of the game; the chosen one holds at once, on every screen. Or those that an alliance can speak.
class LanguageSetUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [LanguageSetType]
    void SetLanguage();                                  // the one that is marked
    // By their rows. The language that holds already only closes the window.
    void SetPlayerLanguageInfo(int id);
    void GetAliianceLanguageSet(int id);

private:
    BOUND(LanguageSetUI)
    void BackLanguageID(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> loopScrollRect;
    LanguageSetType type_ = LanguageSetType::PlayerLanguageSet;
    int ID = -1, CurID = -1;  // the row that is marked, and that of the language that holds
};
