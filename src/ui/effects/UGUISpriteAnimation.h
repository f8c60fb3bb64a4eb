#pragma once

// Shows one picture after the other, such as a moving emoji.
class UGUISpriteAnimation : public Component {
public:
    float FPS = 5;  // pictures a second
    std::vector<Ref<Sprite>> SpriteFrames;

    // Play and PlayReverse continue from the picture that is shown.
    void Play(bool isLoop);
    void PlayReverse(bool isLoop);
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }  // continues after Pause, unless a picture was due during the pause
    void Stop();                         // shows the first picture and stops
    void Rewind();                       // plays once, forwards, from the first picture
    void SetSprite(int idx);
    int FrameCount() const { return static_cast<int>(SpriteFrames.size()); }

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(UGUISpriteAnimation)
    void Begin(bool isForward, bool isLoop);

    // Image that shows the pictures; its own object's image, unless the XML names another.
    Handle<Image> ImageSource;
    bool AutoPlay = false, Loop = false, Foward = true;
    bool IsPlaying = false;
    int mCurFrame = 0;
    std::optional<double> due_;  // game time at which the next picture is due; nothing when the animation has ended
};
