#pragma once
#include "core/Singleton.h"

enum class ActivityButtonType : int32_t { BT_None = 0, BT_Damage = 1, BT_Milestone = 2 };

// A button of the HUD that is visible only while its window has something to show.
class IButtonVisible {
public:
    virtual ~IButtonVisible() = default;
    virtual ActivityButtonType GetButtonType() const = 0;
    virtual void UpdateButtonState() = 0;  // shows or hides the button
};

// Stores the buttons that implement IButtonVisible, so that a model can make them update themselves.
class VisibleButtonManager : public Single<VisibleButtonManager> {
public:
    void Init() override { buttonList.clear(); }
    void Register(Handle<IButtonVisible> button) { buttonList.push_back(std::move(button)); }
    void UnRegister(const Handle<IButtonVisible>& button) { std::erase(buttonList, button); }
    // Lets the first button of this type show or hide itself; with BT_None, all buttons.
    void Notify(ActivityButtonType type);

private:
    std::vector<Handle<IButtonVisible>> buttonList;
};
