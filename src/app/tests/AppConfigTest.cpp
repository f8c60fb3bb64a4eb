/*
 * Feeds AppConfig one JSON answer at a time and checks what it leaves in its own fields and in the
 * static ones of AppAssetManager. Take starts from a complete valid answer and swaps single
 * members, so a test names only what it is about.
 */
#include <gtest/gtest.h>

#include "app/AppConfig.h"
#include "content/AppAssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/Engine.h"

namespace {

class AppConfigTest : public testing::Test {
protected:
    // Static, so it would outlive the fixture and reach the next test.
    ~AppConfigTest() override { AppAssetManager::ServerResourseVersion = 0; }

    // Reads a usual response of the configuration service, in which `changes` replaces some members.
    void Take(const Json::Members& changes = {}) {
        Json answer = Json::Parse(R"({"bundle_url": ["https://a/", "https://b"], "use_log_switch": "True",
            "must_update": false, "bundle_version": "0", "base_bundle_version": 57, "dlc_ui_switch": true,
            "cdk_switch": true, "push_gift_switch": false, "language": "[]", "languageUrl": "https://a/texts/"})");
        for (const auto& [name, value] : changes) answer.Set(name, value);
        config->Init(answer.ToText());
    }

    Engine engine;
    Handle<AppConfig> config = SceneObject::Create("App")->AddComponent<AppConfig>();
};

TEST_F(AppConfigTest, WhatIsNotSaidIsAsUsual) {
    Take();
    EXPECT_EQ(AppAssetManager::ServerResourseVersion, 57u);
    // The first of the two addresses is used, and its own slash stays before the added path.
    EXPECT_EQ(AppAssetManager::ServerUrl, "https://a//prod/master/");
    EXPECT_TRUE(config->OpenMonthCard);
    EXPECT_FALSE(config->OpenSub);
    EXPECT_EQ(config->HotfixStorageSub, 1u << 30);

    Take({{"constant", Json::Members{{"month_card", "yes"}, {"subscription", "TRUE"}, {"hotfix_storage", -1}}}});
    // "yes" does not count as true, while "TRUE" does, whatever its case.
    EXPECT_FALSE(config->OpenMonthCard);
    EXPECT_TRUE(config->OpenSub);
    // A negative size falls back to the usual 1073741824, yet ConstantConfig keeps the text as it
    // came.
    EXPECT_EQ(config->HotfixStorageSub, 1u << 30);
    EXPECT_EQ(config->ConstantConfig["hotfix_storage"], "-1");
}

TEST_F(AppConfigTest, AnAnswerThatMakesNoSenseIsNone) {
    const Json::Members wrong = {{"bundle_url", Json::Array()}, {"must_update", "perhaps"}, {"bundle_version", "new"}};
    // One wrong member at a time, so that each must throw by itself.
    for (const auto& [name, value] : wrong) EXPECT_THROW(Take({{name, value}}), WrongJson) << name;
    EXPECT_THROW(config->Init("<html>"), WrongJson);
    EXPECT_THROW(config->Init("{}"), WrongJson);
}

}  // namespace
