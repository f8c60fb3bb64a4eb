#pragma once

// The visible texts of an object, by their paths below it.
using ShownTexts = std::map<std::string, std::string>;

inline void CollectTexts(const SceneObject& object, const std::string& path, ShownTexts& texts) {
    if (!object.IsActive()) return;
    if (const auto text = object.GetComponent<Text>()) texts[path] = text->GetText();
    for (int index = 0; const SceneObject* child : object.Children())
        CollectTexts(*child, fmt::format("{}/{}#{}", path, child->Name(), index++), texts);
}

inline ShownTexts TextsOf(const SceneObject& object) {
    ShownTexts texts;
    CollectTexts(object, "", texts);
    return texts;
}
