#pragma once

// A flying icon: it bursts away from its start in a random direction and then flies to its target.
class GainRes : public Component {
public:
    struct Flight {
        Vector3 from{0}, to{0};     // start and target of the flight, in world space
        std::string sprite, atlas;  // name of the icon, and its atlas
        float delay = 0, burstTime = 0.5f, homeTime = 0.15f;
        float shortestBurst = 20;  // shortest length of the burst, in canvas units
        Ease ease = Ease::Linear;
        std::string material;  // material of the icon; may be empty
    };
    static void Launch(const Handle<SceneObject>& parent, const Flight& flight, const Delegate<void()>& arrived = {});

    void InitImage(const std::string& material);
    void InitImageSource(const std::string& sprite, const std::string& atlas);
    void Recycle();

private:
    BOUND(GainRes)
    void Arrive();

    Handle<Image> image;
    Delegate<void()> arrived_;
};
