#pragma once

// The flag of an alliance: a sign on a background, each with a colour. Its text holds four ids: "103_3_5_104" is the
// sign, the background, the background's colour and the sign's colour.
class AllianceLogoImageGroup : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    void InitLogo(const std::string& logo);  // shows the flag with this text; an incomplete text changes nothing
    // Shows the sign and both colours on all flags of a model in the world, and paints its "roofs". An incomplete text
    // changes nothing.
    static void PaintFlags(const SceneObject& model, const std::string& logo);

    void ResetState();  // dims the flag until ShowFlag is called, because the alliance isn't known yet
    void ShowFlag();
    Handle<CanvasGroup> LogoCanvasGroup();

private:
    BOUND(AllianceLogoImageGroup)
    Handle<Image> PatternImage, TextureImage;
};
