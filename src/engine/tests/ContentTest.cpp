#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/content/Bundle.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/content/TextAsset.h"
#include "engine/device/Files.h"

namespace {

class ContentTest : public testing::Test {
protected:
    ContentTest() {
        Clock::SetManual(1000);
        before_ = SetLogSink([this](LogLevel, std::string_view line) { log.append(line).append("\n"); });
    }
    ~ContentTest() override { SetLogSink(before_); }

    static Bytes Pack(std::initializer_list<std::pair<const char*, std::string>> files) {
        std::vector<ZipEntry> entries;
        for (const auto& [name, text] : files) entries.push_back({name, {text.begin(), text.end()}});
        return Bundle::Pack(entries);
    }

    std::string log;
    Engine engine;
    Assets& assets = Assets::Current();

private:
    LogSink before_;
};

TEST_F(ContentTest, ABundleServesItsAssetsUntilItIsClosed) {
    const auto file = Pack({{"Prefab2/Door.xml", "<object><copy of='Knob'/></object>"},
                            {"Prefab2/Knob.xml", "<object tag='round'/>"},
                            {"language/lang_en.txt", std::string(100000, 'x')}});
    EXPECT_EQ(file, Pack({{"Prefab2/Door.xml", "<object><copy of='Knob'/></object>"},
                          {"Prefab2/Knob.xml", "<object tag='round'/>"},
                          {"language/lang_en.txt", std::string(100000, 'x')}}));
    EXPECT_EQ(Bytes(file.begin(), file.begin() + 9), Bytes(Bundle::kSignature.begin(), Bundle::kSignature.end()));

    const auto bundle = Bundle::Open(file);
    const auto door = assets.Get<Template>("Prefab2/Door");
    EXPECT_EQ(door->Instantiate()->Child(0)->Tag(), "round");
    EXPECT_EQ(assets.Find<TextAsset>("language/lang_en")->text.size(), 100000u);

    const auto request = bundle->LoadAllLater();
    EXPECT_FALSE(request->IsDone());
    engine.Frame(0.1);
    EXPECT_TRUE(request->IsDone());
    ASSERT_EQ(request->All().size(), 3u);
    EXPECT_EQ(request->Result(), assets.Find<Template>("Prefab2/Door"));

    bundle->Close(Bundle::Loaded::Forget);
    EXPECT_FALSE(assets.Find<Template>("Prefab2/Door"));
    EXPECT_EQ(door->Instantiate()->Name(), "Door(Clone)");
    EXPECT_EQ(log, "");
}

TEST_F(ContentTest, WhatIsNoBundleIsRefused) {
    const Bytes whole = Pack({{"a.txt", std::string(1000, 'a')}});
    EXPECT_THROW(Bundle::Open(std::span(whole).first(60)), ZipError);
    EXPECT_THROW(Bundle::Open(Zip({{"a.txt", {}}})), ZipError);
    EXPECT_THROW(Bundle::Open("no such file"), FileError);
}

TEST_F(ContentTest, NamesCannotLeaveTheFolders) {
    EXPECT_TRUE(assets.Open("theme.xml"));
    for (const char* name : {"../run", "/etc/passwd", "scenes/../../run", "..", "", "a\\..\\b"})
        EXPECT_FALSE(assets.Open(name)) << name;
}

TEST_F(ContentTest, UnusedAssetsGoAndUnknownOnesAreToldOnce) {
    const auto bundle = Bundle::Open(Pack({{"a.txt", "old"}}));
    Handle<TextAsset> text = assets.Get<TextAsset>("a").Get();
    const auto holder = assets.Get<TextAsset>("a");
    assets.UnloadUnused();
    EXPECT_TRUE(text);
    assets.Forget(holder);
    EXPECT_NE(assets.Get<TextAsset>("a"), holder);
    text = assets.Get<TextAsset>("a").Get();
    assets.UnloadUnused();
    EXPECT_FALSE(text);
    for (int i = 0; i < 2; ++i) EXPECT_TRUE(assets.Get<Template>("Prefab2/Nowhere"));
    EXPECT_EQ(log, "there is no template Prefab2/Nowhere\n");
}

TEST_F(ContentTest, ASceneWaitsUntilItMayTakeOver) {
    const auto bundle =
        Bundle::Open(Pack({{"scenes/Town.xml", "<scene index='2'><object name='Square'/>\n<object/></scene>"}}));
    Scenes& scenes = Scenes::Current();
    const auto old = SceneObject::Create("old"), kept = SceneObject::Create("kept");
    kept->KeepAcrossScenes();

    const auto load = scenes.Load("Town", Scenes::Activation::Held);
    float progress = 0;
    for (int polls = 0; progress < 0.899f; ++polls) {  // within one frame
        ASSERT_LT(polls, 10);
        const float next = load->Progress();
        EXPECT_GE(next, progress);
        progress = next;
    }
    engine.Frame(0.1);
    EXPECT_FALSE(load->IsDone());
    EXPECT_TRUE(old);

    load->Allow();
    engine.Frame(0.1);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(load->Progress(), 1);
    EXPECT_FALSE(old);
    EXPECT_TRUE(kept);
    EXPECT_EQ(scenes.ActiveName(), "Town");
    EXPECT_EQ(scenes.ActiveIndex(), 2);
    EXPECT_TRUE(SceneObject::Find("Square"));
    engine.Frame(0.5);
    EXPECT_NEAR(scenes.TimeSinceLoad(), 0.5, 1e-6);
}

TEST_F(ContentTest, AnUnknownSceneIsEmptyAndHoldsNobodyUp) {
    const auto load = Scenes::Current().Load("Nowhere");
    engine.Frame(0.1);
    EXPECT_TRUE(load->IsDone());
    EXPECT_EQ(log, "there is no scene Nowhere\n");
}

}  // namespace
