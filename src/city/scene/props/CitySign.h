#pragma once

// A sign over a building. In a large city, only the most important signs are seen from afar. A sign shrinks away beside
// the buttons of the main screen, where its number would look like one of theirs.
class CitySign : public Component {
public:
    void StayInView(bool isSo);  // shows the sign at every distance of the camera

    void OnEnable() override;
    void OnLateFrame() override { Resize(); }

private:
    BOUND(CitySign)
    void Resize();
    bool IsUnderButton(float radius) const;

    bool staysInView_ = false, isCityLarge_ = false, isCovered_ = false;
    float size_ = 1;
    float shown_ = 1;      // 0 while the sign lies beside a button, otherwise 1, and between them for a moment
    double nextLook_ = 0;  // game time of the next search for buttons
};
