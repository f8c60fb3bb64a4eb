#pragma once

// The content of a template's XML file, as records from which the objects are created. Only the code that reads
// templates and other XML files uses them.
namespace engine {

// The value that a template gives to one field of a component or record.
struct TemplateSetting {
    enum class Kind {
        Value,
        Key,     // a text that is looked up in the player's language
        Part,    // another object of the template, or a component of it
        Call,    // an operation that a control calls
        Record,  // a record, whose fields are in `inner`
    };
    Kind kind = Kind::Value;
    const FieldType* type = nullptr;  // type of the field, or of the list's element
    const FieldType* list = nullptr;  // if set, the value becomes a new element of this list
    size_t offset = 0;

    Value value;
    std::string name;  // name of the object or operation to which the value refers
    // Index, among the template's objects, of the object that this setting refers to; for a call, of the object that
    // has the operation. Negative if not found yet.
    int part = -1;
    // For a record: its fields. For a call: its arguments.
    std::vector<TemplateSetting> inner;
    std::ptrdiff_t source = -1;  // offset in the file, for messages; -1 if unknown
};

// Fills fields of a record or component. Leaves out the settings that refer to other objects of a template.
void FillRecord(void* record, const std::vector<TemplateSetting>& settings);

// A component as its template describes it.
struct TemplateComponent {
    const ClassInfo* info = nullptr;
    bool isEnabled = true;
    // Whether this file names the component; false if it came with the element that the theme or another template
    // describes.
    bool isOwn = true;
    bool isSpelt = false;  // whether the file has an element for the component, such as <Button …/>
    std::vector<TemplateSetting> settings;
};

// A field of a class, found by a name such as "uiType". The field may be inside a record of the class;
// "settings.uiType" names the record, too.
struct FieldPlace {
    const FieldType* type = nullptr;  // type of the field; null if the class has no such field
    size_t offset = 0;
};
FieldPlace FindField(const ClassInfo& info, std::string_view name);

// Where a rectangle lies along one axis of its parent: by its distances from the edges, or by its size.
struct TemplateSpan {
    struct Length {
        float part = 0, units = 0;  // share of the parent's size, plus canvas units; written "50%+10"
        // Whether the length is a minimum, written "240+"; a layout group gives more if the content needs it.
        bool isLeast = false;
    };
    std::optional<Length> near, far;  // distances from the left and right edge, or from the bottom and top edge
    std::optional<Length> size;
    std::optional<float> shift, pivot;

    void Override(const TemplateSpan& newer);
    // The place along one axis as UIRect stores it: anchors as shares of the parent's size, distances from them, and
    // the pivot.
    struct Anchored {
        float anchorMin, anchorMax, offsetMin, offsetMax, pivot;
    };
    Anchored Place() const;
};

// One object of a template.
struct TemplatePart {
    std::string name, tag;
    int parent = -1;
    int layer = -1;  // negative means the parent's layer
    bool isActive = true;
    bool hasRect = false;
    TemplateSpan x, y;
    Vector3 position{0}, angles{0}, scale{1};
    std::vector<TemplateComponent> components;
};

// An attribute that can be set where the template is used: `text="{label}"` inside it defines the attribute `label`.
struct TemplateOpening {
    std::string name;
    int part = 0;
    int component = -1;  // index of the object's component that has the attribute; negative if the object itself has it
    std::string attribute;
};

}  // namespace engine
