/*
 * Builds the list from the left, passing the list so far as parameter 0; no entries give an empty
 * text.
 */
#include "ui/text/ListOf.h"

#include "ui/text/LocalizationMgr.h"

std::string ListOf(const std::vector<std::string>& entries) {
    std::string list = entries.empty() ? "" : entries[0];
    for (size_t i = 1; i < entries.size(); ++i) list = Word("UI.ListAndNext", {list, entries[i]});
    return list;
}
