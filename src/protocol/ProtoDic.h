#pragma once
#include "protocol/Message.h"

// Reads received messages. The server pushes a message of type T on the route "on" + T.
class ProtoDic {
public:
    static bool ContainRoute(std::string_view route);
    // Returns the type of the messages that are pushed on this route. Throws std::out_of_range if there are none.
    static const Msg::MessageType& GetProtoTypeByRoute(std::string_view route);

    // Returns the function that reads messages of this type.
    static auto GetMessageParser(const Msg::MessageType& type) {
        return [&type](std::string_view data) { return Msg::ParseFrom(type, data); };
    }

    // Reads a message of this type. Throws Msg::ParseError if the data is malformed.
    template <Msg::Message T>
    static Ref<T> ParseBytesData(std::string_view data) {
        return Msg::ParseFrom<T>(data);
    }
    static Msg::AnyMessage ParseBytesData(std::string_view data, const Msg::MessageType& type) {
        return GetMessageParser(type)(data);
    }
};
