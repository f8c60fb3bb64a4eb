#include "server/social/BadWords.h"

#include "rules/BlockedWords.h"
#include "server/host/Handler.h"

namespace server {

static const BlockedWords& List() {
    static const BlockedWords list = BlockedWords::Load();
    return list;
}

void MaskBadWords(const Msg::MessageType& type, void* message) {
    for (const Msg::Field& field : type.fields) {
        if (field.kind == Msg::Kind::Text && field.isPlain) {
            auto& text = *static_cast<std::string*>(field.In(message));
            text = List().Mask(text);
        } else if (field.kind == Msg::Kind::Message) {
            for (size_t i = 0; i < field.type.count(field.In(message)); ++i)
                MaskBadWords(*field.type.message, const_cast<void*>(field.type.at(field.In(message), i)));
        }
    }
}

bool IsRude(const std::string& text) {
    static const engine::Regex rude(
        R"(\*\*\*|\b(idiots?|stupid|dumb|morons?|noobs?|losers?|trash|garbage|sucks?|suckers?|crap|hate|shut up|stfu|wtf)"
        "|useless|worst|ugly|die|[اأ]?غبي|[اأ]غبياء|[اأ]حمق|حمقى|حمار|حمير|كلب|كلاب|تافه|فاشل|فاشلون|[اأ]خرس|[اأ]كره)"
        "\\b",
        engine::Regex::AnyCase);
    return rude.IsIn(text);
}

// Returns whether readers could take this name for that of the game's staff, or of a sender of its mails.
static bool IsOfficial(const std::string& look) {
    static constexpr const char* kStaff[] = {"Admin",   "GameMaster", "Karnvelde", "Moderator",
                                             "Support", "الإدارة",    "الدعم",     "مشرف"};
    static constexpr const char* kSenders[] = {"Herald", "Marshal", "Mod", "Steward", "TheGame", "اللعبة"};
    return std::ranges::any_of(kStaff, [&](const char* word) { return look.starts_with(NameRules::LookOf(word)); }) ||
           std::ranges::any_of(kSenders, [&](const char* word) { return look == NameRules::LookOf(word); });
}

void RequireGoodName(const std::string& name, const NameRules::Length& length) {
    Require(NameRules::IsWellFormed(name) && length.Fits(name) && !List().AreIn(name), "ErrorCode_WrongName");
    const bool isTag = length.most == NameRules::kLengthOfTag;
    Require(!IsOfficial(NameRules::LookOf(name)), isTag ? "ErrorCode_TagTaken" : "ErrorCode_NameTaken");
}

}  // namespace server
