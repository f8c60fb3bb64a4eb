// Compares our messages with those of protobuf itself, using random messages of every type.
#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/util/json_util.h>
#include <google/protobuf/util/message_differencer.h>
#include <gtest/gtest.h>

#include <chrono>
#include <filesystem>
#include <nlohmann/json.hpp>

#include "protocol/Message.h"
#include "protocol/MessageType.h"

namespace pb = google::protobuf;

namespace {

// Reads the message definitions at run time and fills protobuf's messages with random content; a
// test has our code parse the serialised bytes and compares both sides. Members are destroyed in
// reverse order, so the factory goes before the importer, whose pool describes the factory's
// messages. The messages themselves have to be gone even earlier, which holds because the tests
// keep them in local variables.
class Peer : public testing::Test {
protected:
    Peer() {
        // Both paths depend on the working directory, so the test has to start where `protocol`
        // lies. The empty virtual path lets each file be imported by its bare name.
        files.MapPath("", "protocol");
        for (const auto& file : std::filesystem::directory_iterator("protocol"))
            EXPECT_TRUE(importer.Import(file.path().filename()));
    }

    struct ErrorPrinter : pb::compiler::MultiFileErrorCollector {
        void AddError(const std::string& file, int line, int, const std::string& error) override {
            // protobuf counts lines from 0, editors from 1.
            ADD_FAILURE() << file << ":" << line + 1 << ": " << error;
        }
    };

    // `end` is excluded and has to be at least 1: with 0 the range would be 0 to -1, which the
    // distribution doesn't allow.
    int Random(int end) { return std::uniform_int_distribution<int>(0, end - 1)(random); }
    // The shift by 0 to 63 bits varies the magnitude, so that short and long varints occur;
    // unshifted, nearly all numbers would take nine or ten bytes. It keeps the sign: a shift by 63
    // leaves 0 or -1.
    int64_t RandomNumber() { return static_cast<int64_t>(random()) >> Random(64); }
    std::string RandomText() {
        // One text in three is empty, and the average has two parts. They mix characters of one,
        // two and four bytes with some that JSON has to escape.
        static const char* const parts[] = {"a", "Zed", "é", "قلعة", "😀", "\"\\\n", "0123456789abcdef"};
        std::string text;
        while (Random(3)) text += parts[Random(std::size(parts))];
        return text;
    }

    void Fill(pb::Message& message, int depth = 0) {
        const pb::Reflection& access = *message.GetReflection();
        for (int index = 0; index < message.GetDescriptor()->field_count(); ++index) {
            const pb::FieldDescriptor& field = *message.GetDescriptor()->field(index);
            const bool isMessage = field.cpp_type() == pb::FieldDescriptor::CPPTYPE_MESSAGE;
            const bool isEntry = message.GetDescriptor()->options().map_entry();
            // Chance must not leave out the key of a map entry, or entries would collide. From
            // depth 4 on, messages get no submessages, which ends the recursion for types that
            // contain themselves.
            if ((Random(3) == 0 && !isEntry) || (isMessage && depth > 3)) continue;
            for (int count = field.is_repeated() ? Random(12) : 1; count > 0; --count)
                FillOne(message, access, field, depth);
        }
    }

    void FillOne(pb::Message& message, const pb::Reflection& access, const pb::FieldDescriptor& field, int depth) {
        const bool isList = field.is_repeated();
        // protobuf treats it as a fatal error to call a setter on a repeated field or an adder on
        // a single one.
        const auto set = [&](auto setter, auto adder, auto value) {
            isList ? (access.*adder)(&message, &field, value) : (access.*setter)(&message, &field, value);
        };
        using R = pb::Reflection;
        // To reflection, a map is a repeated message whose field 1 is the key.
        const bool isKey = field.containing_type()->options().map_entry() && field.number() == 1;
        if (isKey) ++keys;  // gives each entry of a map a key of its own
        switch (field.cpp_type()) {
            case pb::FieldDescriptor::CPPTYPE_INT32:
                if (isKey) return access.SetInt32(&message, &field, keys);
                return set(&R::SetInt32, &R::AddInt32, static_cast<int32_t>(RandomNumber()));
            case pb::FieldDescriptor::CPPTYPE_INT64:
                if (isKey) return access.SetInt64(&message, &field, keys);
                return set(&R::SetInt64, &R::AddInt64, RandomNumber());
            case pb::FieldDescriptor::CPPTYPE_BOOL: return set(&R::SetBool, &R::AddBool, Random(2) == 1);
            // Eighths are exact in binary, so 99 / 8 = 12.375 survives the way through JSON
            // unchanged.
            case pb::FieldDescriptor::CPPTYPE_FLOAT: return set(&R::SetFloat, &R::AddFloat, Random(100) / 8.f);
            case pb::FieldDescriptor::CPPTYPE_ENUM: return set(&R::SetEnumValue, &R::AddEnumValue, Random(15));
            case pb::FieldDescriptor::CPPTYPE_STRING:
                // No part of a random text ends in a digit, so the number at the end keeps the
                // keys distinct.
                return set(&R::SetString, &R::AddString, RandomText() + (isKey ? std::to_string(keys) : ""));
            // Only messages may arrive here; a field of another type, such as double, needs a case
            // of its own.
            default:
                Fill(*(isList ? access.AddMessage(&message, &field) : access.MutableMessage(&message, &field)),
                     depth + 1);
        }
    }

    std::unique_ptr<pb::Message> MakeTheirs(const Msg::MessageType& type) {
        const auto* theirs = importer.pool()->FindMessageTypeByName("msg." + std::string(type.name));
        std::unique_ptr<pb::Message> message(factory.GetPrototype(theirs)->New());
        Fill(*message);
        return message;
    }

    void Garble(std::string& bytes) {
        // A message without set fields has no bytes, and erasing can use them up; Random can't
        // draw from an empty range.
        for (int count = 1 + Random(4); count > 0 && !bytes.empty(); --count) {
            // `place + size` stays below the length, so erasing `size + 1` bytes, at most 20, ends
            // within the text.
            const size_t place = Random(bytes.size()), size = Random(bytes.size() - place) % 20;
            switch (Random(4)) {
                case 0: bytes[place] = static_cast<char>(random()); break;
                case 1: bytes.erase(place, size + 1); break;
                case 2: bytes.insert(Random(bytes.size()), bytes.substr(place, size)); break;
                default: bytes[place] ^= 1 << Random(8);
            }
        }
    }

    static void ExpectSameText(const pb::Message& theirs, const Msg::AnyMessage& ours) {
        std::string text;
        ASSERT_TRUE(pb::util::MessageToJsonString(theirs, &text).ok());
        ASSERT_EQ(nlohmann::json::parse(Msg::ToString(ours)), nlohmann::json::parse(text)) << theirs.GetTypeName();
    }

    static void ExpectSame(const pb::Message& theirs, const Msg::AnyMessage& ours) {
        ASSERT_NO_FATAL_FAILURE(ExpectSameText(theirs, ours));
        const std::unique_ptr<pb::Message> back(theirs.New());
        // The bytes aren't compared directly, because the entries of a map have no fixed order in
        // them.
        ASSERT_TRUE(back->ParseFromString(Msg::ToBytes(ours))) << theirs.GetTypeName();
        ASSERT_TRUE(pb::util::MessageDifferencer::Equals(theirs, *back)) << theirs.ShortDebugString();
    }

    ErrorPrinter errors;
    pb::compiler::DiskSourceTree files;
    pb::compiler::Importer importer{&files, &errors};
    pb::DynamicMessageFactory factory;
    std::mt19937_64 random{7};
    // Isn't reset between messages, so two messages that get merged share no key.
    int keys = 0;
};

}  // namespace

TEST_F(Peer, AgreesOnEveryType) {
    // With an incomplete list the loop would pass without testing the rest. The number has to
    // follow when types are added.
    ASSERT_EQ(Msg::AllTypes().size(), 603u);
    for (const Msg::MessageType* type : Msg::AllTypes()) {
        for (int round = 0; round < 10; ++round) {
            const auto theirs = MakeTheirs(*type), others = MakeTheirs(*type);
            Msg::AnyMessage ours = Msg::ParseFrom(*type, theirs->SerializeAsString());
            const Msg::AnyMessage added = Msg::ParseFrom(*type, others->SerializeAsString());
            ASSERT_NO_FATAL_FAILURE(ExpectSame(*theirs, ours));

            theirs->MergeFrom(*others);
            Msg::codec::Merge(*type, ours.Record(), Msg::MessageView(added).Record());
            ASSERT_NO_FATAL_FAILURE(ExpectSame(*theirs, ours));
        }
    }
}

TEST_F(Peer, AgreesOnGarbledBytes) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(2);
    int accepted = 0;
    while (std::chrono::steady_clock::now() < end) {
        const Msg::MessageType& type = *Msg::AllTypes()[Random(Msg::AllTypes().size())];
        const auto theirs = MakeTheirs(type);
        std::string bytes = theirs->SerializeAsString();
        Garble(bytes);
        SCOPED_TRACE(std::string(type.name) + " " + testing::PrintToString(bytes));
        // Parsing clears the message first, so `theirs` now holds what protobuf reads from the
        // garbled bytes.
        const bool isAccepted = theirs->ParseFromString(bytes);
        try {
            Msg::AnyMessage ours = Msg::ParseFrom(type, bytes);
            // Compares bytes, because a float that isn't a number doesn't equal itself.
            const std::string written = Msg::ToBytes(ours);
            ASSERT_EQ(Msg::ToBytes(Msg::ParseFrom(type, written)), written);
            // SignUpResponse isn't compared as JSON, because its float can become a value that JSON can't express.
            if (isAccepted && type.name != "SignUpResponse") {
                ASSERT_NO_FATAL_FAILURE(ExpectSameText(*theirs, ours));
            }
            accepted += isAccepted;
        } catch (const Msg::ParseError&) {
            // Our parser may accept more than protobuf does, but must not refuse what protobuf
            // accepts.
            ASSERT_FALSE(isAccepted);
        }
    }
    // Fails a run in which too few garbled messages were accepted for the comparison to mean much.
    EXPECT_GT(accepted, 100);
}
