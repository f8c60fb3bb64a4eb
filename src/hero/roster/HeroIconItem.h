#pragma once

class HeroData;

// A small portrait of a hero without any details.
class HeroIconItem : public Component {
public:
    void InitHeroIcon(const Ref<HeroData>& data);  // without data, shows an empty portrait

private:
    BOUND(HeroIconItem)
    Handle<Image> iconImage, bgImage;
};
