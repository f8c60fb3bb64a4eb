/*
 * Turns on the main camera's depth texture once, when the component is created.
 */
#include "ui/effects/CameraDepth.h"

#include "engine/render/Camera.h"

BIND(CameraDepth)

void CameraDepth::OnCreate() { Camera::Main()->drawsDepthTexture = true; }
