/*
 * Takes the line's direction from the player's language, and converts to UTF-16 and back for
 * KeepEndWithWords.
 */
#include "ui/text/KeepEnd.h"

#include "engine/text/DisplayOrder.h"
#include "ui/text/LocalizationMgr.h"

std::string KeepEnd(std::string_view words) {
    const auto line = LocalizationMgr::IsRightToLeft() ? TextDirection::RightToLeft : TextDirection::LeftToRight;
    return ToUtf8(KeepEndWithWords(ToUtf16(words), line));
}
