/*
 * Checks that answers of the native part reach a component by the name of its object, which pages
 * are opened, and that the id and the copied text are kept.
 */
#include "engine/device/Device.h"

#include <gtest/gtest.h>

#include "engine/Engine.h"

namespace {

class NativeListener : public Component {
public:
    // Appends, so that an answer delivered twice would show.
    void Hear(std::string text) { heard += text; }
    std::string heard;

private:
    BOUND(NativeListener)
};
BIND(NativeListener, Hear)

TEST(DeviceTest, TheNativePartAnswersInTheNextFrame) {
    Engine engine;
    const auto listener = SceneObject::Create("SdkListener")->AddComponent<NativeListener>();
    Device::Current().nativePart = [](const std::string& method, const std::string& text) {
        Device::AnswerFromNative("SdkListener", "Hear", method + ":" + text);
    };
    Device::Current().CallNative("GameMsg", "{}");
    // The answer was already sent during CallNative but waits for the next Frame.
    EXPECT_EQ(listener->heard, "");
    engine.Frame();
    EXPECT_EQ(listener->heard, "GameMsg:{}");
}

TEST(DeviceTest, OnlyWebPagesAreOpened) {
    Engine engine;
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    for (const char* address : {"file:///etc/passwd", "/bin/sh", "--help", "javascript:alert(1)", "", "mailto:a@b.c"})
        EXPECT_FALSE(Device::Current().OpenPage(address)) << address;
    SetLogSink(before);
}

TEST(DeviceTest, TheDeviceKeepsItsIdAndTheCopiedText) {
    Engine engine;
    const std::string id = Device::Current().facts.id;
    EXPECT_EQ(id.size(), 32u);
    Device::Current().CopyText("Karn");
    EXPECT_EQ(Device::Current().PasteText(), "Karn");
    // Current() must still give a device after this, and with the same id.
    Device::Use(nullptr);
    EXPECT_EQ(Device::Current().facts.id, id);
}

}  // namespace
