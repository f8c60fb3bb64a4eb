#pragma once
#include <stdexcept>

#include "engine/content/TemplatePart.h"

// Functions that read the attributes of the game's XML files.
namespace engine {

// Thrown for a mistake in a hand-written file; its text explains the mistake.
class Mistake : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

float ReadNumber(std::string_view text);
std::vector<float> ReadNumbers(std::string_view text);  // reads numbers that are separated by spaces or commas
bool ReadBool(std::string_view text);
Vector2 ReadVector2(std::string_view text);  // reads two numbers; a single one stands for both
Vector3 ReadVector3(std::string_view text);
TemplateSpan::Length ReadLength(std::string_view text);  // reads a length such as "24", "50%", "50%+10" or "240+"
std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, std::string_view separators);
// Inserts the number of a repeated element for "{n}". "{n+1}" counts from 1.
std::string WithNumber(std::string_view text, int number);

// Converts a text to a field's value. Of a reference to another object, only the name is stored; TemplateLinker finds
// the object later.
TemplateSetting ReadSetting(const FieldType& type, std::string_view text);
// Reads a list of simple values. Texts are separated by "|", vectors by commas, other values by spaces or commas.
std::vector<TemplateSetting> ReadList(const FieldType& list, std::string_view text);
// Reads the calls of a control: "OnChoose(2); PlaySound('click')".
std::vector<TemplateSetting> ReadCalls(std::string_view text);

// Adds the value of a field, given as text, to the settings of a component. It replaces an earlier value of that field.
// Returns false if there is no such field.
bool AddSetting(TemplateComponent& component, std::string_view field, std::string_view text,
                std::ptrdiff_t source = -1);

// `IsPlacement` returns whether an attribute describes the place or size of an element; `ReadPlacement` reads it.
bool IsPlacement(std::string_view attribute);
void ReadPlacement(std::string_view attribute, std::string_view text, TemplateSpan& x, TemplateSpan& y);

// Sets one field of a record or component to the value of a text.
void FillField(void* object, const ClassInfo& info, std::string_view field, std::string_view text);

}  // namespace engine
