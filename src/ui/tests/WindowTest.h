/*
 * Provides windows that log their life cycle and a fixture that runs them under a UIManager. A
 * test writes window templates into the private folder, which the constructor has added to the
 * asset folders, opens them through manager, lets frames pass with Wait and reads the log with
 * Happened. The log and the onInit hook are static, so all TestWindow objects share them, and the
 * fixture resets both before each test.
 */
#pragma once
#include <gtest/gtest.h>

#include "app/App.h"
#include "core/OvrenDebug.h"
#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "engine/device/Screen.h"
#include "engine/input/TouchRouter.h"
#include "tables/TableSource.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIManager.h"

// A window that remembers what happens to it.
class TestWindow : public BaseUI {
public:
    static inline std::vector<std::string> happened;
    static inline std::function<void(TestWindow&, const Values&)> onInit;

    void InitUIData(const Values& parameters) override {
        Note("init");
        if (onInit) onInit(*this, parameters);
    }
    void OnPause(const PrefabUiInfo& newUI, const std::string& name) override {
        BaseUI::OnPause(newUI, name);
        // The base call comes first because the note depends on whether the window is still active
        // after it.
        Note(Owner().IsActive() ? "goes on" : "pause");
    }
    void OnResume() override {
        BaseUI::OnResume();
        Note("resume");
    }
    void OnExit() override {
        // Noted before the base call, so this entry precedes whatever that call leads to.
        Note("exit");
        BaseUI::OnExit();
    }
    void OnDestroy() override {
        Note("gone");
        BaseUI::OnDestroy();
    }

private:
    BOUND(TestWindow)
    void Note(const std::string& what) { happened.push_back(uiName + " " + what); }
};

// A test with the window manager, on a screen of 1920 by 1080 pixels. The test writes the templates of its windows.
class WindowTest : public testing::Test {
protected:
    WindowTest() {
        ForgetTables();
        Clock::SetManual(1'700'000'000);
        Screen::SetSize(1920, 1080);
        Assets::Current().AddFolder(Files::PrivateFolder());
        manager = Assets::Current().Get<Template>("Prefab2/UIManager")->Instantiate()->GetComponent<UIManager>();
        TestWindow::happened.clear();
        // A hook left by an earlier test could refer to locals that no longer exist.
        TestWindow::onInit = nullptr;
        Wait(1);
    }
    ~WindowTest() override { App::SetGameMode(GameMode::StartLoading); }

    // Writes the template of a window.
    void Write(const std::string& name, const std::string& xml) {
        Files::Write(Files::PrivateFolder() + "/Prefab2/" + name + ".xml", xml);
    }
    void WriteWindow(const std::string& name, const std::string& type, const std::string& content = "") {
        Write(name, "<object class='TestWindow' uiType='" + type + "'>" + content + "</object>");
    }
    void Wait(double seconds) {
        for (; seconds > 0.001; seconds -= 0.05) engine.Frame(0.05);
    }
    static bool TakesTouches() { return TouchRouter::IsOn(); }
    // Reading clears the log, so each call returns only what was noted since the previous one.
    std::string Happened() {
        const std::string all = fmt::format("{}", fmt::join(TestWindow::happened, ", "));
        TestWindow::happened.clear();
        return all;
    }

    Engine engine;
    Handle<UIManager> manager;
};
