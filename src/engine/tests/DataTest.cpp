/*
 * Feeds fixed inputs to the engine's data helpers and compares the results exactly: JSON, digests
 * and ciphers, archives, regular expressions and the database. Bad input has to end in the
 * exception of its area, such as WrongJson or ZipError, or in a plain false for signatures. The
 * two bound records serve the JSON tests, and FromHex turns the hex digits of the cipher and
 * signature tests into bytes. The database test is the one that creates an Engine and opens a
 * database file.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/data/Crypto.h"
#include "engine/data/Database.h"
#include "engine/data/Json.h"
#include "engine/data/Regex.h"
#include "engine/data/Zip.h"
#include "engine/device/Files.h"

namespace {

// ---- JSON ----

TEST(JsonTest, MembersKeepTheirOrderAndNumbersTheirDigits) {
    // The big number is 2^64-1. A double would round it to 2^64 and a signed integer can't hold
    // it, so the unchanged text shows that neither is used on the way. "z" before "a" shows that
    // members aren't sorted.
    const std::string text =
        R"({"z":1,"a":[true,null,1.5,"é\n"],"big":18446744073709551615,"low":-9223372036854775808})";
    const Json json = Json::Parse(text);
    EXPECT_EQ(json.ToText(), text);
    EXPECT_EQ(json["big"].AsText(), "18446744073709551615");
    EXPECT_EQ(json["big"].AsUnsigned(), UINT64_MAX);
    EXPECT_EQ(json["low"].AsInteger(), INT64_MIN);
    EXPECT_EQ(json["a"].AsText(), R"([true,null,1.5,"é\n"])");
    EXPECT_EQ(Json::Parse(R"({"a":[1]})").ToIndentedText(), "{\n  \"a\": [\n    1\n  ]\n}");
}

TEST(JsonTest, TextsAreReadAsTheNumbersAndTruthValuesTheyStandFor) {
    const Json json = Json::Parse(R"({"port":"30001","port2":30001,"on":"TRUE","off":"yes","part":2.0,"half":2.5})");
    EXPECT_EQ(json["port"].AsInteger(), json["port2"].AsInteger());
    EXPECT_EQ(json["port2"].AsText(), "30001");
    EXPECT_TRUE(json["on"].AsBool());
    EXPECT_EQ(json["part"].AsInteger(), 2);
    // "yes" is no truth value here, and 2.5 would lose its fraction as an integer, while 2.0 above
    // loses nothing.
    EXPECT_THROW(json["off"].AsBool(), WrongJson);
    EXPECT_THROW(json["half"].AsInteger(), WrongJson);
    // The left side is 30001 and not zero, so && goes on to the missing member, where the
    // exception is expected.
    EXPECT_THROW(json["port"].AsUnsigned() && json["missing"].AsInteger(), WrongJson);
    EXPECT_EQ(json.Find("missing"), nullptr);
}

TEST(JsonTest, NonsenseIsRefused) {
    // In turn: no value, an open object, a comma too many, a word cut short, two values, a byte
    // that never occurs in UTF-8, and single quotes.
    for (const char* text : {"", "{", "{\"a\":1,}", "nul", "1 2", "{\"a\":\"\xFF\"}", "{'a':1}"})
        EXPECT_THROW(Json::Parse(text), WrongJson) << text;
    // A parser that calls itself for each bracket without a limit would run out of stack here and
    // crash instead of throwing.
    EXPECT_THROW(Json::Parse(std::string(1'000'000, '[')), WrongJson);
    // Writing is more lenient than parsing: the bad byte becomes U+FFFD, which is EF BF BD in
    // UTF-8.
    EXPECT_EQ(Json("\xFF").ToText(), "\"\xEF\xBF\xBD\"");
}

struct Shot {
    std::string sound;
    float delay = 0.25f;
    Vector3 from{0};
    BOUND_RECORD(Shot)
};
// The written members follow the order of the names in this list.
BIND(Shot, sound, delay, from)

struct Attack {
    int32_t id = 7;
    uint64_t hash = 0;
    std::vector<Shot> shots;
    BOUND_RECORD(Attack)
};
BIND(Attack, id, hash, shots)

TEST(JsonTest, RecordsAreWrittenAndReadByTheirFields) {
    Attack attack;
    attack.hash = UINT64_MAX;
    attack.shots = {{"bang", 0.1f, {1, 2, 3}}};
    const std::string text = ToJson(attack).ToText();
    EXPECT_EQ(
        text,
        R"({"id":7,"hash":18446744073709551615,"shots":[{"sound":"bang","delay":0.1,"from":{"x":1.0,"y":2.0,"z":3.0}}]})");
    // The second attack has no id and its shot has only an unknown member. Unknown members are
    // skipped and missing ones keep the defaults of the struct, hence 7 and 0.25 below.
    const auto read = FromJson<std::vector<Attack>>(Json::Parse("[" + text + R"(,{"shots":[{"other":1}]}])"));
    ASSERT_EQ(read.size(), 2u);
    EXPECT_EQ(ToJson(read[0]).ToText(), text);
    EXPECT_EQ(read[1].id, 7);
    EXPECT_EQ(read[1].shots.at(0).delay, 0.25f);
    EXPECT_THROW(FromJson<Attack>(Json::Parse(R"({"id":"seven"})")), WrongJson);
}

// ---- Digests, ciphers, signatures ----

Bytes FromHex(std::string_view text) {
    // Takes two digits at a time, so "2b7e" gives 0x2b and 0x7e. A last single digit would become
    // a byte of its own, and std::stoi throws if it finds no hex digit.
    Bytes bytes;
    for (size_t i = 0; i < text.size(); i += 2)
        bytes.push_back(static_cast<uint8_t>(std::stoi(std::string(text.substr(i, 2)), nullptr, 16)));
    return bytes;
}

TEST(CryptoTest, DigestsAreThePublishedOnes) {
    EXPECT_EQ(ToHex(Md5({})), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(ToHex(Sha256(AsBytes("abc"))), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(CryptoTest, Base64GoesBothWays) {
    // The lengths 0 to 3 cover each remainder of a division by three, and so each amount of
    // padding: none, two signs, one sign, none.
    for (const auto& [plain, text] :
         std::map<std::string, std::string>{{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
        EXPECT_EQ(ToBase64(AsBytes(plain)), text);
        EXPECT_EQ(AsText(FromBase64(text)), plain);
    }
    for (const char* text : {"Zg", "Z===", "Zm9v\n", "Zm 9", "Zm9v!!!!", "=Zm9"})
        EXPECT_THROW(FromBase64(text), CryptoError) << text;
}

TEST(CryptoTest, AesFollowsTheStandardAndNoticesDamage) {
    const Bytes key = FromHex("2b7e151628aed2a6abf7158809cf4f3c"), start = FromHex("000102030405060708090a0b0c0d0e0f");
    const Bytes plain = FromHex("6bc1bee22e409f96e93d7e117393172a");
    Bytes cipher = EncryptAes(plain, key, start);
    // Only the first block, 16 bytes or 32 digits, is compared; what follows it in the cipher text
    // doesn't matter here.
    EXPECT_EQ(ToHex(cipher).substr(0, 32), "7649abac8119b246cee98e9b12e9197d");
    EXPECT_EQ(DecryptAes(cipher, key, start), plain);
    // AES works on blocks of 16 bytes, so one byte less leaves a broken block.
    cipher.pop_back();
    EXPECT_THROW(DecryptAes(cipher, key, start), CryptoError);
    EXPECT_THROW(DecryptAes({}, key, start), CryptoError);
    EXPECT_THROW(EncryptAes(plain, AsBytes("short"), start), CryptoError);
}

TEST(CryptoTest, OnlyTheOwnerOfTheKeyCanSign) {
    const Bytes key = FromHex("9d61b19deffd5a60ba844af492ec2cc44449c5697b326919703bac031cae7f60");
    const Bytes open = PublicKeyOf(key);
    EXPECT_EQ(ToHex(open), "d75a980182b10ab7d54bfed3c964073a0ee172f3daa62325af021a68f707511a");
    // The message is empty. Fixed digits can be expected because the same key and message give the
    // same signature each time.
    Bytes signature = Sign({}, key);
    EXPECT_EQ(ToHex(signature).substr(0, 16), "e5564300c360ac72");
    EXPECT_TRUE(IsSignedBy(open, {}, signature));
    EXPECT_FALSE(IsSignedBy(open, AsBytes("x"), signature));
    // A key or signature of the wrong length gives false and no exception.
    EXPECT_FALSE(IsSignedBy(AsBytes("no key"), {}, signature));
    signature.pop_back();
    EXPECT_FALSE(IsSignedBy(open, {}, signature));
}

// ---- Archives ----

TEST(ZipTest, WhatIsPackedComesOutAgain) {
    // Parentheses make 300,000 zero bytes. They shrink to almost nothing, so the limit of 2000
    // bytes below shows that entries are compressed.
    const Bytes zeros(300'000);
    const Bytes archive = Zip({{"gds/Shop.txt", Bytes{'a', 'b'}}, {"empty", {}}, {"zeros", zeros}});
    const auto entries = Unzip(archive);
    ASSERT_EQ(entries.size(), 3u);
    EXPECT_EQ(entries[0].name, "gds/Shop.txt");
    EXPECT_EQ(AsText(entries[0].content), "ab");
    EXPECT_TRUE(entries[1].content.empty());
    EXPECT_EQ(entries[2].content, zeros);
    EXPECT_LT(archive.size(), 2000u);
    // The limit is one byte less than "zeros" alone needs.
    EXPECT_THROW(Unzip(archive, 299'999), ZipError);
}

TEST(ZipTest, DamageIsNoticed) {
    const Bytes archive = Zip({{"a", RandomBytes(1000)}});
    // A ZIP archive ends with its directory, so each of these cuts damages that, even the loss of
    // the last byte.
    for (const size_t length : {size_t{0}, size_t{10}, archive.size() / 2, archive.size() - 1})
        EXPECT_THROW(Unzip(std::span(archive).first(length)), ZipError) << length;
    Bytes changed = archive;
    // Random bytes hardly shrink, so byte 500 lies in the middle of the content. The headers stay
    // whole, and the damage must be noticed from the content.
    changed[500] ^= 1;
    EXPECT_THROW(Unzip(changed), ZipError);
}

// ---- Regular expressions ----

TEST(RegexTest, GroupsAreFoundByNumberAndName) {
    const Regex emoji(R"(\\U(?<Value>[a-zA-Z0-9]{8}))");
    EXPECT_EQ((*emoji.Find(R"(hi \U0001F600!)"))["Value"], "0001F600");
    // The named group is also group 1: "00000041" without its first six digits is "41".
    EXPECT_EQ(emoji.Replace(R"(\U00000041\U00000042)",
                            [](const RegexMatch& match) { return std::string(match[1].substr(6)); }),
              "4142");
    const Regex link("<a href=([^>\\n\\s]+)>(.*?)(</a>)", Regex::DotMatchesAll);
    EXPECT_EQ((*link.Find("<a href=1,2>x\ny</a>"))[2], "x\ny");
    // Without a number for (b), only group 0, the whole match, is left.
    EXPECT_FALSE(Regex("a|(b)", Regex::OnlyNamedGroups).Find("a")->groups.size() > 1);
}

TEST(RegexTest, LettersAreThoseOfAllScripts) {
    // The last "étés" stays, since the s after "été" is a letter and thus no word boundary.
    EXPECT_EQ(Regex("\\bÉTÉ\\b", Regex::AnyCase).Replace("l'été, étés", "***"), "l'***, étés");
    EXPECT_TRUE(Regex("^[一-龥]+$").IsIn("城市"));
    // An empty pattern matches before each character and at the end. The two bytes of é must not
    // be torn apart.
    EXPECT_EQ(Regex("").Replace("aé", "-"), "-a-é-");
    // The literal is in two parts because b is a hex digit and would otherwise belong to the
    // escape.
    EXPECT_TRUE(
        Regex("b").IsIn("\xFF"
                        "b"));
}

TEST(RegexTest, BadPatternsAndEndlessSearchesDoNoHarm) {
    EXPECT_THROW(Regex("(a"), WrongPattern);
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    // Forty letters can be divided into groups in 2^39 ways, and a plain backtracking search would
    // try them all before it says no.
    EXPECT_FALSE(Regex("^(a+)+$").IsIn(std::string(40, 'a') + "b"));
    SetLogSink(before);
}

// ---- Database ----

TEST(DatabaseTest, ValuesGoBesideTheStatementAndComeBackByColumn) {
    Engine engine;
    Database database(Files::PersistentFolder() + "/mail");
    database.Run(
        "CREATE TABLE Mail (AutoId integer PRIMARY KEY AUTOINCREMENT NOT NULL, Title text, Time integer, Rate real)");
    // Pasted into the statement, this text would end the string and drop the table. As a value for
    // the question mark it is only text.
    const std::string nasty = "x'); DROP TABLE Mail; --";
    database.Run("INSERT INTO Mail (Title, Time, Rate) VALUES (?, ?, ?)", {nasty, int64_t{1} << 40, 0.5});
    EXPECT_EQ(database.LastRowId(), 1);
    const auto rows = database.Select("SELECT * FROM Mail WHERE Title = ?", {nasty});
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_EQ(rows[0]["Title"].As<std::string>(), nasty);
    EXPECT_EQ(rows[0]["Time"].As<int64_t>(), int64_t{1} << 40);
    EXPECT_EQ(rows[0]["Rate"].As<float>(), 0.5f);
    EXPECT_TRUE(rows[0]["Sender"].IsNothing());

    // The DELETE succeeds and the INSERT fails, as there is no such table. The exception has to
    // undo both, so the row is still there afterwards.
    EXPECT_THROW(database.InTransaction([&] {
        database.Run("DELETE FROM Mail");
        database.Run("INSERT INTO Missing VALUES (1)");
    }),
                 DatabaseError);
    EXPECT_EQ(database.Select("SELECT * FROM Mail").size(), 1u);
    // A question mark without a value is an error here and isn't silently taken as NULL.
    EXPECT_THROW(database.Run("SELECT ?"), DatabaseError);
    EXPECT_THROW(Database("/missing/folder/file"), DatabaseError);
}

}  // namespace
