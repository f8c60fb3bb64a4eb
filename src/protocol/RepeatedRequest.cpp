/*
 * Makes 64-bit keys for requests and carries them in the last 13 bytes of a body: a five-byte tag
 * and the key, lowest byte first.
 */
#include "protocol/RepeatedRequest.h"

#include <cstring>

#include "engine/data/Crypto.h"

namespace {
// Matches MessageProtocol::kHighestId, so an id never reaches into the bits of the session.
// Session 1 with id 5 gives 268435461.
constexpr int kIdBits = 28;
// Tag of the field that contains the key. The field has the highest possible number, and its value takes eight bytes.
constexpr std::string_view kField = "\xF9\xFF\xFF\xFF\x0F";
constexpr size_t kLength = kField.size() + sizeof(uint64_t);
}  // namespace

uint64_t RepeatedRequest::KeyOf(int64_t session, uint32_t id) { return static_cast<uint64_t>(session) << kIdBits | id; }

uint64_t RepeatedRequest::NewOrder() {
    uint64_t number = 0;
    for (const uint8_t byte : RandomBytes(sizeof(number))) number = number << 8 | byte;
    // Keeps 62 random bits and sets the bit above them, so the result is never below kFirstOrder.
    return kFirstOrder | (number & (kFirstOrder - 1));
}

void RepeatedRequest::Mark(std::string& body, uint64_t firstAttempt) {
    body += kField;
    for (size_t i = 0; i < sizeof(firstAttempt); ++i) body += static_cast<char>(firstAttempt >> 8 * i);
}

std::optional<uint64_t> RepeatedRequest::FirstAttemptOf(std::string_view body) {
    // The size is compared first because the subtraction would otherwise wrap around. The tag
    // counts only at this distance from the end, so nothing may be appended after `Mark`.
    if (body.size() < kLength || !body.substr(body.size() - kLength).starts_with(kField)) return std::nullopt;
    uint64_t key = 0;
    for (size_t i = 0; i < sizeof(key); ++i) key = key << 8 | static_cast<uint8_t>(body[body.size() - 1 - i]);
    return key;
}
