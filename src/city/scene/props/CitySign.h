#pragma once

// A sign over a building. In a large city, only the most important signs are seen from afar.
class CitySign : public Component {
public:
    void StayInView(bool isSo);  // shows the sign at every distance of the camera

    void OnEnable() override;
    void OnLateFrame() override { Resize(); }

private:
    BOUND(CitySign)
    void Resize();

    bool staysInView_ = false, isCityLarge_ = false;
    float size_ = 1;
};
