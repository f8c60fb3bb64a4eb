/*
 * Runs the small helpers for containers, property changes, layers, digests and dates on values
 * short enough to work out by hand. Each test builds its own data, so they can run in any order.
 * Those that touch scene objects or files create an Engine as their first local, so it is
 * destroyed after everything that depends on it.
 */
#include <gtest/gtest.h>

#include "core/OvrenUtils.h"
#include "core/extensions/Collections.h"
#include "core/extensions/CommonExtensions.h"
#include "core/extensions/JsonFiles.h"
#include "core/extensions/PropertyChanged.h"
#include "engine/Engine.h"

TEST(ExtensionsTest, Collections) {
    std::map<int, int> amounts{{1, 5}};
    // AddWith sums the amounts of a shared key, 5 + 2 = 7, and inserts new keys. TryAdd then
    // replaces the 3 under key 2 with 9, although that key exists.
    DictionaryAdditionExtensions::AddWith(amounts, std::map<int, int>{{1, 2}, {2, 3}});
    DictionaryAdditionExtensions::TryAdd(amounts, 2, 9);
    EXPECT_EQ(amounts, (std::map<int, int>{{1, 7}, {2, 9}}));

    std::vector cards{1, 2, 3};
    // A constant source makes the order repeatable. The result fits swaps from the end with 6 % 3
    // and 6 % 2, both 0: 3, 2, 1 and then 2, 3, 1.
    List_Extension::Shuffle(cards, [] { return 6; });
    EXPECT_EQ(List_Extension::JoinToString(cards, ", "), "2, 3, 1");

    FixedQueue<int> latest(3);
    for (int i = 1; i <= 4; ++i) latest.Enqueue(i);
    // A lower limit doesn't shrink the queue at once. It holds 2, 3, 4 here, and the next Enqueue
    // drops just the 2.
    latest.FixedLength = 1;
    latest.Enqueue(5);
    EXPECT_EQ(latest.ToList(), (std::vector{3, 4, 5}));

    SODictionary<int> loose;
    loose.Add("name", "Ada");
    EXPECT_FALSE(loose.TryGetValue("age"));
    EXPECT_THROW(loose["name"], WrongValue);
    EXPECT_EQ(JsonHelper::ArrayToJson(JsonHelper::GetJsonArray<int>("[1, 2]")), R"({"array":[1,2]})");
}

TEST(ExtensionsTest, OnlyARealChangeIsTold) {
    int owner = 0, level = 1;
    std::string told;
    // The level starts at 1, so the first round changes nothing, the second tells of 2, and the
    // third finds 2 already there.
    for (const int next : {1, 2, 2})
        NotifyPropertyChanged_Extensions::SetPropertyValue(owner, level, next, "Level", [&](const auto& news) {
            told += fmt::format("{} {}", news.PropertyName, news.PropertyValue());
        });
    EXPECT_EQ(told, "Level 2");

    // A handler that takes the events' base class can serve properties of all types.
    const auto hear = [&](const IPropertyChangedEventArgs& news) {
        told = news.PropertyName + "=" + news.PropertyValue().ToText();
    };
    std::string name = "Ada";
    NotifyPropertyChanged_Extensions::SetPropertyValue(owner, name, std::string("Eve"), "Name", hear);
    EXPECT_EQ(told, "Name=Eve");
    NotifyPropertyChanged_Extensions::SetPropertyValue(owner, level, 3, "Level", hear);
    EXPECT_EQ(told, "Level=3");
}

TEST(ExtensionsTest, WhatIsSwitchedOffKeepsItsLayer) {
    Engine engine;
    const auto root = SceneObject::Create("root"), seen = SceneObject::Create("seen", root);
    const auto hidden = SceneObject::Create("hidden", root), below = SceneObject::Create("below", hidden);
    hidden->SetActive(false);
    CommonExtensions::SetLayerChildren(root, 9);
    // The walk stops at the inactive object, so the one below it keeps layer 0 although it was
    // never switched off itself.
    EXPECT_EQ((std::array{root->Layer(), seen->Layer(), hidden->Layer(), below->Layer()}), (std::array{9, 9, 0, 0}));
}

TEST(ExtensionsTest, DigestsOfFiles) {
    Engine engine;
    const std::string path = Files::PrivateFolder() + "/file", large(200'000, 'x');
    EXPECT_THROW(OvrenUtils::GetMD5HashFromFile(path), FileError);
    Files::Write(path, "a");
    EXPECT_EQ(OvrenUtils::GetMD5HashFromFile(path), "0cc175b9c0f1b6a831c399e269772661");
    // EncryptByPath leaves out the leading zero of the digest, so its text can differ from that of
    // GetMD5HashFromFile for the same file.
    EXPECT_EQ(OvrenUtils::EncryptByPath(path), "cc175b9c0f1b6a831c399e269772661");
    Files::Write(path, large);
    EXPECT_EQ(OvrenUtils::GetMD5HashFromFile(path), OvrenUtils::EncryptString(large));
}

TEST(ExtensionsTest, DatesByPattern) {
    EXPECT_EQ(OvrenUtils::GetFormatTime(1'700'000'000, "yyyy.MM.dd HH:mm:ss"), "2023.11.14 22:13:20");
    // This is one minute past midnight on the second day. A single h counts in twelve hours, which
    // turns 0 into 12.
    EXPECT_EQ(OvrenUtils::GetFormatTime(86400 + 60, "M/d/yy h:mm"), "1/2/70 12:01");
}
