/*
 * Compares packages, messages and encrypted bodies with fixed bytes, and then checks that both
 * directions fit together. The frame tests go from whole packages to cut and randomly changed
 * ones. The cipher tests need a key and a serial on each side, and set the client's serial by hand
 * because `setKey` doesn't.
 */
#include "protocol/Package.h"

#include <gmock/gmock.h>

#include "engine/data/Crypto.h"
#include "protocol/AesCipher.h"
#include "protocol/Protocol.h"
#include "protocol/VekCipher.h"

namespace {

std::string Hex(std::string_view bytes) { return ToHex(AsBytes(bytes)); }

TEST(PackageTest, BytesAreAsTheServerExpects) {
    const std::string route = "Area.GetServerTime";
    const std::string message = MessageProtocol::encode({MessageType::MSG_REQUEST, 1, route, ""});
    // The length 0x15 is 21: one byte each for type, id and route length (0x12 = 18), and the 18
    // characters of the route.
    EXPECT_EQ(Hex(PackageProtocol::encode(PackageType::PKG_DATA, message)),
              "04000015"
              "000112" +
                  Hex(route));
    EXPECT_EQ(Hex(Protocol::EncodeEmptyData(PackageType::PKG_HEARTBEAT)), "03000003000100");
    // The ids lie where the encoding grows by a byte, and at the highest one allowed. The 00 at
    // the end of each is the length of the empty route.
    const std::pair<uint32_t, const char*> ids[] = {{127, "007f00"}, {128, "00800100"}, {268435455, "00ffffff7f00"}};
    for (const auto& [id, bytes] : ids) EXPECT_EQ(Hex(MessageProtocol::encode({MessageType::MSG_REQUEST, id})), bytes);
    EXPECT_NO_THROW(MessageProtocol::encode({MessageType::MSG_REQUEST, 1, std::string(255, 'a')}));
    EXPECT_THROW(MessageProtocol::encode({MessageType::MSG_REQUEST, 1, std::string(256, 'a')}), ProtocolError);
    EXPECT_THROW(MessageProtocol::encode({MessageType::MSG_REQUEST, 1u << 28}), ProtocolError);
    // One byte more than the three bytes of the length can express.
    EXPECT_THROW(PackageProtocol::encode(PackageType::PKG_DATA, std::string(1 << 24, 'a')), ProtocolError);
}

TEST(PackageTest, AFrameIsCutIntoItsWholePackages) {
    // The last header announces five bytes, but only two follow. The explicit size 6 is needed
    // because the literal contains zero bytes.
    const std::string frame = PackageProtocol::encode(PackageType::PKG_HEARTBEAT, "") +
                              PackageProtocol::encode(PackageType::PKG_DATA, "abc") + std::string("\4\0\0\5ab", 6);
    std::string_view rest = frame;
    // Each call moves `rest` past the package it returns, so the order of these checks matters.
    EXPECT_EQ(PackageProtocol::decode(rest)->type, PackageType::PKG_HEARTBEAT);
    EXPECT_EQ(PackageProtocol::decode(rest)->body, "abc");
    EXPECT_FALSE(PackageProtocol::decode(rest));
}

TEST(PackageTest, AnswersAndPushesAreTold) {
    // 05 is a response with bit 0 set, which the reader ignores. AC 02 is the id 300, and there is
    // no route.
    const auto answer = MessageProtocol::decodeForClient("\x05\xAC\x02hello");
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->id, 300u);
    EXPECT_EQ(answer->body, "hello");
    const auto push = MessageProtocol::decodeForClient("\x06\x02oxhello");
    ASSERT_TRUE(push);
    // A request, a notification and the unknown type 4. They return nothing instead of throwing,
    // although the last one ends right after its type.
    EXPECT_EQ(push->route, "ox");
    for (const std::string_view other :
         {std::string_view("\0\1\0", 3), std::string_view("\2\0", 2), std::string_view("\x08", 1)})
        EXPECT_FALSE(MessageProtocol::decodeForClient(other));
    // In order: no type byte, a route of nine bytes with only five left, an id above 32 bits, and
    // an id that breaks off after its first byte.
    for (const char* broken : {"", "\x06\x09short", "\x04\xFF\xFF\xFF\xFF\x7F", "\x04\x80"})
        EXPECT_THROW(MessageProtocol::decodeForClient(broken), ProtocolError);
}

// Changes frames at random. Each must then be either read or refused, without a crash.
TEST(PackageTest, SurvivesGarbledFrames) {
    // The fixed seed gives the same frames in each run, so a failure can be repeated.
    std::mt19937 dice(1);
    const std::string sound = PackageProtocol::encode(PackageType::PKG_DATA, "\x05\xAC\x02hello") +
                              PackageProtocol::encode(PackageType::PKG_DATA, std::string("\x06\x02oxhello", 9)) +
                              PackageProtocol::encode(PackageType::PKG_HEARTBEAT, "{}");
    size_t taken = 0, refused = 0;
    for (int round = 0; round < 100'000; ++round) {
        // Cuts the frame at any length from 0 to the whole, and then overwrites up to three bytes.
        std::string frame = sound.substr(0, dice() % (sound.size() + 1));
        for (int faults = dice() % 4; faults > 0 && !frame.empty(); --faults)
            frame[dice() % frame.size()] = static_cast<char>(dice());
        std::string_view rest = frame;
        // Ends for any input, because each package that is taken removes at least its four-byte
        // header.
        while (const auto package = PackageProtocol::decode(rest)) {
            try {
                // The result doesn't matter here. If this call throws, the package counts as
                // refused and isn't read for the client.
                MessageProtocol::decodeForServer(package->body);
                taken += MessageProtocol::decodeForClient(package->body).has_value();
            } catch (const ProtocolError&) {
                ++refused;
            }
        }
    }
    // Both outcomes must occur; otherwise the loop would have exercised only one of the paths.
    EXPECT_GT(taken, 0u);
    EXPECT_GT(refused, 0u);
}

TEST(VekCipherTest, EnciphersAsTheServerExpects) {
    VekCipher client("0123456789ABCDEF");
    ASSERT_EQ(client.setKey("AAECAwQFBgcICQoLDA0OD/0WxRkHtm6zQfZmVF4u8VHX2bryJF9IHNKqU4m2qNwO"), 0);
    // The last four characters of the token above.
    client.serino = "qNwO";
    std::string up = "march", down = "march";
    // A message with the id 0 gets no response from the server.
    const std::string package = Protocol(client).EncodeBytesForData("x", 0, up);
    // The body was encrypted in place, so `up` now holds the same five bytes that end the package.
    // The length 8 is type, route length, "x" and these five; a notification has no id.
    EXPECT_EQ(Hex(package), "04000008020178" + Hex(up));
    client.Decrypt(down);
    EXPECT_EQ(Hex(up), "4191588dbe");
    EXPECT_EQ(Hex(down), "a8a2f91375");
    client.serino = "abba";  // reads the same backwards, so `Decrypt` undoes `Encrypt`
    // The assignment returns `up` itself, so the fresh text is encrypted in place.
    client.Encrypt(up = "march");
    client.Decrypt(up);
    EXPECT_EQ(up, "march");
}

TEST(VekCipherTest, BothEndsUnderstandEachOther) {
    VekCipher server("0123456789ABCDEF"), client("0123456789ABCDEF");
    std::string text = "march";
    // The missing key is noticed before any byte changes, so `text` is still "march" afterwards.
    EXPECT_THROW(client.Encrypt(text), CryptoError);
    const std::string token = server.MakeKey();
    ASSERT_EQ(client.setKey(token), 0);
    client.serino = VekCipher::SerialOf(token);
    client.Encrypt(text);
    EXPECT_NE(text, "march");
    server.Encrypt(text);  // encrypting a text twice with the same key restores it
    EXPECT_EQ(text, "march");
    EXPECT_THROW(client.setKey("no token"), CryptoError);
    // If the token contains no new key, the cipher keeps the old one.
    EXPECT_EQ(client.setKey(ToBase64(AesCipher::Encrypt({}, "0123456789ABCDEF"))), -1);
    EXPECT_TRUE(client.HasKey());

    // With a wrong handshake key, decrypting nearly always fails, and never returns the right session key.
    VekCipher stranger("FEDCBA9876543210");
    try {
        // If this returns -1 instead of throwing, the stranger has no key, and its `Encrypt`
        // throws. Both cases end in the handler, where clearing the text lets the final check
        // pass.
        stranger.setKey(token);
        stranger.serino = client.serino;
        stranger.Encrypt(text);
        // Would restore "march" only if the stranger had used the same key stream as the server.
        server.Encrypt(text);
    } catch (const CryptoError&) {
        text.clear();
    }
    EXPECT_NE(text, "march");
}

}  // namespace
