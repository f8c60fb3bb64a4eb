#pragma once

namespace pugi {
class xml_document;
class xml_node;
}  // namespace pugi

namespace engine {

// An XML file of the game's content. Mistakes are logged with file and line, and the readable part is still used. A
// file whose elements are nested too deeply counts as empty.
class XmlFile {
public:
    XmlFile(std::string name, std::string_view text);
    ~XmlFile();

    const std::string& Name() const { return name_; }
    pugi::xml_node Root() const;
    bool IsBroken() const { return broken_; }

    void Report(const pugi::xml_node& element, std::string_view mistake) const;
    // Logs a mistake with its line. A negative offset means that the line is unknown.
    void Report(std::ptrdiff_t offset, std::string_view mistake) const;

private:
    int Line(std::ptrdiff_t offset) const;

    std::string name_, text_;
    std::unique_ptr<pugi::xml_document> document_;
    bool broken_ = false;
};

}  // namespace engine
