#include "engine/content/XmlFile.h"

#include <pugixml.hpp>

namespace engine {

namespace {

constexpr int kDeepest = 100;

// Returns whether elements are nested too deeply. Files are read recursively, so too many levels would overflow the
// stack.
bool IsTooDeep(pugi::xml_document& document) {
    struct : pugi::xml_tree_walker {
        bool for_each(pugi::xml_node&) override { return depth() < kDeepest; }
    } levels;
    return !document.traverse(levels);
}

}  // namespace

XmlFile::XmlFile(std::string name, std::string_view text)
    : name_(std::move(name)), text_(text), document_(std::make_unique<pugi::xml_document>()) {
    const pugi::xml_parse_result result = document_->load_buffer(text_.data(), text_.size());
    broken_ = !result;
    if (broken_) LogError("{}:{}: {}", name_, Line(result.offset), result.description());
    if (!IsTooDeep(*document_)) return;
    LogError("{}: too many elements inside each other", name_);
    document_->reset();
    broken_ = true;
}

XmlFile::~XmlFile() = default;

pugi::xml_node XmlFile::Root() const { return document_->document_element(); }

int XmlFile::Line(std::ptrdiff_t offset) const {
    const auto end = text_.begin() + std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(text_.size()));
    return 1 + static_cast<int>(std::count(text_.begin(), end, '\n'));
}

void XmlFile::Report(const pugi::xml_node& element, std::string_view mistake) const {
    Report(element.offset_debug(), mistake);
}

void XmlFile::Report(std::ptrdiff_t offset, std::string_view mistake) const {
    if (offset < 0)
        LogError("{}: {}", name_, mistake);
    else
        LogError("{}:{}: {}", name_, Line(offset), mistake);
}

}  // namespace engine
