#pragma once

// Moves an object on the canvas to the place where the main camera sees a point of the scene.
void PlaceOverScene(SceneObject& object, Vector3 point);

// Returns the scale of signs over buildings: 1 near the city, less while the camera is far away, so that the signs don't
// cover the buildings.
float SignScale();
