#include "engine/device/Device.h"

#include <SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <charconv>
#include <cstdlib>

#include "engine/Engine.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "engine/web/Url.h"

namespace engine {

namespace {

struct DeviceHolder : Module {
    struct Answer {
        std::string object, operation, text;
    };
    std::unique_ptr<Device> device;
    std::vector<Answer> answers;

    void OnPhase(Phase phase) override {
        if (phase != Phase::Input) return;
        for (const Answer& answer : std::exchange(answers, {})) {
            const auto object = SceneObject::Find(answer.object);
            if (!object || !object->Call(answer.operation, {answer.text}))
                LogError("the native part calls {}.{}, which nobody has", answer.object, answer.operation);
        }
    }
};

// Returns the system's language, such as "en_GB" from "en_GB.UTF-8". The first environment variable that isn't empty
// counts; "C" and "POSIX" mean English.
std::string SystemLanguage() {
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        const std::string language =
            value ? std::string(value).substr(0, std::string_view(value).find_first_of(".@")) : "";
        if (!language.empty()) return language == "C" || language == "POSIX" ? "en_US" : language;
    }
    return "en_US";
}

// Returns the value of an entry such as "model name" in the system's description of the processor.
std::string ProcessorLine(std::string_view name) {
    constexpr const char* description = "/proc/cpuinfo";
    if (!Files::Exists(description)) return "";
    const std::string text = Files::ReadText(description);
    size_t start = text.find(name);
    if (start == text.npos) return "";
    start = text.find(": ", start) + 2;
    return text.substr(start, text.find('\n', start) - start);
}

std::string InstallationId() {
    constexpr const char* key = "DeviceId";
    if (!Preferences::Has(key)) Preferences::SetText(key, ToHex(RandomBytes(16)));
    return Preferences::GetText(key);
}

}  // namespace

Device& Device::Current() {
    auto& device = Engine::Get<DeviceHolder>().device;
    if (!device) device = std::make_unique<Device>();
    return *device;
}

void Device::Use(std::unique_ptr<Device> device) { Engine::Get<DeviceHolder>().device = std::move(device); }

Device::Device() {
    utsname system{};
    uname(&system);
    facts.model = system.machine;
    facts.name = system.nodename;
    facts.id = InstallationId();
    facts.system = fmt::format("{} {}", system.sysname, system.release);
    facts.language = SystemLanguage();
    facts.memory = static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * sysconf(_SC_PAGESIZE) / 1024);
    facts.processor = ProcessorLine("model name");
    facts.processorCount = static_cast<int>(sysconf(_SC_NPROCESSORS_ONLN));
    facts.processorSpeed = std::atoi(ProcessorLine("cpu MHz").c_str());
}

// Copies a text to the clipboard. The system's own clipboard works only while there is a window; without one, PasteText
// returns `clipboard_`.
void Device::CopyText(const std::string& text) {
    clipboard_ = text;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string Device::PasteText() {
    if (!SDL_WasInit(SDL_INIT_VIDEO) || !SDL_HasClipboardText()) return clipboard_;
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

bool Device::OpenPage(const std::string& address) {
    const auto url = Url::Parse(address);
    if (!url || url->host.empty() || (url->scheme != "http" && url->scheme != "https")) {
        LogWarning("not opened, because it is no web page: {}", address);
        return false;
    }
    return SDL_OpenURL(address.c_str()) == 0;
}

void Device::KeepScreenOn(bool on) {
    if (SDL_WasInit(SDL_INIT_VIDEO)) on ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Device::Schedule(Notification notification) {
    Cancel(notification.id);
    scheduled_.push_back(std::move(notification));
}

void Device::Cancel(int id) {
    std::erase_if(scheduled_, [id](const Notification& each) { return each.id == id; });
}

void Device::AnswerFromNative(std::string object, std::string operation, std::string text) {
    Engine::Get<DeviceHolder>().answers.push_back({std::move(object), std::move(operation), std::move(text)});
}

}  // namespace engine
