/*
 * Fills a row of texts and an icon, with an overload for each combination of values. Elements that
 * the template lacks are skipped, so callers needn't know which template they fill.
 */
#include "ui/tips/Tiptip.h"

BIND(Tiptip, tip1Text, tip2Text, tip3Text, tipsImage)

namespace {

void Show(const Handle<Text>& element, const std::string& text) {
    if (!element) return;
    element->SetText(text);
    // An earlier call may have hidden the element, so setting the text alone wouldn't be enough.
    element->Owner().SetActive(true);
}

template <class Element>
void Hide(const Handle<Element>& element) {
    if (element) element->Owner().SetActive(false);
}

}  // namespace

void Tiptip::SetValue(const std::string& text) {
    Show(tip1Text, text);
    Hide(tip2Text);
}

void Tiptip::SetValue(const std::string& text, const Ref<Sprite>& icon) {
    SetValue(text);
    // Checked after the text is set, so a template without an icon still shows the text.
    if (!tipsImage) return;
    tipsImage->SetSprite(icon);
    tipsImage->Owner().SetActive(true);
}

void Tiptip::SetValue(const std::string& text, const std::string& text2) {
    Show(tip1Text, text);
    Show(tip2Text, text2);
    Hide(tipsImage);
}

void Tiptip::SetValue(const std::string& text1, const std::string& text2, const std::string& text3) {
    Show(tip1Text, text1);
    Show(tip2Text, text2);
    Show(tip3Text, text3);
}

void Tiptip::SetValue2(const std::string& text) { Show(tip2Text, text); }
