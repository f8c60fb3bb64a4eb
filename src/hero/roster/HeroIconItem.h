#pragma once

class HeroData;
namespace engine {
class Image;
}

// A hero's head, where there is room for no more.
class HeroIconItem : public Component {
public:
    void InitHeroIcon(const Ref<HeroData>& data);  // nothing: nobody's

private:
    BOUND(HeroIconItem)
    Handle<Image> iconImage, bgImage;
};
