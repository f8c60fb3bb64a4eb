/*
 * Rebuilds the text's layout first, because the frame takes its size from the text's rectangle.
 */
#include "ui/text/TextFitter.h"

BIND(TextFitter, Rect, SizeOffset, Textshow)

void TextFitter::UpdateText() {
    if (!Textshow) Textshow = GetComponent<Text>();
    UIRect& text = Textshow->GetRect();
    Layout::Rebuild(text);
    Rect->SetSize(text.Size() + SizeOffset);
}
