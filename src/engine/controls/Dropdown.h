#pragma once
#include "engine/controls/Control.h"

namespace engine {

class Image;
class Text;
class Toggle;

// An entry of a drop-down's list. This component is on the object that is copied for each option.
class DropdownItem : public Component {
public:
    Handle<Text> text;
    Handle<Image> image;
    Handle<Toggle> toggle;  // on for the chosen option; a tap on it chooses the option

private:
    BOUND(DropdownItem)
};

// Shows the chosen one of several options; a tap opens a list with all of them.
class Dropdown : public Control {
public:
    struct Option {
        std::string text;
        Ref<Sprite> image;
        BOUND_RECORD(Option)
    };
    const std::vector<Option>& Options() const { return options_; }
    void SetOptions(std::vector<Option> options);
    void SetOptions(const std::vector<std::string>& texts);

    int GetValue() const { return value_; }  // the number of the chosen option, from 0
    // Chooses an option. If that changes the value, calls the listeners at once.
    void SetValue(int value);
    // Calls the listeners as if the value had changed, but doesn't change it.
    void RaiseChange(int value);

    BoundCalls change;     // calls from the XML file; they run before `onChange`
    Signal<int> onChange;  // listeners added by code

    void Open();
    void Close();
    bool IsOpen() const { return bool(openList_); }

    void OnCreate() override;
    void OnDisable() override;
    void OnPointerClick(const PointerEvent&) override;
    void OnSubmit() override;

protected:
    // CreateList creates the open list, AddItem one of its entries. Derived drop-downs whose list looks different
    // override them.
    virtual Handle<SceneObject> CreateList(Handle<SceneObject> listTemplate);
    virtual Handle<DropdownItem> AddItem(const Option& option, bool isChosen, Handle<DropdownItem> itemTemplate,
                                         std::vector<Handle<DropdownItem>>& items);

private:
    BOUND(Dropdown)
    void Choose(int value);
    void ShowValue();
    void KeepListOnScreen();
    void CatchTouchesAround();

    std::vector<Option> options_;
    int value_ = 0;
    Handle<Text> caption_;
    Handle<Image> captionImage_;
    Handle<SceneObject> list_;  // the template of the list: a hidden object with one DropdownItem inside
    Handle<SceneObject> openList_, around_;
};

}  // namespace engine
