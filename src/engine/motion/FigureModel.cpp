/*
 * Reads a figure from XML into a flat list of parts, each with a mesh, a joint and the index of
 * its parent, and finds its clips and parts by name. A figure can build on another one:
 * FigureReader loads the other's stored XML, lays clothes and then the figure's own XML over it,
 * and reads the merged document as if it were one file. Mistakes in sizes, lines, joints and
 * shapes are reported one by one, and the rest of the figure is still used.
 */
#include "engine/motion/FigureModel.h"

#include <numeric>
#include <pugixml.hpp>
#include <sstream>

#include "engine/content/Assets.h"
#include "engine/content/TemplateValue.h"
#include "engine/content/Theme.h"
#include "engine/content/XmlFile.h"
#include "engine/motion/ClipReader.h"

namespace engine {

// Initialising this variable registers the asset kind, so no other code here has to do it.
static const bool figuresAreKnown = Assets::Teach<FigureModel>({
    .word = "figure",
    .suffixes = {".xml"},
    .folders = {"figures/"},
    .read = [](const AssetFile& file) { return FigureModel::Parse(file.Text(), file.name); },
    .isUsual = false,
});

// Returns an index into Parts(), which Figure also uses for its poses and places. If a name occurs
// twice, the first part is found.
int FigureModel::FindPart(std::string_view name) const {
    for (size_t i = 0; i < parts_.size(); ++i)
        if (parts_[i].name == name) return static_cast<int>(i);
    return -1;
}

// The figure's own clips come first, so they can replace shared ones of the same name. The pointer
// refers to a clip inside the model or the shared set, so it must not outlive them.
const AnimationClip* FigureModel::FindClip(std::string_view name) const {
    for (const AnimationClip& clip : clips_)
        if (clip.name == name) return &clip;
    return sharedClips_ ? sharedClips_->Find(name) : nullptr;
}

std::vector<std::string> FigureModel::ClipNames() const {
    std::vector<std::string> names;
    const auto add = [&](const std::vector<AnimationClip>& clips) {
        // A name is listed once, since FindClip would find only the first of several clips with
        // this name.
        for (const AnimationClip& clip : clips)
            if (std::find(names.begin(), names.end(), clip.name) == names.end()) names.push_back(clip.name);
    };
    add(clips_);
    if (sharedClips_) add(sharedClips_->All());
    return names;
}

namespace {

bool IsNamed(const pugi::xml_node& node, std::string_view name) { return node.name() == name; }

pugi::xml_node FindPartNode(const pugi::xml_node& above, std::string_view name) {
    // Searches all levels below `above` and returns an empty node if there is no such part.
    return above.find_node(
        [&](const pugi::xml_node& node) { return IsNamed(node, "part") && node.attribute("name").value() == name; });
}

// Applies the XML of a figure to a copy of the XML of the figure on which it is based. If a part is described again
// with shapes, its old shapes are removed.
void Overlay(pugi::xml_node original, const pugi::xml_node& change) {
    for (const pugi::xml_attribute attribute : change.attributes()) {
        // Removing the attribute first makes the new value replace the old one instead of standing
        // beside it.
        original.remove_attribute(attribute.name());
        original.append_copy(attribute);
    }
    const auto isShape = [](const pugi::xml_node& node) {
        return node.type() == pugi::node_element && !IsNamed(node, "part") && !IsNamed(node, "clip");
    };
    // Only shapes directly inside the part are replaced; its child parts stay. A change without
    // shapes, such as a part with just a name and a new turn, keeps the old drawing.
    if (IsNamed(change, "part") && change.find_child(isShape))
        while (const pugi::xml_node shape = original.find_child(isShape)) original.remove_child(shape);
    for (const pugi::xml_node child : change.children()) {
        // Parts are sought in the whole document, so a change can name a part without repeating
        // the parts around it.
        const pugi::xml_node root = original.root();
        if (const pugi::xml_node existing =
                IsNamed(child, "part") ? FindPartNode(root, child.attribute("name").value()) : pugi::xml_node()) {
            Overlay(existing, child);
        } else if (const pugi::xml_node parent = FindPartNode(root, child.attribute("in").value())) {
            // A new part with `in` is put into the part of that name, and so takes part in its
            // movements.
            pugi::xml_node(parent).append_copy(child);
        } else if (IsNamed(child, "clip")) {
            original.prepend_copy(child);  // if several clips have the same name, the first one is used
        } else {
            original.append_copy(child);
        }
    }
}

}  // namespace

// Reads the file of one figure.
class FigureReader {
public:
    FigureReader(const XmlFile& file, FigureModel& result) : file_(file), result_(result) {}

    void Read() {
        root_ = file_.Root();
        // The stored source of the other figure is already merged, so a chain of figures needs no
        // further steps here. If that figure can't be loaded, this one is read on its own.
        if (const std::string_view like = root_.attribute("like").value(); !like.empty()) {
            const Ref<FigureModel> original = Assets::Current().Get<FigureModel>(like);
            if (original && merged_.load_string(original->source_.c_str())) {
                // Clothes go on before the figure's own XML, so the figure can still change them.
                // `root_` has to be the node of the file until then, because Overlay reads it and
                // PutOn reports mistakes at it.
                PutOn(root_.attribute("wears").value());
                Overlay(merged_.document_element(), root_);
                root_ = merged_.document_element();
                // The nodes now come from the merged text, so their offsets no longer match the
                // file.
                hasLines_ = false;
            }
        }
        // Stored after merging, so that a figure based on this one gets its inherited parts and
        // clothes as well.
        std::ostringstream source;
        root_.print(source);
        result_.source_ = source.str();

        if (const auto size = root_.attribute("size")) Try(root_, [&] { result_.size_ = ReadVector2(size.value()); });
        // This has to come before the parts, because ReadPaint uses the result as the default for
        // each shape.
        Try(root_, [&] { ReadLine(root_, line_, lineColor_); });
        if (const std::string_view clips = root_.attribute("clips").value(); !clips.empty())
            result_.sharedClips_ = Assets::Current().Get<ClipSet>(clips);
        result_.clips_ = ReadClips(file_, root_);
        for (const pugi::xml_node part : root_.children("part")) ReadPart(part, -1);

        std::vector<size_t>& order = result_.drawOrder_;
        // The parts stay in their tree order, because parents are found by index; only this list
        // of indices is sorted. Parts of equal order keep the order of the file: orders 0, 2, 0
        // give the list 0, 2, 1.
        order.resize(result_.parts_.size());
        std::iota(order.begin(), order.end(), 0);
        std::stable_sort(order.begin(), order.end(),
                         [&](size_t a, size_t b) { return result_.parts_[a].order < result_.parts_[b].order; });
    }

private:
    // Adds hair, clothes and weapons. They are in files of their own, because several figures share them.
    void PutOn(std::string_view names) {
        // Each file is laid over the result of the ones before, so a later name wins where two
        // describe the same part.
        for (const std::string_view name : Split(names, " ")) {
            const std::string path = fmt::format("figures/wear/{}.xml", name);
            // The clothes' document lives only during the call, which is enough because Overlay
            // copies the nodes it takes.
            if (const auto content = Assets::Current().Open(path))
                Overlay(merged_.document_element(), XmlFile(path, content->Text()).Root());
            else
                file_.Report(root_, fmt::format("there is no {}", path));
        }
    }

    template <class Step>
    void Try(const pugi::xml_node& node, const Step& step) const {
        // Each step is caught separately, so a mistake costs only that step, such as one shape of
        // a part.
        try {
            step();
        } catch (const std::exception& mistake) {
            // A shape has no name of its own in the message, so the part around it is named.
            const std::string_view part = (IsNamed(node, "part") ? node : node.parent()).attribute("name").value();
            file_.Report(hasLines_ ? node.offset_debug() : -1, fmt::format("{}: {}", part, mistake.what()));
        }
    }

    void ReadPart(const pugi::xml_node& node, int parent) {
        // This also leaves out all parts inside it. A figure based on another can drop an
        // inherited part in this way.
        if (IsNamed(node, "part") && node.attribute("hidden").as_bool()) return;
        // The index is taken before the part is stored. Children get an index rather than a
        // reference, because the vector may move its parts when it grows.
        const auto index = static_cast<int>(result_.parts_.size());
        FigureModel::Part part;
        part.name = node.attribute("name").value();
        part.parent = parent;
        part.turn = node.attribute("turn").as_float();
        part.scale = node.attribute("scale").as_float(1);
        // The order counts from the parent's: 2 inside a part of order 3 gives 5. Changing the
        // parent's order thus moves its whole branch forwards or backwards.
        part.order = node.attribute("order").as_int() + (parent >= 0 ? result_.parts_[parent].order : 0);
        Try(node, [&] {
            if (const auto at = node.attribute("at")) part.joint = ReadVector2(at.value());
        });
        // Shape and paint are both read before the mesh changes, so a mistake in either adds
        // nothing.
        for (const pugi::xml_node shape : node.children())
            if (shape.type() == pugi::node_element && !IsNamed(shape, "part"))
                Try(shape, [&] { part.mesh.Add(ReadShape(shape), ReadPaint(shape)); });
        // The part has to be stored before its children are read, because they look up its order
        // and have to come after it in the list.
        result_.parts_.push_back(std::move(part));
        for (const pugi::xml_node child : node.children("part")) ReadPart(child, index);
    }

    static std::vector<Vector2> ReadPoints(const pugi::xml_node& node) {
        const std::vector<float> numbers = ReadNumbers(node.attribute("points").value());
        // At least two points are needed, so "0 0 10 0" is the shortest valid text.
        if (numbers.size() < 4 || numbers.size() % 2 != 0) throw Mistake("its points should be pairs of numbers");
        std::vector<Vector2> points;
        for (size_t i = 0; i < numbers.size(); i += 2) points.emplace_back(numbers[i], numbers[i + 1]);
        return points;
    }

    static Outline ReadShape(const pugi::xml_node& node) {
        const Vector2 at = node.attribute("at") ? ReadVector2(node.attribute("at").value()) : Vector2(0);
        const float turn = node.attribute("turn").as_float() * kDegrees;
        Outline outline;
        if (IsNamed(node, "ellipse")) {
            outline = EllipseOutline(Vector2(0), ReadVector2(node.attribute("size").value()));
        } else if (IsNamed(node, "box")) {
            outline =
                BoxOutline(Vector2(0), ReadVector2(node.attribute("size").value()), node.attribute("round").as_float());
        } else if (IsNamed(node, "curve")) {
            outline = CurveOutline(ReadPoints(node));
        } else if (IsNamed(node, "polygon")) {
            outline = ReadPoints(node);
        } else if (IsNamed(node, "stroke")) {
            const Vector2 width = ReadVector2(node.attribute("width").value());
            outline = StrokeOutline(ReadPoints(node), width.x, width.y);
        } else {
            throw Mistake(fmt::format("a figure knows no <{}>", node.name()));
        }
        // Turns the shape around the origin first and moves it afterwards: with a turn of 90 and
        // `at` 10 0, the point (5, 0) ends at (10, 5).
        for (Vector2& point : outline)
            point = at + Vector2(point.x * std::cos(turn) - point.y * std::sin(turn),
                                 point.x * std::sin(turn) + point.y * std::cos(turn));
        return outline;
    }

    Paint ReadPaint(const pugi::xml_node& node) const {
        Paint paint;
        // Without `to`, both ends have the same colour and the shape is plain.
        paint.top = paint.bottom = ReadColor(node.attribute("color").value());
        if (const auto to = node.attribute("to")) paint.bottom = ReadColor(to.value());
        // Starts from the figure's line; ReadLine then replaces only what the shape states. "3"
        // changes the width and keeps the colour.
        paint.line = line_;
        paint.lineColor = lineColor_;
        ReadLine(node, paint.line, paint.lineColor);
        return paint;
    }

    // Reads the width and the colour of a line: "3 ink".
    void ReadLine(const pugi::xml_node& node, float& width, Color& color) const {
        const auto pieces = Split(node.attribute("line").value(), " ");
        if (pieces.empty()) return;
        width = ReadNumber(pieces[0]);
        if (pieces.size() > 1) color = ReadColor(pieces[1]);
    }

    // Reads a colour: an attribute of the figure, a name of the theme, or a value such as "#FF0000". A number behind it
    // changes the brightness: "skin 0.8" is darker.
    Color ReadColor(std::string_view text) const {
        const auto pieces = Split(text, " ");
        if (pieces.empty()) throw Mistake("it has no colour");
        // The figure's attributes come before the theme. Since Overlay replaces attributes, a
        // figure based on another can recolour all shapes that use such a name by setting a single
        // attribute. The attribute's value may itself be a name of the theme.
        const auto named = root_.attribute(std::string(pieces[0]).c_str());
        const Color color = Theme::Current().ReadColor(named ? named.value() : pieces[0]);
        if (pieces.size() < 2) return color;
        // With 0.8, a part of 0.5 becomes 0.4. With 2, it becomes 1 - 0.5 / 2 = 0.75, so
        // lightening approaches 1 without passing it. The opacity stays as it is.
        const float light = ReadNumber(pieces[1]);
        // A number above 1 makes the colour lighter.
        const auto shade = [&](float part) { return light <= 1 ? part * light : 1 - (1 - part) / light; };
        return {shade(color.r), shade(color.g), shade(color.b), color.a};
    }

    const XmlFile& file_;
    FigureModel& result_;
    // Owns the nodes to which `root_` points after merging, so it has to live as long as the
    // reader.
    pugi::xml_document merged_;
    pugi::xml_node root_;
    bool hasLines_ = true;
    float line_ = 0;
    Color lineColor_{0.15f, 0.1f, 0.15f, 1};
};

Ref<FigureModel> FigureModel::Parse(std::string_view xml, const std::string& file) {
    const XmlFile source(file, xml);
    auto model = MakeRef<FigureModel>();
    // The reader keeps references to both objects only during this statement. The model stores the
    // XML as text, so it doesn't depend on `source` afterwards.
    FigureReader(source, *model).Read();
    return model;
}

}  // namespace engine
