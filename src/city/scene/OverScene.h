#pragma once

// Puts something that stands on the screen's canvas where the main camera sees a point of the scene.
void PlaceOverScene(SceneObject& object, Vector3 point);
