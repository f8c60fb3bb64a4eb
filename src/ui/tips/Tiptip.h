#pragma once

// The three texts of a Tiptip.
struct TipTipString {
    std::string first, second, third;
};

// A small row of up to three texts and an icon: an attribute with its present value, and with that of the next level.
// Each of these elements may be missing in the template.
class Tiptip : public Component {
public:
    void SetValue(const std::string& text);
    void SetValue(const std::string& text, const Ref<Sprite>& icon);
    void SetValue(const std::string& text, const std::string& text2);
    void SetValue(const std::string& text1, const std::string& text2, const std::string& text3);
    void SetValue2(const std::string& text);  // changes only the second text

private:
    BOUND(Tiptip)
    Handle<Text> tip1Text, tip2Text, tip3Text;
    Handle<Image> tipsImage;
};
