// A plugin for protoc that writes the structs of the game's messages: for each schema NAME.proto the
// header msg/NAME.h and the table of its fields in msg/NAME.cpp; and msg/all.h and msg/all.cpp for all.
#include <fmt/format.h>
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/descriptor.h>
#include <google/protobuf/io/coded_stream.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <algorithm>
#include <memory>

using namespace google::protobuf;
using Files = std::vector<const FileDescriptor*>;

namespace {

std::string BaseName(const FileDescriptor& file) { return file.name().substr(0, file.name().rfind('.')); }

// Returns the type's C++ name within the namespace Msg. The name of a nested type begins with its message's.
std::string NameOf(const EnumDescriptor& type) {
    return type.containing_type() ? type.containing_type()->name() + "::" + type.name() : type.name();
}

// Returns the value's C++ name. In the schema, value names often begin with the enumeration's name, to be unique. C++
// doesn't need that.
std::string NameOf(const EnumValueDescriptor& value) {
    const std::string& prefix = value.type()->name();
    return value.name().rfind(prefix, 0) == 0 ? value.name().substr(prefix.size()) : value.name();
}

std::string TypeOfValue(const FieldDescriptor& field) {
    switch (field.type()) {
        case FieldDescriptor::TYPE_INT32: return "int32_t";
        case FieldDescriptor::TYPE_INT64: return "int64_t";
        case FieldDescriptor::TYPE_BOOL: return "bool";
        case FieldDescriptor::TYPE_FLOAT: return "float";
        case FieldDescriptor::TYPE_STRING: return "std::string";
        case FieldDescriptor::TYPE_ENUM: return NameOf(*field.enum_type());
        case FieldDescriptor::TYPE_MESSAGE: return fmt::format("Ref<{}>", field.message_type()->name());
        default: throw std::runtime_error(field.full_name() + ": messages have no fields of this type");
    }
}

std::string TypeOf(const FieldDescriptor& field) {
    if (field.is_map()) {
        const Descriptor& entry = *field.message_type();
        return fmt::format("OrderedMap<{}, {}>", TypeOfValue(*entry.map_key()), TypeOfValue(*entry.map_value()));
    }
    return field.is_repeated() ? fmt::format("std::vector<{}>", TypeOfValue(field)) : TypeOfValue(field);
}

std::string InitialValue(const FieldDescriptor& field) {
    if (field.is_repeated()) return "";
    switch (field.cpp_type()) {
        case FieldDescriptor::CPPTYPE_BOOL: return " = false";
        case FieldDescriptor::CPPTYPE_ENUM: return "{}";
        case FieldDescriptor::CPPTYPE_STRING:
        case FieldDescriptor::CPPTYPE_MESSAGE: return "";
        default: return " = 0";
    }
}

// CommentAbove returns the comment above a type in the schema, CommentBehind the one behind a field or value.
template <class Described>
std::string CommentAbove(const Described& described) {
    SourceLocation location;
    if (!described.GetSourceLocation(&location) || location.leading_comments.empty()) return "";
    std::string comment = "//" + location.leading_comments;
    comment.pop_back();
    for (size_t line = 0; (line = comment.find('\n', line)) != std::string::npos; ++line)
        comment.insert(line + 1, "//");
    return comment + "\n";
}
template <class Described>
std::string CommentBehind(const Described& described) {
    SourceLocation location;
    if (!described.GetSourceLocation(&location) || location.trailing_comments.empty()) return "\n";
    return "  //" + location.trailing_comments;
}

std::string DefineEnum(const EnumDescriptor& type) {
    std::string text = fmt::format("enum class {} : int32_t {{\n", type.name());
    for (int index = 0; index < type.value_count(); ++index) {
        const EnumValueDescriptor& value = *type.value(index);
        text += fmt::format("    {} = {},{}", NameOf(value), value.number(), CommentBehind(value));
    }
    return CommentAbove(type) + text + "};\n";
}

std::string DeclareNameOf(const EnumDescriptor& type) {
    return fmt::format("std::string_view NameOf({} value);  // empty for a value that the schema lacks\n",
                       NameOf(type));
}

std::string DefineStruct(const Descriptor& message) {
    std::string text = fmt::format("{}struct {} {{\n", CommentAbove(message), message.name());
    for (int index = 0; index < message.enum_type_count(); ++index) text += DefineEnum(*message.enum_type(index));
    for (int index = 0; index < message.field_count(); ++index) {
        const FieldDescriptor& field = *message.field(index);
        text += fmt::format("    {} {}{};{}", TypeOf(field), field.name(), InitialValue(field), CommentBehind(field));
    }
    text += "    static const MessageType Descriptor;\n};\n";
    for (int index = 0; index < message.enum_type_count(); ++index) text += DeclareNameOf(*message.enum_type(index));
    return text + "\n";
}

std::string Header(const FileDescriptor& file) {
    std::string text = fmt::format("// Made from protocol/{}. Change that one.\n#pragma once\n", file.name());
    text += "#include \"protocol/Message.h\"\n";
    for (int index = 0; index < file.dependency_count(); ++index)
        text += fmt::format("#include \"msg/{}.h\"\n", BaseName(*file.dependency(index)));
    text += "\nnamespace Msg {\n\n";
    for (int index = 0; index < file.message_type_count(); ++index)
        text += fmt::format("struct {};\n", file.message_type(index)->name());
    text += "\n";
    for (int index = 0; index < file.enum_type_count(); ++index) {
        const EnumDescriptor& type = *file.enum_type(index);
        text += DefineEnum(type) + DeclareNameOf(type) + "\n";
    }
    for (int index = 0; index < file.message_type_count(); ++index) text += DefineStruct(*file.message_type(index));
    return text + "}  // namespace Msg\n";
}

std::string DefineNameOf(const EnumDescriptor& type) {
    std::string text = fmt::format("std::string_view NameOf({} value) {{\n    switch (value) {{\n", NameOf(type));
    for (int index = 0; index < type.value_count(); ++index) {
        const EnumValueDescriptor& value = *type.value(index);
        text += fmt::format("        case {}::{}: return \"{}\";\n", NameOf(type), NameOf(value), value.name());
    }
    return text + "    }\n    return \"\";\n}\n\n";
}

std::string DefineDescriptor(const Descriptor& message) {
    std::vector<const FieldDescriptor*> fields;
    for (int index = 0; index < message.field_count(); ++index) fields.push_back(message.field(index));
    std::sort(fields.begin(), fields.end(), [](auto* a, auto* b) { return a->number() < b->number(); });

    const std::string& name = message.name();
    std::string text;
    for (const FieldDescriptor* field : fields)
        text += fmt::format("    {{{0}, \"{1}\", offsetof({2}, {3}), kFieldType<decltype({2}::{3})>}},\n",
                            field->number(), field->json_name(), name, field->name());
    if (!fields.empty()) text = fmt::format("static constexpr Field k{}Fields[] = {{\n{}}};\n", name, text);
    const std::string table = fields.empty() ? "{}" : fmt::format("k{}Fields", name);
    return text +
           fmt::format(
               "constinit const MessageType {0}::Descriptor{{\"{0}\", {1}, MakeMessage<{0}>, &typeid({0})}};\n\n", name,
               table);
}

std::string Source(const FileDescriptor& file) {
    std::string text = fmt::format(
        "#include \"msg/{}.h\"\n\n#include \"protocol/MessageType.h\"\n\nnamespace Msg {{\n\n", BaseName(file));
    for (int index = 0; index < file.enum_type_count(); ++index) text += DefineNameOf(*file.enum_type(index));
    for (int index = 0; index < file.message_type_count(); ++index) {
        const Descriptor& message = *file.message_type(index);
        for (int inner = 0; inner < message.enum_type_count(); ++inner) text += DefineNameOf(*message.enum_type(inner));
        text += DefineDescriptor(message);
    }
    return text + "}  // namespace Msg\n";
}

std::string HeaderOfAll(const Files& files) {
    std::string text = "#pragma once\n";
    for (const FileDescriptor* file : files) text += fmt::format("#include \"msg/{}.h\"\n", BaseName(*file));
    return text;
}

std::string ListOfAll(const Files& files) {
    std::string types;
    for (const FileDescriptor* file : files)
        for (int index = 0; index < file->message_type_count(); ++index)
            types += fmt::format("        &{}::Descriptor,\n", file->message_type(index)->name());
    return fmt::format(
        "#include \"msg/all.h\"\n#include \"protocol/MessageType.h\"\n\nnamespace Msg {{\n\n"
        "std::span<const MessageType* const> AllTypes() {{\n    static constexpr const MessageType* types[] = {{\n{}"
        "    }};\n    return types;\n}}\n\n}}  // namespace Msg\n",
        types);
}

class MessageGenerator : public compiler::CodeGenerator {
public:
    bool Generate(const FileDescriptor*, const std::string&, compiler::GeneratorContext*, std::string*) const override {
        return false;  // protoc calls GenerateAll instead
    }
    bool GenerateAll(const Files& files, const std::string&, compiler::GeneratorContext* context,
                     std::string* error) const override {
        try {
            for (const FileDescriptor* file : files) {
                Write(*context, BaseName(*file) + ".h", Header(*file));
                Write(*context, BaseName(*file) + ".cpp", Source(*file));
            }
            Write(*context, "all.h", HeaderOfAll(files));
            Write(*context, "all.cpp", ListOfAll(files));
        } catch (const std::exception& failure) {
            *error = failure.what();
        }
        return error->empty();
    }

private:
    static void Write(compiler::GeneratorContext& context, const std::string& name, const std::string& text) {
        std::unique_ptr<io::ZeroCopyOutputStream> file(context.Open("msg/" + name));
        io::CodedOutputStream(file.get()).WriteString(text);
    }
};

}  // namespace

int main(int argc, char* argv[]) {
    MessageGenerator generator;
    return compiler::PluginMain(argc, argv, &generator);
}
