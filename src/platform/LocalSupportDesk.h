#pragma once
#include "engine/data/Json.h"

namespace engine {
class InputField;
}

// What stands in for the help desk's own screens on a computer: some answers, or a letter that stays on the device.
// Like those it lies over the whole game, also while that is loaded.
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
