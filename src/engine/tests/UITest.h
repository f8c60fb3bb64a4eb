#pragma once
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/canvas/Canvas.h"
#include "engine/device/Screen.h"
#include "engine/input/Input.h"

// Base of tests that touch controls: a canvas of 1080 by 1080 pixels, and simulated fingers.
class UITest : public testing::Test {
protected:
    UITest() {
        Clock::SetManual(1000);
        Screen::SetSize(1080, 1080);
        canvas = SceneObject::Create("Canvas");
        canvas->AddComponent<Canvas>()->SetReferenceSize({1080, 1080});
    }

    // Adds a picture at a place of its parent, in pixels from the lower left corner.
    Handle<SceneObject> Add(const std::string& name, Rect place, Handle<SceneObject> parent = nullptr) {
        const auto object = SceneObject::Create(name, parent ? parent : canvas);
        object->AddComponent<Image>();
        UIRect& rect = *object->Rect();
        rect.SetPivot({0, 0});
        rect.SetAnchors({0, 0}, {0, 0});
        rect.SetSizeDelta({place.width, place.height});
        rect.SetAnchoredPosition({place.x, place.y});
        return object;
    }

    void Step(int frames = 1) {
        for (int i = 0; i < frames; ++i) engine.Frame(1.0 / 30);
    }
    void Down(Vector2 point, int finger = 0) { Put(finger, TouchPhase::Began, point); }
    void Move(Vector2 point, int finger = 0) { Put(finger, TouchPhase::Moved, point); }
    void Up(Vector2 point, int finger = 0) { Put(finger, TouchPhase::Ended, point); }
    void Tap(Vector2 point) {
        Down(point);
        Up(point);
    }
    void Put(int finger, TouchPhase phase, Vector2 point) {
        Input::Current().PutTouch(finger, phase, point);
        Step();
    }

    Engine engine;
    Handle<SceneObject> canvas;
};
