/*
 * Checks loading from downloaded bundles: how long tags keep content, when asynchronous loads
 * answer, and what happens when a bundle is missing. The fixture publishes its bundles on the
 * local content service, updates the game to that version and downloads the shop and the label.
 * The tests then load by name and move time on with Frames, because deferred loads only answer
 * while frames run. Where a test needs content from outside the bundles, it writes a file to a
 * package folder and adds that folder as a source.
 */
#include <gmock/gmock.h>

#include "ContentService.h"
#include "content/AssetManager.h"
#include "content/CacheClearScriptableObject.h"
#include "engine/content/Assets.h"
#include "protocol/AES.h"

namespace {

// Tests with a content service that offers a shop window and the list cell inside it, each in a bundle of its own.
class BundleTest : public ContentServiceTest {
protected:
    BundleTest() {
        Bytes cell = Pack("Prefab2/BundledCell.xml", "<object tag='cell'/>");
        MaskBundle(cell);
        // This has to be the first Put, because the shop refers to the cell by its index 0 in the
        // manifest.
        service.Put("prefab2/bundledcell.prefab", cell, {}, true);
        service.Put("prefab2/bundledshop.prefab",
                    Pack("Prefab2/BundledShop.xml", "<object><copy of='BundledCell'/></object>"), {0});
        service.Put("prefab2/bundledlabel.prefab", Pack("Prefab2/BundledLabel.xml", "<text/>"));
        service.Put(ContentKeyOf(kCacheClearList), Pack(kCacheClearList, "<folders paths='Prefab2/'/>"));
        service.Publish();
        Update();
        // The cell is not in this list; it belongs to the download as a dependency of the shop.
        for (const char* key : {"prefab2/bundledshop.prefab", "prefab2/bundledlabel.prefab"})
            content.Download(key, "Test", nullptr);
        Wait([&] { return !content.IsDownload(); });
    }
    static Bytes Pack(const char* name, std::string_view text) {
        return Bundle::Pack({{name, {text.begin(), text.end()}}});
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i) engine.Frame(0.02);
    }

    AssetManager& assets = *AssetManager::Instance();
};

TEST_F(BundleTest, AnObjectStaysUntilTheLastTagLetsGo) {
    // The handle does not keep the template alive, and the returned reference is gone after this
    // line. From here on only the tags hold the template, and the handle turns false once it is
    // gone.
    const Handle<Template> shop = assets.LoadPrefab("BundledShop", "", "A").Get();
    ASSERT_TRUE(shop);
    EXPECT_EQ(shop->Instantiate()->Child(0)->Tag(), "cell");
    EXPECT_EQ(assets.LoadPrefab("BundledShop", "", "B").Get(), shop.Get());
    Frames(10);
    // No load used the tag "C", so releasing it changes nothing.
    assets.ReleaseTag("C");
    assets.ReleaseTag("A");
    EXPECT_TRUE(shop);
    EXPECT_EQ(assets.LoadPrefab("BundledShop", "", "B").Get(), shop.Get());
    // With the call inside this line, "B" has loaded the shop three times. Giving back one load
    // leaves the template in place; ReleaseTag then drops whatever "B" still holds.
    AppResourceManager::Release(assets.LoadPrefab("BundledShop", "", "B"), "B");
    EXPECT_TRUE(shop);
    assets.ReleaseTag("B");
    EXPECT_FALSE(shop);
    EXPECT_TRUE(assets.LoadPrefab("BundledShop"));
}

TEST_F(BundleTest, LoadsOverSeveralFramesAnswerOnceOrNotAtAll) {
    std::vector<std::string> got;
    const auto note = [&](const char* name) {
        return [&got, name](const Ref<Template>& asset) { got.push_back(asset ? name : "nothing"); };
    };
    // Aborting a request and releasing its tag have the same effect: the request counts as done,
    // but its callback is never called.
    const auto aborted = assets.LoadPrefabAsync(note("aborted"), "BundledCell");
    aborted->Abort();
    const auto released = assets.LoadPrefabAsync(note("released"), "BundledCell", "", "A");
    assets.ReleaseTag("A");
    const auto shop = assets.LoadPrefabAsync(note("shop"), "BundledShop");
    EXPECT_TRUE(aborted->IsDone() && released->IsDone() && !shop->IsDone());
    // A name that can't be found does get its answer, with a null asset.
    assets.LoadPrefabAsync(note("nowhere"), "Nowhere");
    Frames(3);
    EXPECT_TRUE(shop->IsDone());
    EXPECT_THAT(got, testing::UnorderedElementsAre("shop", "nothing"));
    // The shop is loaded by now, so the callback runs inside the call and no frame is needed.
    EXPECT_TRUE(assets.LoadPrefabAsync(note("at once"), "BundledShop")->IsDone());
    EXPECT_EQ(got.back(), "at once");
}

TEST_F(BundleTest, DeferredLoadsOfBuiltInContentTakeAFrameEach) {
    std::vector<std::string> got;
    const auto load = [&](const char* name, const char* tag) {
        const auto note = [&got, name](const Ref<Template>& asset) {
            got.push_back(name + std::string(asset ? "" : "?"));
        };
        // The callback adds "?" to the name when the asset is null.
        return AppResourceManager::LoadRequest<Template>(note, "Prefab2/" + std::string(name) + ".prefab", tag);
    };
    Files::Write(Files::PrivateFolder() + "/package/Prefab2/BuiltIn.xml", "<object/>");
    Assets::Current().AddFolder(Files::PrivateFolder() + "/package");
    load("BuiltIn", "A");
    load("Dropped", "B");
    load("Nowhere", "A");
    load("BundledCell", "A");
    // "Dropped" leaves the queue without using up a frame. Otherwise "Nowhere", which stands
    // behind it, would only be answered in a third frame.
    AppResourceManager::Instance()->AbortLocalRequest("B");
    Frames(1);
    // The cell comes from a bundle, so it doesn't wait behind the built-in content and arrives in
    // the same frame as "BuiltIn".
    EXPECT_THAT(got, testing::UnorderedElementsAre("BuiltIn", "BundledCell"));
    Frames(1);
    EXPECT_EQ(got.back(), "Nowhere?");
}

TEST_F(BundleTest, ATemplateIsFoundByTheClassOfItsCopies) {
    // The root of the label's template is a text, while the cell's root is a plain object, so only
    // the label can be loaded as Text.
    EXPECT_TRUE(AppResourceManager::Load<Text>("Prefab2/BundledLabel.prefab", "A"));
    EXPECT_FALSE(AppResourceManager::Load<Text>("Prefab2/BundledCell.prefab", "A"));
}

TEST_F(BundleTest, FoldersThatTheContentListsAreClearedOnce) {
    const std::string cell = AppAssetManager::PathOf("prefab2/bundledcell.prefab");
    // Nothing is deleted yet, because the flag that asks for clearing is not set.
    AppResourceManager::CacheClear("Test");
    EXPECT_TRUE(Files::Exists(cell));
    AppResourceManager::SetCacheClear(true);
    AppResourceManager::DownloadCacheClear("Test");
    Wait([&] { return !content.IsDownload(); });
    // The downloaded list names Prefab2/, so the cell's file goes. The call also resets the flag,
    // so that the folders are not cleared again next time.
    AppResourceManager::CacheClear("Test");
    EXPECT_FALSE(Files::Exists(cell) || AppResourceManager::IsDownloaded("Prefab2/BundledCell.prefab"));
    EXPECT_FALSE(AppResourceManager::IsCacheClear());
}

TEST_F(BundleTest, WhatIsNotOnTheDeviceComesFromTheAppOrNotAtAll) {
    // The manifest still lists the shop, but its file is gone. The load fails until a folder of
    // the app offers a template with the same name.
    content.getAsset("prefab2/bundledshop.prefab")->Destroy();
    EXPECT_FALSE(assets.LoadPrefab("BundledShop"));
    Files::Write(Files::PrivateFolder() + "/package/Prefab2/BundledShop.xml", "<object/>");
    Assets::Current().AddFolder(Files::PrivateFolder() + "/package");
    EXPECT_TRUE(assets.LoadPrefab("BundledShop"));
}

TEST_F(BundleTest, NoBundleReplacesTheHandshakeKey) {
    // Both values are taken before the new bundle arrives. The text encrypted here can only be
    // read at the end if the key in use is still the same.
    const std::string key = AES::AESKEY(), secret = AES::AESEncrypt(std::string("a secret"));
    const std::string cell = "<object/>", other = "0123456789ABCDEF";
    service.Put("prefab2/bundledkey.prefab", Bundle::Pack({{"Prefab2/BundledKey.xml", {cell.begin(), cell.end()}},
                                                           {"System/HandshakeKey.txt", {other.begin(), other.end()}}}));
    service.Publish();
    Update();
    content.Download("prefab2/bundledkey.prefab", "Test", nullptr);
    Wait([&] { return !content.IsDownload(); });
    // This template exists only in the new bundle, so loading it proves that the bundle was
    // opened. Without that, the checks below would show nothing.
    ASSERT_TRUE(assets.LoadPrefab("BundledKey"));
    EXPECT_EQ(AES::AESKEY(), key);
    EXPECT_EQ(AES::AESDecrypt(secret), "a secret");
}

}  // namespace
