/*
 * Publishes Lua patches as the content tools do and runs them as the game does. A script goes
 * through WritePatches into a signed package, HotFixManager loads that package, and the tests tell
 * from replaced functions or from the script's own answers whether it was accepted. The fixture's
 * folders for assets, package and keys carry the state from one step to the next, so the order of
 * publishing and running matters.
 */
#include "../Patches.h"

#include <gtest/gtest.h>

#include "../Downloads.h"
#include "app/App.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/data/Crypto.h"
#include "net/ModelManager.h"
#include "patches/HotFixManager.h"
#include "player/PlayerInfoModel.h"
#include "tests/support/AutoPlayer.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// Members are initialized in the order of their declaration, so file_ has to stay behind package_,
// from which it is built.
class PatchesTest : public testing::Test {
protected:
    // Throws if WritePatches refuses the script. The asset has been overwritten by then, but the
    // package has not.
    void Put(std::string_view script) {
        Files::Write(assets_ + "/patches/HotFix.lua", script);
        WritePatches(assets_, package_);
    }
    // Starts the game with these patches, and returns the name that their script gives itself.
    std::string RunPackage(std::span<const uint8_t> package) {
        Files::SetPackageFolder(package_);
        Files::Write(file_, package);
        HotFixManager& patches = Engine::Get<HotFixManager>();
        // The old script has to go before its text asset is released and unloaded. Otherwise Init
        // could get the text that is still in memory instead of the file just written.
        patches.Destroy();
        AssetManager::Instance()->ReleaseTag(AssetManager::TextAssetResTag);
        Assets::Current().UnloadUnused();
        patches.Init("HotFix");
        // If the package was refused, no script answers and the result is an empty string.
        return patches.OnMono2GameDll("name", {}).Maybe<std::string>();
    }

    Engine engine_;
    const std::string assets_ = Files::PrivateFolder() + "/assets", package_ = Files::PrivateFolder() + "/package",
                      keys_ = Files::PrivateFolder() + "/keys", file_ = package_ + "/GameDll/HotFix.dll.bytes";
};

// A player's app downloads patches from the server, and they change what the player sees.
TEST_F(PatchesTest, TheyComeWithTheContent) {
    // Signs with the key of the app that this test runs.
    Files::Copy(Files::PackageFolder() + "/../../keys/patches", keys_ + "/patches");
    Files::Write(assets_ + "/Prefab2/Any.xml", "<object/>");
    WriteBundles(assets_, package_, ServerBeside::ContentFolder());
    // The loop object counts its own starts and frames, and OnMono2GameDll hands out a counter by
    // its name. Within the replacement, GetTextForKey has to mean the game's own function: if it
    // meant the replacement, every key except the one for quitting would recurse without end.
    Put(R"(
        HotFix = {HotFixLoop = {starts = 0, frames = 0}}
        function HotFix.HotFixLoop:Start() self.starts = self.starts + 1 end
        function HotFix.HotFixLoop:Update() self.frames = self.frames + 1 end
        function HotFix.HotFixLoop:OnMono2GameDll(name) return self[name] end

        function LocalizationMgr.GetTextForKey(key, parameters)
            if key == "Tips.QuitGame" then return "Stay a little longer!" end
            return LocalizationMgr.GetTextForKey(key, parameters)
        end)");
    ASSERT_EQ(WriteBundles(assets_, package_, ServerBeside::ContentFolder()), 2u);

    Clock::SetManual(1'767'258'000);
    LocalizationMgr::StartLoad();
    Engine::Get<ServerBeside>();
    Scenes::Current().Load("Loading");
    AutoPlayer player{.patience = 60};
    player.WaitUntil([] { return Scenes::Current().ActiveName() == "OpeningAnimation"; }, "the opening");
    // This changes the player on the server, so the app has to log in again to receive it.
    const auto endTutorial = [](server::Player& newcomer) { newcomer.Get<Msg::PlayerInfo>().fteStep = -1; };
    Engine::Get<ServerBeside>().server->Change(Model<PlayerInfoModel>()->GetPlayerInfo()->uid, endTutorial);
    App::ReLogin();
    player.WaitUntil([] { return Scenes::Current().ActiveName() == "MainPlain"; }, "the city");
    HotFixManager& patches = Engine::Get<HotFixManager>();
    // The script has started once although the app has logged in again since.
    EXPECT_EQ(patches.OnMono2GameDll("starts", {}).As<int>(), 1);
    EXPECT_GT(patches.OnMono2GameDll("frames", {}).As<int>(), 1);
    // The Escape key first closes the windows that have popped up.
    for (int presses = 0; presses < 8 && !player.Sees("Stay a little longer!"); ++presses) {
        player.Wait(1);
        player.Press("Escape");
        player.Wait(1);
    }
    player.WaitFor("Stay a little longer!");
    App::SetGameMode(GameMode::StartLoading);
    ModelManager::GetInstance().UnRegisterModel();
}

TEST_F(PatchesTest, OnlySignedOnesAreAccepted) {
    Files::SetPackageFolder(package_);
    const std::string file = package_ + "/GameDll/HotFix.dll.bytes";
    const auto run = [] {
        Engine::Get<HotFixManager>().Destroy();
        AssetManager::Instance()->ReleaseTag(AssetManager::TextAssetResTag);
        Assets::Current().UnloadUnused();
        Engine::Get<HotFixManager>().Init("HotFix");
        return OvrenUtils::GetShortTimeString(125);
    };
    EXPECT_EQ(run(), "02:05");
    Put("function OvrenUtils.GetShortTimeString() return 'patched' end");
    EXPECT_EQ(run(), "patched");

    const Bytes good = Files::Read(file);
    Bytes changed = good;
    // Flips one bit near the end, which is in the script and not in the signature.
    changed[changed.size() - 10] ^= 1;
    // The signature takes up the first 64 bytes. So these are a changed script, a script without
    // its signature, a signature without a script, and an empty file.
    for (const Bytes& bad :
         {changed, Bytes(good.begin() + 64, good.end()), Bytes(good.begin(), good.begin() + 64), Bytes()}) {
        Files::Write(file, bad);
        EXPECT_EQ(run(), "02:05");
    }
    Files::Write(file, good);
    EXPECT_EQ(run(), "patched");
    Files::Delete(keys_);  // signs with a new key, as an attacker would
    Files::Write(file, good);
    // Publishing with a new key also replaces the public key in the package. Putting the old one
    // back leaves a script whose signature is valid, but not for the key that the app knows.
    const std::string key = Files::ReadText(package_ + "/System/PatchKey.txt");
    Put("function OvrenUtils.GetShortTimeString() return 'forged' end");
    Files::Write(package_ + "/System/PatchKey.txt", key);
    EXPECT_EQ(run(), "02:05");
}

// A faulty patch has a valid signature, too. An attacker with access to the content service must not be able to bring
// it back.
TEST_F(PatchesTest, ADeviceTakesNoOlderPackageThanItHasHad) {
    // Doubled braces are how fmt writes a single one, so only the '{}' is filled in.
    const auto scriptOf = [](const char* name) {
        return fmt::format("HotFix = {{HotFixLoop = {{OnMono2GameDll = function() return '{}' end}}}}", name);
    };
    const auto publish = [&](const char* name) {
        Put(scriptOf(name));
        return Files::Read(file_);
    };
    const Bytes first = publish("first");
    // Put together by hand as a signature of the bare script followed by that script. This has to
    // come after the first call of publish, which provides the key that is read here.
    Bytes undated = engine::Sign(AsBytes(scriptOf("undated")), Files::Read(keys_ + "/patches"));
    for (const char letter : scriptOf("undated")) undated.push_back(static_cast<uint8_t>(letter));

    // The order counts: the undated package is accepted only as long as no dated one has run.
    // Afterwards it is refused like the other old ones below.
    EXPECT_EQ(RunPackage(undated), "undated") << "an earlier build has published it";
    EXPECT_EQ(RunPackage(first), "first");
    EXPECT_EQ(publish("first"), first) << "nothing has changed";
    const Bytes faulty = publish("faulty"), mended = publish("mended");
    EXPECT_EQ(RunPackage(faulty), "faulty");
    EXPECT_EQ(RunPackage(mended), "mended");
    for (const Bytes& old : {faulty, first, undated}) EXPECT_EQ(RunPackage(old), "");
    EXPECT_EQ(RunPackage(mended), "mended");
    // Publishing an old script again after others gives it a new place in the order, so it runs
    // although the earlier package with the same script was just refused.
    EXPECT_EQ(RunPackage(publish("first")), "first") << "the makers may go back";
}

// Installed apps refuse the whole script if it contains a mistake, and with it all good patches.
TEST_F(PatchesTest, MistakesAreNotPublished) {
    const std::string file = package_ + "/GameDll/HotFix.dll.bytes";
    Put("function OvrenUtils.GetShortTimeString() return 'good' end");
    const Bytes good = Files::Read(file);
    // A misspelled function, a misspelled table and a syntax error. Each follows a correct
    // replacement, which must not be published without the rest.
    for (const char* mistake :
         {"function OvrenUtils.GetShortTimeStrin() end", "function OvrenUtil.GetTime() end", "end"}) {
        EXPECT_THROW(Put(std::string("function OvrenUtils.GetShortTimeString() return 'new' end\n") + mistake),
                     std::runtime_error);
        EXPECT_EQ(Files::Read(file), good);
    }
    // Checking a script must not leave its replacements behind in the process that publishes it.
    EXPECT_EQ(OvrenUtils::GetShortTimeString(125), "02:05");
}

}  // namespace
