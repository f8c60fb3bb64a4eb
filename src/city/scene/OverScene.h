#pragma once

// Moves an object on the canvas to the place where the main camera sees a point of the scene.
void PlaceOverScene(SceneObject& object, Vector3 point);
