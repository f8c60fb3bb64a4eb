#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "content/AppManifestData.h"
#include "engine/data/Zip.h"

namespace {

AppManifestData TwoBundles() {
    AppManifestData manifest;
    manifest.version = 7;
    AppManifestData::Asset cell, window;
    manifest.SetKey(cell, "prefab2/cell.prefab");
    manifest.SetKey(window, "prefab2/shop.prefab");
    cell.checksum = 0xcbf29ce484222325;
    cell.size = 4'000'000'000;
    cell.version = 6;
    window.dependencies = {0};
    window.isProtect = window.localStreaming = true;
    manifest.assets = {cell, window};
    manifest.SetKey(manifest.binarys.emplace_back(), "sound/sfx/tap.ogg");
    return manifest;
}

TEST(ManifestTest, WhatIsWrittenIsReadAgain) {
    const auto manifest = AppManifestData::Read(TwoBundles().Write());
    EXPECT_EQ(manifest.version, 7u);
    EXPECT_THAT(manifest.dirs, testing::ElementsAre("prefab2", "sound/sfx"));
    ASSERT_EQ(manifest.assets.size(), 2u);
    const auto& [cell, window] = std::tie(manifest.assets[0], manifest.assets[1]);
    EXPECT_EQ(manifest.KeyOf(window), "prefab2/shop.prefab");
    EXPECT_EQ(cell.checksum, 0xcbf29ce484222325u);
    EXPECT_EQ(cell.size, 4'000'000'000u);
    EXPECT_EQ(cell.version, 6u);
    EXPECT_THAT(window.dependencies, testing::ElementsAre(0));
    EXPECT_TRUE(window.isProtect && window.localStreaming && !cell.isProtect);
}

TEST(ManifestTest, AManifestThatCannotBeTrustedIsRefused) {
    using Manifest = AppManifestData;
    const std::pair<const char*, std::function<void(Manifest&)>> cases[] = {
        {"leads out", [](Manifest& m) { m.dirs[0] = "../../SystemDump"; }},
        {"leads out", [](Manifest& m) { m.dirs[0] = "ui\\..\\.."; }},
        {"leads out", [](Manifest& m) { m.dirs[0] = ""; }},
        {"leads out", [](Manifest& m) { m.binarys[0].name = ".."; }},
        {"leads out", [](Manifest& m) { m.binarys[0].name = "a\\b"; }},
        {"no folder", [](Manifest& m) { m.binarys[0].dirId = 2; }},
        {"comes twice", [](Manifest& m) { m.binarys.push_back(m.assets[0]); }},
        {"not there", [](Manifest& m) { m.assets[0].dependencies = {2}; }},
        {"each other", [](Manifest& m) { m.assets[0].dependencies = {1}; }},
        {"each other", [](Manifest& m) { m.assets[0].dependencies = {0}; }},
    };
    for (const auto& [reason, change] : cases) {
        Manifest manifest = TwoBundles();
        change(manifest);
        try {
            Manifest::Read(manifest.Write());
            ADD_FAILURE() << reason;
        } catch (const WrongManifest& refusal) {
            EXPECT_THAT(refusal.what(), testing::HasSubstr(reason));
        }
    }
    const Bytes file = TwoBundles().Write();
    EXPECT_THROW(Manifest::Read(std::span(file).first(file.size() / 2)), WrongManifest);
    EXPECT_THROW(Manifest::Read(Zip({{"manifest.json", {'{'}}})), WrongManifest);
    EXPECT_THROW(Manifest::Read({}), WrongManifest);
}

}  // namespace
