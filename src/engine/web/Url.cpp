/*
 * Takes web addresses apart with libcurl's parser and percent-encodes text that goes into them.
 */
#include "engine/web/Url.h"

#include <curl/curl.h>

namespace engine {

std::optional<Url> Url::Parse(const std::string& address) {
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
    // Without this flag, libcurl refuses a scheme that it can't transfer itself, which can include
    // the "wss" of web sockets.
    if (curl_url_set(parsed.get(), CURLUPART_URL, address.c_str(), CURLU_NON_SUPPORT_SCHEME) != CURLUE_OK)
        return std::nullopt;
    const auto part = [&](CURLUPart kind) {
        char* text = nullptr;
        // A part that the address lacks leaves `text` null and becomes an empty string.
        curl_url_get(parsed.get(), kind, &text, 0);
        const std::unique_ptr<char, decltype(&curl_free)> owned(text, curl_free);
        return std::string(text ? text : "");
    };
    Url url{part(CURLUPART_SCHEME), part(CURLUPART_HOST), part(CURLUPART_PORT), part(CURLUPART_PATH)};
    if (const std::string query = part(CURLUPART_QUERY); !query.empty()) url.target += "?" + query;
    if (url.port.empty()) url.port = url.scheme == "http" || url.scheme == "ws" ? "80" : "443";
    return url;
}

std::string EscapeForUrl(std::string_view text) {
    constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    std::string escaped;
    // Works on bytes, so "é" in UTF-8 becomes "%C3%A9". The cast keeps such bytes from being
    // formatted as negative numbers.
    for (const char letter : text) {
        if (plain.find(letter) != plain.npos)
            escaped += letter;
        else
            escaped += fmt::format("%{:02X}", static_cast<unsigned char>(letter));
    }
    return escaped;
}

}  // namespace engine
