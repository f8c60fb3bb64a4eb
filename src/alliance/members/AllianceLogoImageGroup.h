#pragma once

namespace engine {
class CanvasGroup;
class Image;
}  // namespace engine

// The flag of an alliance: a sign on a ground, each in its colour. As text it is their four numbers: "103_3_5_104" is
// the sign, the ground, the ground's colour and the sign's.
class AllianceLogoImageGroup : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    void InitLogo(const std::string& logo);  // what the text leaves out stays as it is

    void ResetState();  // dim, while its alliance is not known yet
    void ShowFlag();
    Handle<CanvasGroup> LogoCanvasGroup();

private:
    BOUND(AllianceLogoImageGroup)
    Handle<Image> PatternImage, TextureImage;
};
