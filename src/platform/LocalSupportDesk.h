#pragma once
#include "engine/data/Json.h"

namespace engine {
class InputField;
}

// Replaces the help desk's screens on a computer. It shows answers to frequent questions, or a form for a letter to the
// support, which stays on the device. It lies over the whole game, even while the game is being loaded.
class LocalSupportDesk : public Component {
public:
    static void Show(bool isConversation, const Json& player);
    void Send();
    void Close();

private:
    BOUND(LocalSupportDesk)

    Json player_;
    Handle<SceneObject> answers, conversation;
    Handle<Text> about, receipt;
    Handle<InputField> letter;
};
