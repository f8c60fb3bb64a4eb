#pragma once
#include "protocol/MessageType.h"

// A player's connection to the game server without a game. It waits for each answer, and hears meanwhile what has been
// pushed. Whatever breaks the connection is thrown.
class SmallClient {
public:
    SmallClient(int port, const std::string& account, const std::string& token);  // in the game when it returns
    ~SmallClient();

    std::string Ask(std::string_view route, Msg::MessageView request);  // the body of the answer

    // Returns the record that the server pushed when the player entered the game.
    template <class T>
    Ref<T> Got() const {
        const auto found = records_.find("on" + std::string(T::Descriptor.name));
        return Msg::ParseFrom<T>(found == records_.end() ? "" : found->second);
    }

private:
    struct Link;
    void Send(std::string_view frame);
    void Hear();

    std::unique_ptr<Link> link_;
    std::map<std::string, std::string> records_;  // the latest of each kind that has been pushed
};
