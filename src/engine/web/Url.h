#pragma once

namespace engine {

// The parts of a web address.
struct Url {
    std::string scheme, host, port, target;  // `target` is the path with the query, at least "/"

    static std::optional<Url> Parse(const std::string& address);  // returns nothing if the address is malformed
};

// Escapes a text for use as a value in an address: "a&b" becomes "a%26b".
std::string EscapeForUrl(std::string_view text);

}  // namespace engine
