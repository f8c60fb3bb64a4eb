#pragma once

class DebugGui;
class OvrenDebugMenu;

// An element on a page of the developers' menu.
class ZNDebugMenuItem : public Object {
public:
    virtual void SetupRect(float xOffset, float yOffset, float width, float height, int column);
    virtual void UpdateRect(float width);  // `width`: width of the item's column
    virtual void OnGUI(DebugGui& gui);

    int Column = 0;
    engine::Rect Rect;
};

// A text. Its handlers run in every frame and can change it.
class ZNDebugMenuLabel : public ZNDebugMenuItem {
public:
    using ZNDebugMenuLabelHandler = Delegate<void(ZNDebugMenuLabel& label)>;
    explicit ZNDebugMenuLabel(std::string text, ZNDebugMenuLabelHandler onTick = {});
    void OnGUI(DebugGui& gui) override;

    std::string LabelText;
    Signal<ZNDebugMenuLabel&> ZNDebugMenuLabelTick;
};

// A button. `CustomData` tells its handlers which of several buttons it is.
class ZNDebugMenuButton : public ZNDebugMenuItem {
public:
    using ZNDebugMenuButtonItemHandler = Delegate<void(ZNDebugMenuButton& button)>;
    ZNDebugMenuButton(std::string text, ZNDebugMenuButtonItemHandler onClick, std::string customData = "");
    void OnGUI(DebugGui& gui) override;

    std::string ButtonText;
    const std::string CustomData;  // text by which a handler of several buttons recognises this one
    Signal<ZNDebugMenuButton&> ZNDebugMenuButtonClick;
};

// A switch that calls its handlers when the player changes it.
class ZNDebugMenuToggle : public ZNDebugMenuItem {
public:
    using ZNDebugMenuToggleHandler = Delegate<void(ZNDebugMenuToggle& toggle, bool isOn)>;
    ZNDebugMenuToggle(std::string text, bool isOn, ZNDebugMenuToggleHandler onChange, std::string customData = "");
    void OnGUI(DebugGui& gui) override;

    const std::string CustomData;
    Signal<ZNDebugMenuToggle&, bool> ZNDebugMenuToggleClick;

private:
    std::string text_;
    bool isOn_;
};

// A text field. Its handlers can correct what the player types.
class ZNDebugMenuAutoTextField : public ZNDebugMenuItem {
public:
    using ZNDebugMenuAutoTextFieldHandler =
        Delegate<std::string(ZNDebugMenuAutoTextField& field, const std::string& text)>;
    explicit ZNDebugMenuAutoTextField(std::string text, ZNDebugMenuAutoTextFieldHandler onChange = {},
                                      std::string customData = "");
    void SetupRect(float xOffset, float yOffset, float width, float height, int column) override;
    void OnGUI(DebugGui& gui) override;

    std::string Text;
    const std::string CustomData;
    // Called when the player has changed the text. Each handler returns a text, and the field then shows the result of
    // the last handler.
    std::vector<ZNDebugMenuAutoTextFieldHandler> ZNDebugMenuTextFieldHandler;
};

// A text field with a button beside it.
class ZNDebugMenuTextField : public ZNDebugMenuAutoTextField {
public:
    using ClickHandler = Delegate<void(ZNDebugMenuTextField& field, const std::string& text)>;
    ZNDebugMenuTextField(std::string buttonText, std::string text, ClickHandler onClick, std::string customData = "",
                         ZNDebugMenuAutoTextFieldHandler onChange = {});
    void SetupRect(float xOffset, float yOffset, float width, float height, int column) override;
    void UpdateRect(float width) override;
    void OnGUI(DebugGui& gui) override;

    std::string ButtonText;
    Signal<ZNDebugMenuTextField&, const std::string&> ZNDebugMenuTextFieldClick;

private:
    engine::Rect buttonRect_;
};

// Controls to type the value of a setting. The button "Set" does nothing unless a derived class overrides Set().
class ZNDebugMenuProtoSettingManipulator : public ZNDebugMenuItem {
public:
    explicit ZNDebugMenuProtoSettingManipulator(const std::string& /*settingName*/) {}
    void OnGUI(DebugGui& gui) override;

protected:
    virtual void Set() {}
    std::string valueInput;
};

// Buttons to set and reset a time. The button "Set" does nothing unless a derived class overrides Set().
class ZNDebugMenuTimeManipulator : public ZNDebugMenuItem {
public:
    ZNDebugMenuTimeManipulator(std::string title, std::string offsetName)
        : title(std::move(title)), offsetName(std::move(offsetName)) {}
    void OnGUI(DebugGui& gui) override;

protected:
    virtual void Set() {}
    std::string title, offsetName, timeInput;
};

// A button for each page of the menu except the first.
class ZNDebugMenuTableOfContents : public ZNDebugMenuItem {
public:
    explicit ZNDebugMenuTableOfContents(OvrenDebugMenu& menu) : menu_(menu) {}
    void OnGUI(DebugGui& gui) override;

private:
    OvrenDebugMenu& menu_;
    bool isSorted_ = true;
    Vector2 scrollPosition_{0};
};

// A growing text that shows its newest lines.
class ZNDebugTextArea : public ZNDebugMenuItem {
public:
    void Append(const std::string& line);  // adds a line, and also writes it to the log
    void OnGUI(DebugGui& gui) override;

private:
    std::string text_;
    Vector2 scrollPosition_{0};
};
