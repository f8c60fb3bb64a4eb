#include "engine/text/Text.h"

#include <unicode/utf16.h>

#include "engine/Stage.h"
#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasGroup.h"
#include "engine/canvas/LayoutGroup.h"
#include "engine/canvas/Mirror.h"
#include "engine/canvas/RoundedPanel.h"
#include "engine/canvas/UIRect.h"
#include "engine/content/Theme.h"
#include "engine/text/Font.h"
#include "engine/text/Shadow.h"

namespace engine {

BIND(Text, text_, font_, fontSize_, fontStyle_, alignment_, lineSpacing_, richText_, wrap_, cut_, bestFit_,
     smallestFit_, largestFit_, direction_, SetText)

namespace {
TextDirection usualDirection = TextDirection::ByFirstLetter;

Rect Scaled(const Rect& rect, float factor) {
    return {rect.x * factor, rect.y * factor, rect.width * factor, rect.height * factor};
}

// What is seen behind a text: the graphics below it, added from the nearest to the farthest.
class Ground {
public:
    // Leaves out what fades in or out, such as a flash of light.
    void AddTree(const SceneObject& object, Vector3 point) {
        if (IsCovered() || !object.IsActive() || !object.Rect() || object.GetComponent<CanvasGroup>()) return;
        if (!object.Rect()->LocalRect().Contains(Vector2(object.PointToLocal(point)))) return;
        // No text beside a list stands on its rows, although they may lie behind the text until the list is arranged.
        if (!object.GetComponent<LayoutGroup>()) {
            const std::span<SceneObject* const> children = object.Children();
            for (size_t i = children.size(); i-- > 0;) AddTree(*children[i], point);
        }
        Add(object);
    }

    void Add(const SceneObject& object) {
        const Handle<Graphic> graphic = object.GetComponent<Graphic>();
        if (!graphic || !graphic->IsActive() || IsCovered() || dynamic_cast<Text*>(&*graphic)) return;
        constexpr float kPicture = 0.25f;  // pictures are taken for dark
        const Color color = graphic->GetColor();
        const float light = graphic->GetTexture() ? kPicture : 0.3f * color.r + 0.6f * color.g + 0.1f * color.b;
        light_ += seen_ * color.a * light;
        seen_ *= 1 - color.a;
    }

    bool IsCovered() const { return seen_ < 0.1f; }
    bool IsLight() const { return light_ > 0.58f; }

private:
    float light_ = 0;
    float seen_ = 1;  // share of the light that comes through from farther behind
};

// Returns whether what is seen behind the text's middle is light, such as a card.
bool IsOnLightPanel(const Text& text) {
    const Vector3 middle = text.Owner().PointToWorld(Vector3(text.GetRect().LocalRect().Center(), 0));
    Ground ground;
    for (SceneObject* object = &text.Owner(); !ground.IsCovered();) {
        const Handle<SceneObject> parent = object->Parent();
        if (!parent || !parent->Rect()) break;
        const std::span<SceneObject* const> siblings = parent->Children();
        for (auto sibling = std::ranges::find(siblings, object); sibling != siblings.begin();)
            ground.AddTree(**--sibling, middle);
        ground.Add(*parent);
        object = &*parent;
    }
    return ground.IsLight();
}

// Makes a colour that is meant for dark panels readable on a light one.
Color ForLightPanel(Color color) {
    // kMostLight: luminance at which letters still have a contrast of 4.5 to the lower end of the theme's cards.
    constexpr float kMostLight = 0.09f, kNearlyGray = 0.65f, kBright = 0.75f, kStronger = 1.35f;
    constexpr Color kInk{0.07f, 0.14f, 0.23f, 1}, kMutedInk{0.21f, 0.31f, 0.43f, 1};
    const Vector3 weights{0.2126f, 0.7152f, 0.0722f};
    Vector3 lights = Vector3(color.r, color.g, color.b) * Vector3(color.r, color.g, color.b);
    const float light = glm::dot(lights, weights);
    if (light <= kMostLight) return color;
    const auto [least, most] = std::minmax({color.r, color.g, color.b});
    if (least > most * kNearlyGray) return (light > kBright ? kInk : kMutedInk).WithAlpha(color.a);
    // Other colours become stronger, because dark colours look dull, and then dark enough.
    lights = glm::max(glm::mix(Vector3(light), lights, kStronger), Vector3(0));
    lights = glm::sqrt(glm::min(lights * (kMostLight / glm::dot(lights, weights)), Vector3(1)));
    return {lights.x, lights.y, lights.z, color.a};
}

// Returns whether the character at this place is shown as an emoji, which keeps its own colours.
bool IsEmojiAt(std::u16string_view text, size_t place, const Font& font) {
    constexpr char16_t kEmojiSelector = 0xFE0F;  // shows the character before it as an emoji
    if (place + 1 < text.size() && text[place + 1] == kEmojiSelector) return true;
    char32_t character;
    U16_GET(text.data(), 0, place, text.size(), character);
    return font.FileFor(character, FontStyle::Normal).IsColored();
}

}  // namespace

template <class T>
void Text::Change(T& field, T value) {
    if (field == value) return;
    field = std::move(value);
    LayoutChanged();
}

void Text::SetText(std::string text) { Change(text_, std::move(text)); }
void Text::SetFontSize(int size) { Change(fontSize_, size); }
void Text::SetAlignment(Alignment alignment) { Change(alignment_, alignment); }
void Text::SetLineSpacing(float factor) { Change(lineSpacing_, factor); }
void Text::SetRichText(bool on) { Change(richText_, on); }
void Text::SetBestFit(bool on) { Change(bestFit_, on); }
void Text::SetDirection(TextDirection direction) { Change(direction_, direction); }

void Text::SetFitRange(int smallest, int largest) {
    Change(smallestFit_, smallest);
    Change(largestFit_, largest);
}

void Text::SetUsualDirection(TextDirection direction) {
    if (std::exchange(usualDirection, direction) == direction) return;
    Stage::Current().ForEachComponent([](Component& component) {
        if (auto* text = dynamic_cast<Text*>(&component)) text->LayoutChanged();
    });
}

int Text::AdvanceOf(char16_t character) const { return Font::Find(font_).Advance(character, fontSize_, fontStyle_); }

float Text::PixelsPerUnit() const {
    const Handle<Canvas> canvas = GetCanvas();
    const float scale = canvas ? canvas->ScaleFactor() : 1;
    return scale > 0 ? scale : 1;
}

TextSettings Text::SettingsFor(Vector2 extent) const {
    TextSettings settings;
    settings.font = font_;
    settings.fontSize = fontSize_;
    settings.fontStyle = fontStyle_;
    settings.color = color_;
    settings.richText = richText_;
    settings.direction = direction_ == TextDirection::Usual ? usualDirection : direction_;
    settings.extent = extent;
    settings.pivot = GetRect().Pivot();
    settings.pixelsPerUnit = PixelsPerUnit();
    settings.alignment = Mirror::Holds(GetRect()) ? Mirror::Reflect(alignment_) : alignment_;
    settings.lineSpacing = lineSpacing_;
    settings.wrap = wrap_;
    settings.cut = cut_;
    settings.bestFit = bestFit_;
    settings.smallestFit = smallestFit_;
    settings.largestFit = largestFit_ > 0 ? largestFit_ : fontSize_;
    return settings;
}

TextLayout& Text::Layout() {
    layout_.Set(ShownText(), SettingsFor(GetRect().Size()));
    return layout_;
}

void Text::BuildMesh(UIMesh& mesh) {
    const std::vector<UIVertex>& quads = Layout().Quads();
    const Theme& theme = Theme::Current();
    const float unitsPerPixel = 1 / PixelsPerUnit();
    const auto fontSize = static_cast<float>(layout_.FontSize());
    const size_t count = quads.size() - 4;  // without the last quad, which stands for the end of the text
    // An arrow is mirrored like the places that it points to.
    const bool isArrow = std::string_view("‹›→➜").find(text_) != std::string_view::npos && Mirror::Holds(GetRect());
    const Rect local = GetRect().LocalRect();
    bool isSignal = false;
    const bool isOnLight = IsOnLightPanel(*this);
    const Font& font = Font::Find(font_);
    const std::u16string units = isOnLight ? ToUtf16(ShownText()) : std::u16string();
    mesh.vertices.reserve(mesh.vertices.size() + count);
    mesh.indices.reserve(mesh.indices.size() + count / 4 * 6);
    for (size_t i = 0; i < count; i += 4) {
        UIVertex corners[4] = {quads[i], quads[i + 1], quads[i + 2], quads[i + 3]};
        const Color color = !isOnLight                      ? theme.ForText(quads[i].color, fontSize)
                            : IsEmojiAt(units, i / 4, font) ? quads[i].color
                                                            : ForLightPanel(quads[i].color);
        isSignal |= !isOnLight && color != quads[i].color && quads[i].color.b == 0;
        for (UIVertex& corner : corners) {
            corner.position *= unitsPerPixel;
            if (isArrow) corner.position.x = local.x + local.Right() - corner.position.x;
            corner.color = color;
        }
        mesh.AddQuad(corners[0], corners[1], corners[2], corners[3]);
    }
    // Colour of the outline around texts in the theme's red or green. These colours are made for dark panels; on a blue
    // button only a dark outline makes them readable.
    constexpr Color kInk{0.02f, 0.04f, 0.07f, 0.8f};
    constexpr float kWidth = 2;
    if (isSignal) OutlineMesh(mesh, kInk, kWidth);
}

void Text::CharactersMoved() {
    if (!IsActive()) layout_ = {};  // an inactive text releases its old texture
    MeshChanged();
}

// Returns the text's width, rounded up to whole units. Otherwise a rounding error could break a text that gets the
// width it has asked for.
float Text::PreferredWidth() { return std::ceil(Layout().SizeWithin(0).x / PixelsPerUnit()); }

float Text::PreferredHeight() {
    const float width = wrap_ ? GetRect().Width() * PixelsPerUnit() : 0;
    return std::ceil(Layout().SizeWithin(width).y / PixelsPerUnit());
}

Rect Text::CaretAt(int position) {
    return Mirror::Reflect(GetRect(), Scaled(Layout().CaretAt(position), 1 / PixelsPerUnit()));
}

int Text::PositionAt(Vector2 point) {
    const Rect place = Mirror::Reflect(GetRect(), {point.x, point.y, 0, 0});
    return Layout().PositionAt(Vector2(place.x, place.y) * PixelsPerUnit());
}

std::vector<Rect> Text::Cover(int first, int last) {
    std::vector<Rect> places = Layout().Cover(first, last);
    for (Rect& place : places) place = Mirror::Reflect(GetRect(), Scaled(place, 1 / PixelsPerUnit()));
    return places;
}

}  // namespace engine
