#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/Bind.h"
#include "engine/Math.h"
#include "engine/Value.h"

// What a template consists of; only the content layer's own sources use it.
namespace engine {

// What one field of a component or record gets.
struct TemplateSetting {
    enum class Kind {
        Value,
        Key,     // a text that is looked up in the player's language
        Part,    // another object of the template, or a component of it
        Call,    // an operation that a control calls
        Record,  // `inner` fills it
    };
    Kind kind = Kind::Value;
    const FieldType* type = nullptr;  // of the field, or of the list's element
    const FieldType* list = nullptr;  // it becomes a new element of this list
    size_t offset = 0;

    Value value;
    std::string name;                    // of the part, or of the operation
    int part = -1;                       // below 0: not found yet; of a call: the object that has the operation
    std::vector<TemplateSetting> inner;  // of a record: its fields; of a call: its arguments
    std::ptrdiff_t source = -1;          // where it stands in the file, for messages
};

// Fills the fields of a record or component that refer to no other objects.
void FillRecord(void* record, const std::vector<TemplateSetting>& settings);

// A component as its template describes it.
struct TemplateComponent {
    const ClassInfo* info = nullptr;
    bool isEnabled = true;
    bool isOwn = true;     // named in this file, not brought by an element's kind
    bool isSpelt = false;  // it has had an element of its own
    std::vector<TemplateSetting> settings;
};

// A field of a class, also of a record that the class holds: "uiType" or "settings.uiType".
struct FieldPlace {
    const FieldType* type = nullptr;  // nothing: there is no such field
    size_t offset = 0;
};
FieldPlace FindField(const ClassInfo& info, std::string_view name);

// Where a rectangle lies along one axis of its parent: by its distances from the edges, or by its size.
struct TemplateSpan {
    struct Length {
        float part = 0, units = 0;  // "50%+10"
        bool isLeast = false;       // "240+": more where a layout group finds that its content needs it
    };
    std::optional<Length> near, far;  // from the left and right edge, or from the bottom and top edge
    std::optional<Length> size;
    std::optional<float> shift, pivot;

    void Override(const TemplateSpan& newer);
    // As anchors (parts of the parent) and distances from them; the pivot.
    struct Anchored {
        float anchorMin, anchorMax, offsetMin, offsetMax, pivot;
    };
    Anchored Place() const;
};

// One object of a template.
struct TemplatePart {
    std::string name, tag;
    int parent = -1;
    int layer = -1;  // below 0: its parent's
    bool isActive = true;
    bool hasRect = false;
    TemplateSpan x, y;
    Vector3 position{0}, angles{0}, scale{1};
    std::vector<TemplateComponent> components;
};

// A value that whoever uses the template may set: `text="{label}"` inside it opens the attribute `label`.
struct TemplateOpening {
    std::string name;
    int part = 0;
    int component = -1;  // below 0: an attribute of the object
    std::string attribute;
};

}  // namespace engine
