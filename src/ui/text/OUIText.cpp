/*
 * Stores the new text before the callback runs, and skips both for an equal text.
 */
#include "ui/text/OUIText.h"

BIND(OUIText)

void OUIText::SetText(std::string text) {
    if (text == GetText()) return;
    Text::SetText(std::move(text));
    onTextChanged();
}
