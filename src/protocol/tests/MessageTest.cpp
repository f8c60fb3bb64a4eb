/*
 * Checks messages against fixed bytes in both directions, including bytes that are malformed or
 * laid out differently from what the writer produces. Further tests cover merging, searching lists
 * by value, and finding the type of a push by its route. The tests share no state, so each can run
 * alone.
 */
#include "protocol/Message.h"

#include <gmock/gmock.h>

#include "protocol/ProtoDic.h"

using namespace std::string_literals;
using testing::ElementsAre;

TEST(Message, TravelsInTheAgreedBytes) {
    EXPECT_EQ(Msg::ToBytes(Msg::Result{}), "");
    // 08 is field 1 with a number. The negative value is extended to 64 bits and therefore takes
    // ten bytes.
    EXPECT_EQ(Msg::ToBytes(Msg::Result{.errorCode = -2}), "\x08\xFE\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF\x01");
    // Field numbers from 16 need a longer tag: 24 << 3 = 192, sent as C0 01.
    EXPECT_EQ(Msg::ToBytes(Msg::PlayerInfo{.originalServerId = 1}), "\xC0\x01\x01");
    EXPECT_EQ(Msg::ToBytes(Msg::ResourceInfo{.resources = {5, 7}}), "\x12\x02\x05\x07");
    // The map entry is an inner message of six bytes: 08 with the key 9D 18 (29 + 24 * 128 =
    // 3101), and 10 with the value DC 0B (92 + 11 * 128 = 1500).
    EXPECT_EQ(Msg::ToBytes(Msg::BuildingInfo{.effects = {{3101, 1500}}}), "\x1A\x06\x08\x9D\x18\x10\xDC\x0B");
    // A message that is present but empty is still sent, with the length 0. The suffix `s` keeps
    // the zero byte in the expected text.
    EXPECT_EQ(Msg::ToBytes(Msg::GuidMonsterPointResult{.point = MakeRef<Msg::WPoint>()}), "\x12\x00"s);
}

TEST(Message, ReadsWhatOthersMayWriteDifferently) {
    // The list arrives first as a single element, 10 05, and then as a packed block, 12 02 07 08.
    // Both are added to it.
    EXPECT_THAT(Msg::ParseFrom<Msg::ResourceInfo>("\x10\x05\x12\x02\x07\x08")->resources, ElementsAre(5, 7, 8));
    // The bytes contain an unknown field, and then three values for `errorCode`: one of a wrong type, which is skipped,
    // 3 and 4. The last value counts.
    EXPECT_EQ(*Msg::ParseFrom<Msg::Result>("\x9A\x06\x01x\x0A\x01y\x08\x03\x08\x04"), (Msg::Result{.errorCode = 4}));
    EXPECT_TRUE(Msg::ParseFrom<Msg::GuidMonsterPointResult>("\x12\x00"s)->point);
    EXPECT_FALSE(Msg::ParseFrom<Msg::GuidMonsterPointResult>("")->point);
}

TEST(Message, KeepsTheRestWhenATextIsCutInACharacter) {
    const auto chat = Msg::ParseFrom<Msg::MailChatMsg>(
        "\x08\x07\x12\x05"
        "ab\xF0\x9F\x98");
    EXPECT_EQ(chat->SpeakUid, 7);
    EXPECT_EQ(chat->content, "ab\uFFFD");
}

TEST(Message, RefusesMalformedBytes) {
    std::string nested;  // rallies inside each other
    for (int depth = 0; depth < 150; ++depth) {
        const std::string inner = nested;
        nested = "\x72";
        // Writes the length in groups of seven bits, the lowest first: 200 becomes C8 01. The
        // lengths are correct at each level, so it is the depth that must be refused.
        for (size_t length = inner.size();; length >>= 7) {
            nested += static_cast<char>(length > 127 ? length | 128 : length);
            if (length <= 127) break;
        }
        nested += inner;
    }
    EXPECT_THROW(Msg::ParseFrom<Msg::MarchDetail>(nested), Msg::ParseError);
    // In order: a missing value, a number without its last byte, field number 0, a text shorter
    // than its length, an end of a group that never began, a huge length, and a text that lacks
    // one byte.
    for (const std::string& bytes : {"\x08"s, "\x08\x80"s, "\x00"s,
                                     "\x0A\x05"
                                     "abc"s,
                                     "\x0C"s, "\x0A\xFF\xFF\xFF\xFF\x0F"s, "\x0A\x02x"s})
        EXPECT_THROW(Msg::ParseFrom<Msg::GetNewChat>(bytes), Msg::ParseError) << testing::PrintToString(bytes);
}

TEST(Message, MergesWithoutClearingOrSharing) {
    Msg::MarchRecord stored{.id = "a", .fromPoint = MakeRef<Msg::WPoint>(Msg::WPoint{.x = 1, .y = 2}), .cid = 5};
    const Msg::MarchRecord received{.fromPoint = MakeRef<Msg::WPoint>(Msg::WPoint{.y = 9}), .isRally = true};
    // Cloned before the merge, so that the last check can show that the copy has a point of its
    // own.
    const auto before = Msg::Clone(stored);
    MergeFrom(stored, received);
    EXPECT_EQ(stored.id, "a");
    EXPECT_EQ(stored.cid, 5);
    EXPECT_TRUE(stored.isRally);
    // The inner message is merged field by field: `y` is replaced, while `x`, which is 0 in the
    // received point, stays 1.
    EXPECT_EQ(*stored.fromPoint, (Msg::WPoint{.x = 1, .y = 9}));
    EXPECT_EQ(*before->fromPoint, (Msg::WPoint{.x = 1, .y = 2}));
}

TEST(Message, IsFoundInAListByItsValue) {
    std::vector<Ref<Msg::WPoint>> points;
    for (int x : {1, 2, 1}) points.push_back(MakeRef<Msg::WPoint>(Msg::WPoint{.x = x}));
    EXPECT_TRUE(Contains(points, {.x = 1}));
    // Removes only the first match, so 1, 2, 1 becomes 2, 1.
    EXPECT_TRUE(Remove(points, {.x = 1}));
    EXPECT_EQ(points[0]->x, 2);
    EXPECT_EQ(points.size(), 2u);
    EXPECT_FALSE(Remove(points, {.x = 3}));
}

TEST(ProtoDic, KnowsPushesByTheirRoute) {
    const Msg::MessageType& type = ProtoDic::GetProtoTypeByRoute("onKickPlayer");
    const Msg::AnyMessage push = ProtoDic::ParseBytesData("\x08\x02", type);
    EXPECT_EQ(push.As<Msg::KickPlayer>()->type, 2);
    // Asking for a type other than the one that was read gives nothing.
    EXPECT_FALSE(push.As<Msg::Result>());
    for (auto route : {"KickPlayer", "onkickPlayer", "Area.onKickPlayer", "on", ""})
        EXPECT_FALSE(ProtoDic::ContainRoute(route)) << route;
    EXPECT_THROW(ProtoDic::GetProtoTypeByRoute("onNothing"), std::out_of_range);
}
