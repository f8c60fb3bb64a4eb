#pragma once

class SoundPlayLogic;

// A sound that goes on around its object, such as that of a mine at work. It is louder the nearer the camera is:
//
//     <PlaceSound sound="near_mine"/>
//
// Of equal sounds, only the nearest is heard. So a large city has more sounds than a small one, but isn't louder.
class PlaceSound : public Component {
public:
    std::string sound;
    bool restsAtNight = false;  // whether the sound is silent in the season in which it is always night

    float Nearness() const;  // returns the share of its volume with which the sound is heard now

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(PlaceSound)
    float reach = 80;  // distance from the camera from which on the sound can't be heard
};

// Plays the sounds of the places near the camera.
class PlaceSoundPlayer : public Component {
public:
    static void Add(const Handle<PlaceSound>& place) { places_.push_back(place); }
    static void Remove(const Handle<PlaceSound>& place) { std::erase(places_, place); }

    void OnStart() override;
    void OnFrame() override;

private:
    BOUND(PlaceSoundPlayer)
    struct Heard {
        Handle<PlaceSound> place;
        Handle<SoundPlayLogic> sound;
    };
    void Choose();

    static inline std::vector<Handle<PlaceSound>> places_;
    std::map<std::string, Heard> heard_;  // by the name of the sound
};
