#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// Whose language the window sets: that of the player or of the alliance.
enum class LanguageSetType : int32_t { PlayerLanguageSet = 0, AllianceLanguageSet = 1 };

// A language that can be chosen, by its row in the table of the game's languages, or of those that alliances speak.
struct LanguageTypeSet {
    int id = 0;
    std::string name;
    bool isCurrent = false;
};

// A row in the list of languages.
class LanguageSetCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a LanguageTypeSet
    const LanguageTypeSet& Language() const { return language_; }

private:
    BOUND(LanguageSetCell)
    Handle<Text> Desc;
    LanguageTypeSet language_;
};

// The window of the game's languages, or of those that an alliance can speak. A chosen game language applies at once,
// on every screen.
class LanguageSetUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [LanguageSetType]
    void SetLanguage();                                  // sets the marked language; called by the button
    // SetPlayerLanguageInfo and GetAliianceLanguageSet set the language with this id. If it is the current one, they
    // only close the window.
    void SetPlayerLanguageInfo(int id);
    void GetAliianceLanguageSet(int id);

private:
    BOUND(LanguageSetUI)
    void BackLanguageID(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> loopScrollRect;
    LanguageSetType type_ = LanguageSetType::PlayerLanguageSet;
    int ID = -1, CurID = -1;  // ids of the marked and of the current language; -1: none
};
