#pragma once
#include <stdexcept>
#include <string_view>
#include <vector>

#include "engine/Bind.h"
#include "engine/content/TemplatePart.h"

// What the attributes of the game's XML files mean; for the sources that read such files.
namespace engine {

// Something that a person wrote cannot be understood; the text says what.
class Mistake : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

float ReadNumber(std::string_view text);
std::vector<float> ReadNumbers(std::string_view text);  // separated by spaces or commas
bool ReadBool(std::string_view text);
Vector2 ReadVector2(std::string_view text);  // a single number stands for both
Vector3 ReadVector3(std::string_view text);
TemplateSpan::Length ReadLength(std::string_view text);  // "24", "50%", "50%+10", "240+"
std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, std::string_view separators);
// Fills in the number of a repeated element: "{n}", or "{n+1}" for readers who count from 1.
std::string WithNumber(std::string_view text, int number);

// What a field gets for this text. A reference to another object is only named yet.
TemplateSetting ReadSetting(const FieldType& type, std::string_view text);
// A list of simple values: texts are separated by "|", others by spaces.
std::vector<TemplateSetting> ReadList(const FieldType& list, std::string_view text);
// What a control calls: "OnChoose(2); PlaySound('click')".
std::vector<TemplateSetting> ReadCalls(std::string_view text);

// Notes down that a field of the component gets what this text means; false when it has no such field. Said
// again, it replaces what was said before.
bool AddSetting(TemplateComponent& component, std::string_view field, std::string_view text,
                std::ptrdiff_t source = -1);

// Whether an attribute says where an element stands, and what it says.
bool IsPlacement(std::string_view attribute);
void ReadPlacement(std::string_view attribute, std::string_view text, TemplateSpan& x, TemplateSpan& y);

// Sets one field of an object of a bound class to what the text means.
void FillField(void* object, const ClassInfo& info, std::string_view field, std::string_view text);

}  // namespace engine
