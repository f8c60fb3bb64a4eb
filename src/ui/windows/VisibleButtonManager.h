#pragma once
#include <vector>

#include "core/Singleton.h"

enum class ActivityButtonType : int32_t { BT_None = 0, BT_Damage = 1, BT_Milestone = 2 };

// A button of the HUD that is only seen while there is something behind it.
class IButtonVisible {
public:
    virtual ~IButtonVisible() = default;
    virtual ActivityButtonType GetButtonType() const = 0;
    virtual void UpdateButtonState() = 0;  // shows or hides it as the game stands now
};

// Knows these buttons, so that a model can have them look again.
class VisibleButtonManager : public Single<VisibleButtonManager> {
public:
    void Init() override { buttonList.clear(); }
    void Register(Handle<IButtonVisible> button) { buttonList.push_back(std::move(button)); }
    void UnRegister(const Handle<IButtonVisible>& button) { std::erase(buttonList, button); }
    void Notify(ActivityButtonType type);  // the first of this type, or all for BT_None

private:
    std::vector<Handle<IButtonVisible>> buttonList;
};
