#include "platform/TranslateManager.h"

#include "content/AppUtils.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/data/Json.h"
#include "engine/data/Regex.h"
#include "engine/web/HttpRequest.h"
#include "engine/web/Url.h"
#include "platform/PlatformSettings.h"
#include "ui/text/LocalizationMgr.h"

BIND(TranslateManager)

namespace {

std::string TranslationService() {
    std::string address = PlatformSettings::Load()->translationService;
    if (address.empty()) address = LocalizedString::ServerURL(AppUtils::ServerConfigURLs()).Next();
    if (address.ends_with('/')) address.pop_back();
    return address;
}

// Joins the translated sentences of a response such as [[["One. ", …], ["Two.", …]], …].
std::optional<std::string> JoinSegments(std::string_view answer) try {
    const Json parts = Json::Parse(answer);
    std::string text;
    for (const Json& segment : parts[size_t{0}].Elements()) text += segment[size_t{0}].AsText();
    return text;
} catch (const WrongJson& fault) {
    OvrenDebug::LogWarning(fmt::format("a translation cannot be read: {}", fault.what()));
    return {};
}

}  // namespace

void TranslateManager::Translate(const std::string& content, Delegate<void(const std::string&)> callback) {
    const std::string address =
        fmt::format("{}/translate_a/single?client=gtx&sl=auto&tl={}&dt=t&ie=UTF-8&oe=UTF-8&tk={}&q={}",
                    TranslationService(), LocalizationMgr::GetCode(), EscapeForUrl(tkk), EscapeForUrl(content));
    HttpRequest::Get(address, [callback](HttpRequest& request) {
        if (!request.IsDone()) return;
        if (request.GetState() != HttpRequest::State::Finished)
            return OvrenDebug::LogWarning("a translation has failed: " + request.ErrorText());
        if (!request.IsSuccess()) return;
        if (const auto translation = JoinSegments(request.Text())) callback(*translation);
    });
}

Routine TranslateManager::InitTkk() {
    const auto page = HttpRequest::Get(TranslationService() + "/");
    while (!page->IsDone()) co_await NextFrame();
    tkk = GetTkk(std::string(page->Text()));
    lastTkkTime = OvrenUtils::GetCurrentSeverTime();
}

std::string TranslateManager::GetTkk(const std::string& page) {
    static const Regex seed("tkk:'(?<key>.*?)',");
    const auto found = seed.Find(page);
    return found ? std::string((*found)["key"]) : "";
}
