#include <gtest/gtest.h>

#include <filesystem>

#include "KilledGame.h"
#include "content/AppSaveDataManager.h"
#include "engine/Engine.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"

namespace {

using Save = AppSaveDataManager;

std::string PathOf(const char* name) { return Files::PrivateFolder() + "/Fenmark/SystemDump/" + name + "dump.dump"; }
uint32_t CountIn(const char* name) {
    AppSaveData data;
    return Files::Exists(PathOf(name)) && data.SetMemory(Files::Read(PathOf(name))) ? data.saveCount : 0;
}

TEST(SaveDataTest, TheFileHasItsFormat) {
    AppSaveData data;
    data.saveCount = 258;
    data.SetInt("n", -2);
    data.SetFloat("f", 0.5f);
    data.SetFloat("f", 0.5005f);  // the value changes too little to count as changed
    data.SetString("ab", "abc");
    const Bytes file = data.GetMemory();
    const std::string body =
        "02010000"
        "0100"
        "01"
        "91"
        "00000001"
        "0100"
        "01"
        "99"
        "c0ffffff"
        "0100"
        "02"
        "9d9e"
        "0300"
        "9c9d9e";
    EXPECT_EQ(ToHex(std::span(file).subspan(40)), body);
    EXPECT_EQ(ToHex(std::span(file).first(8)), "51656c6400002000");
    EXPECT_EQ(Bytes(file.begin() + 8, file.begin() + 40), Sha256(std::span(file).subspan(40)));
    EXPECT_EQ(AppSaveData().GetMemory().size(), 50u);

    AppSaveData again;
    ASSERT_TRUE(again.SetMemory(file));
    EXPECT_EQ(again.GetMemory(), file);
    EXPECT_EQ(again.GetString("ab", ""), "abc");
    for (size_t i = 6; i < file.size(); ++i) {
        Bytes damaged = file;
        damaged[i] ^= 4;
        EXPECT_FALSE(again.SetMemory(damaged)) << i;
        EXPECT_FALSE(again.SetMemory(std::span(file).first(i))) << i;
    }
}

class SaveManagerTest : public testing::Test {
protected:
    // Starts the game again.
    void Restart() {
        if (root_) root_->DestroyNow();
        root_ = SceneObject::Create("GameRoot");
        root_->AddComponent<Save>();
    }
    Engine engine;

private:
    Handle<SceneObject> root_;
};

TEST_F(SaveManagerTest, EachSaveWritesTheCopiesThatWereNotRead) {
    const auto counts = [] { return std::array{CountIn("clash"), CountIn("error"), CountIn("warning")}; };
    Restart();
    EXPECT_EQ(counts(), (std::array{0u, 1u, 1u}));
    Restart();
    EXPECT_EQ(counts(), (std::array{0u, 1u, 1u}));
    Save::SetInt("gold", 5);
    Save::Save();
    Save::Save();
    EXPECT_EQ(counts(), (std::array{2u, 1u, 2u}));

    Bytes file = Files::Read(PathOf("clash"));
    file.back() ^= 1;
    Files::Write(PathOf("clash"), file);
    Restart();
    EXPECT_EQ(Save::GetInt("gold", 0), 5);
    Save::SetInt("gold", 6);
    Save::Save();
    EXPECT_EQ(counts(), (std::array{3u, 3u, 2u}));
}

TEST_F(SaveManagerTest, WhatDidNotFitOnTheDiskIsSavedLater) {
    Restart();
    Save::SetString("hero", "Ada");
    std::filesystem::create_symlink("/dev/full", PathOf("error") + ".new");
    EXPECT_FALSE(Save::Save());
    EXPECT_EQ(CountIn("error"), 1u);
    EXPECT_TRUE(Save::Save());
    Restart();
    EXPECT_EQ(Save::GetString("hero", ""), "Ada");
}

TEST_F(SaveManagerTest, AllCopiesCanBeMadeToKnowTheInstallation) {
    Restart();
    EXPECT_FALSE(Save::CheckUUID());
    Save::SetString(Save::SAVE_KEY_UUID, "4f0c");
    EXPECT_TRUE(Save::CheckUUID());
    for (const char* name : {"clash", "error", "warning"}) {
        AppSaveData copy;
        EXPECT_TRUE(copy.SetMemory(Files::Read(PathOf(name)))) << name;
        EXPECT_EQ(copy.GetString(Save::SAVE_KEY_UUID, ""), "4f0c") << name;
    }
}

TEST_F(SaveManagerTest, TooLongTextsAreRefused) {
    Restart();
    Save::SetString("text", std::string(65'535, 'x'));
    Save::SetInt(std::string(255, 'x'), 1);
    EXPECT_FALSE(Save::IsString("text") || Save::IsInt(std::string(255, 'x')));
    Save::SetString("text", std::string(65'534, 'x'));
    EXPECT_TRUE(Save::IsString("text"));
}

TEST(KilledGameTest, TheLastCompleteSaveIsThere) {
    constexpr int kKills = 140;
    const DeviceFolder folder;
    std::mt19937 random(7);
    int32_t saved = 0;
    for (int kills = 0; kills <= kKills && !HasFailure(); ++kills) {
        Engine engine;
        Files::SetDeviceFolder(folder);
        SceneObject::Create("GameRoot")->AddComponent<Save>();
        const int32_t found = Save::GetInt("n", 0);
        EXPECT_TRUE(found == saved || found == saved + 1) << saved << " " << found << " after " << kills;
        saved = PlayAndKill(random() % 2000, [&](const auto& report) {
            for (int32_t n = found + 1;; ++n) {
                Save::SetInt("n", n);
                if (Save::Save()) report(n);
            }
        });
    }
}

}  // namespace
