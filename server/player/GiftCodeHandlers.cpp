#include "engine/content/TemplateValue.h"
#include "rules/ItemId.h"
#include "server/host/Handler.h"
#include "server/social/Mail.h"

namespace server {

struct RedeemedCodes {
    std::vector<std::string> keys;
    BOUND_RECORD(RedeemedCodes)
};
BIND(RedeemedCodes, keys)

namespace {

// A code that players can redeem for diamonds. The codes are written here and not in a table, because clients must not
// know them. A player can redeem one code of each series.
struct GiftCode {
    std::string_view key, series;
    int crystals;
    int64_t end = std::numeric_limits<int64_t>::max();
};
constexpr GiftCode kGiftCodes[] = {
    {"WELCOME", "welcome", 200},
    {"TOUCHDOWN", "welcome", 200},
    {"KARNVELDE", "friends", 100},
    {"FIRSTFLIGHT", "trial", 500, 1'600'000'000},
};

const GiftCode* FindGiftCode(std::string_view key) {
    key = Trim(key);  // a code that the player has pasted may begin or end with blanks
    const auto found =
        std::ranges::find_if(kGiftCodes, [&](const auto& code) { return EqualsIgnoringCase(code.key, key); });
    return found == std::end(kGiftCodes) ? nullptr : found;
}

}  // namespace

static const Handler onUseActivationCode([](Player& player, const Msg::UseActivationCode& request) {
    const GiftCode* code = FindGiftCode(request.key);
    Require(code != nullptr, "ErrorCode_NoCode");
    auto& redeemed = player.Get<RedeemedCodes>().keys;
    Require(std::ranges::find(redeemed, code->key) == redeemed.end(), "ErrorCode_CodeUsed");
    Require(player.Now() < code->end, "ErrorCode_CodeOld");
    for (const std::string& key : redeemed) {
        const GiftCode* earlier = FindGiftCode(key);
        Require(!earlier || earlier->series != code->series, "ErrorCode_ActCodeLimit");
    }
    redeemed.emplace_back(code->key);
    SendSystemMail(player, SystemMailId::GiftCode, {}, {{ItemId::Diamonds, code->crystals}});
});

}  // namespace server
