#include "server/host/Handler.h"

#include "gds/ServerPrompt.h"
#include "protocol/MessageType.h"

namespace server {

namespace {

constexpr int kAnyRefusal = 1;  // error code of a Refusal whose text isn't in the table ServerPrompt
constexpr size_t kLongestRequestText = 8192, kLongestRequestList = 1000;

int CodeOf(std::string_view text) {
    int code = kAnyRefusal;
    Guarded("the codes of refusals", [&] {
        for (const auto& [id, prompt] : ServerPromptManager::Instance()->GetAllDataDict())
            if (prompt->GetDesc() == text) code = id;
    });
    return code;
}

std::unordered_map<std::string_view, Handler::Actions>& Handlers() {
    static std::unordered_map<std::string_view, Handler::Actions> handlers;
    return handlers;
}

std::map<std::string, World::TimerAction>& TimerActions() {
    static std::map<std::string, World::TimerAction> actions;
    return actions;
}

}  // namespace

Refusal::Refusal(int code) : std::runtime_error(fmt::format("code {}", code)), code(code) {}
Refusal::Refusal(std::string_view text) : std::runtime_error(std::string(text)), code(CodeOf(text)) {}

void Handler::RequireModest(const Msg::MessageType& type, const void* message) {
    for (const Msg::Field& field : type.fields) {
        const size_t count = field.isPlain ? 1 : field.type.count(field.In(message));
        Require(count <= kLongestRequestList, "ErrorCode_TooMany");
        for (size_t i = 0; i < count; ++i) {
            const void* value = field.isPlain ? field.In(message) : field.type.at(field.In(message), i);
            if (field.kind == Msg::Kind::Message) RequireModest(*field.type.message, value);
            if (field.kind == Msg::Kind::Text)
                Require(static_cast<const std::string*>(value)->size() <= kLongestRequestText, "ErrorCode_TooMany");
        }
    }
}

void Handler::Add(std::string_view route, Actions actions) {
    if (!Handlers().emplace(route, std::move(actions)).second)
        throw std::logic_error(fmt::format("two handlers answer {}", route));
}

const Handler::Actions* Handler::Find(std::string_view route) {
    const auto found = Handlers().find(route);
    return found == Handlers().end() ? nullptr : &found->second;
}

void Timer::Add(const std::string& name, World::TimerAction action) {
    if (!TimerActions().emplace(name, std::move(action)).second)
        throw std::logic_error(fmt::format("two timers are named {}", name));
}

std::vector<std::string> Timer::Names() {
    std::vector<std::string> names;
    for (const auto& [name, action] : TimerActions()) names.push_back(name);
    return names;
}

const World::TimerAction& Timer::ActionOf(const std::string& name) { return TimerActions().at(name); }

}  // namespace server
