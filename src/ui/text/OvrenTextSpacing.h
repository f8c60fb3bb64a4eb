#pragma once

// Moves the letters of a text apart.
class OvrenTextSpacing : public MeshModifier {
public:
    void ChangeMesh(UIMesh& mesh) override;

private:
    BOUND(OvrenTextSpacing)
    float _textSpacing = 1;
};
