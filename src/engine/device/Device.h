#pragma once

namespace engine {

// Information about the device.
struct DeviceFacts {
    std::string model, name;
    std::string id;  // random id of this installation; stays the same until the game is uninstalled
    std::string macAddress = "02:00:00:00:00:00";  // a placeholder, because systems no longer reveal the real address
    std::string system;                            // name and version of the operating system
    std::string language = "en_US";                // language and country
    int memory = 0;                                // main memory in MB
    std::string processor;
    int processorCount = 0, processorSpeed = 0;  // speed in MHz
    std::string graphics, graphicsVersion;
    int graphicsMemory = 0;  // in MB; 0 means that the processor draws
    float dotsPerInch = 0;   // 0 means unknown
    // `batteryState`: 2 charging, 3 in use, 5 full; desktops always report a full battery.
    int batteryPercent = 100, batteryState = 5;
    bool isForDevelopers = false;  // whether the game offers its developers' menu
};

// A message that a phone shows to the player at a later time, even if the game isn't running. Desktops don't show it.
struct Notification {
    int id = 0;
    double delay = 0;  // seconds from now
    std::string title, text;
    Color background;
    bool hasSound = true, vibrates = true, hasLights = true;
    std::string channel = "default";
};

// The device that the game runs on, and the small services of its system. This class serves desktops; other platforms
// derive their own from it. Tests may change `facts`.
class Device : public Object {
public:
    static Device& Current();
    static void Use(std::unique_ptr<Device> device);
    Device();

    DeviceFacts facts;
    // Acceleration as a phone's sensor reports it, in units of gravity; on desktops it never changes.
    Vector3 acceleration{0, -1, 0};
    Vector3 ownAcceleration{0};  // acceleration without gravity, while a phone's gyroscope is on; on desktops always 0
    bool isGyroscopeOn = false;
    float keyboardHeight = 0;  // pixels of the screen that a phone's on-screen keyboard covers; on desktops always 0

    virtual void CopyText(const std::string& text);
    virtual std::string PasteText();
    // Shows a page in the player's browser. Only http and https addresses are opened; for others it returns false.
    virtual bool OpenPage(const std::string& address);
    virtual void Vibrate() {}
    virtual void KeepScreenOn(bool on);

    virtual void Schedule(Notification notification);  // replaces an earlier notification with the same id
    virtual void Cancel(int id);
    virtual void ClearShown() {}
    const std::vector<Notification>& Scheduled() const { return scheduled_; }

    // Receives the game's messages to the native part of the app, which contains the libraries of shops and publishers.
    // That part answers with AnswerFromNative, which calls an operation of a scene object in the next frame. On the
    // desktop, a stand-in replaces the native part.
    using NativePart = Delegate<void(const std::string& method, const std::string& text)>;
    NativePart nativePart;
    virtual void CallNative(const std::string& method, const std::string& text) { nativePart(method, text); }
    static void AnswerFromNative(std::string object, std::string operation, std::string text);

private:
    std::string clipboard_;
    std::vector<Notification> scheduled_;
};

}  // namespace engine
