#include "tests/tour/Looks.h"

#include <unicode/uchar.h>

#include <regex>

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Mask.h"
#include "engine/canvas/Mirror.h"
#include "engine/controls/ScrollView.h"
#include "engine/device/Screen.h"
#include "ui/tips/SlideTipItem.h"

namespace {

constexpr float kSlack = 4;             // tolerated difference, in pixels
constexpr float kSmallestText = 17.5f;  // in units of the screen's design: on a phone a little over a millimetre
constexpr float kSmallestButton = 50;   // pixels; a finger needs three millimetres
constexpr float kLeastContrast = 2;
constexpr float kAppearing = 0.3f;  // pixels for a unit: smaller graphics are just popping up, such as rewards
// Opacities: below and above them a thing hardly shows, or hides what lies behind.
constexpr float kFaint = 0.3f, kSolid = 0.9f;
constexpr float kMaxStretch = 1.3f;

// Looks that would count as faults, but are intended.
constexpr struct {
    std::string_view beginning, why;  // beginning of the names of parent and object; reason
} kIntended[] = {
    {"strip/notice ", "news run through their window from one end to the other"},
    {"surface/", "developers want much on one page of their menu"},
    {"debug menu", "the same"},
    {"bottom/client_version_label ", "only developers tap the version"},
    {"view/StarInfo ", "the small map shows where the castles lie; the large one is for fingers"},
};

// A text, picture or panel as it lies on the screen.
struct Shown {
    Graphic* graphic;
    Text* text;  // nothing if the element isn't a text
    Rect place;  // for a text, the rectangle of its letters
    Rect clip;   // the part that the masks around it leave visible
    float opacity;
    float scale;       // pixels for one of its units
    bool isScrolling;  // in a list, or sliding in from the edge
    bool isOfScene;    // hangs over a thing of the scene and moves with it
    int order;         // drawing order of its canvas

    Rect Seen() const { return place.Intersect(clip); }
};

Rect WholeScreen() { return {0, 0, Screen::Size().x, Screen::Size().y}; }

Rect OnScreen(const UIRect& rect, const Rect& local) {
    const Vector2 first = rect.LocalToScreen({local.x, local.y});
    Vector2 least = first, most = first;
    for (const Vector2 corner :
         {Vector2(local.Right(), local.y), Vector2(local.x, local.Top()), Vector2(local.Right(), local.Top())}) {
        least = glm::min(least, rect.LocalToScreen(corner));
        most = glm::max(most, rect.LocalToScreen(corner));
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

// Around the letters, in the text's own space.
Rect LettersOf(Text& text) {
    Rect letters;
    for (const TextLayout::Line& line : text.Layout().Lines()) {
        const Rect place{line.left, line.bottom, line.right - line.left, line.top - line.bottom};
        if (place.width > 0) letters = letters.width > 0 ? letters.Unite(place) : place;
    }
    const float scale = 1 / text.PixelsPerUnit();
    return Mirror::Reflect(*text.Owner().Rect(),
                           {letters.x * scale, letters.y * scale, letters.width * scale, letters.height * scale});
}

bool Holds(const Rect& outer, const Rect& inner) {
    return outer.x <= inner.x + kSlack && outer.y <= inner.y + kSlack && outer.Right() >= inner.Right() - kSlack &&
           outer.Top() >= inner.Top() - kSlack;
}

std::string PlainTextOf(const Text& text) {
    static const std::regex tags("<[^>]*>");
    return std::regex_replace(text.GetText(), tags, "");
}

// An underlined text has its line in another one.
bool HasLetters(const Text& text) { return PlainTextOf(text).find_first_not_of(" \n_") != std::string::npos; }

// Whether a line ends within a number or a word. What has links shows other letters than it was given.
bool IsBroken(Text& text) {
    const std::u16string letters = ToUtf16(text.GetText());
    if (std::ssize(letters) != text.Layout().Length()) return false;
    const auto belongs = [&](int place) { return u_isalnum(letters.at(place)) || letters[place] == ','; };
    return std::ranges::any_of(text.Layout().Lines(), [&](const TextLayout::Line& line) {
        return line.first > 0 && line.first < std::ssize(letters) && belongs(line.first - 1) && belongs(line.first);
    });
}

// How much brighter the letters are than their ground, or darker: what is usual within their place is the ground.
double ContrastIn(const Texture& picture, const Rect& place) {
    constexpr int kSteps = 256, kFewest = 50;
    static const auto lightOf = [] {
        std::array<float, 256> lights;
        for (size_t i = 0; i < lights.size(); ++i) lights[i] = std::pow(static_cast<float>(i) / 255, 2.2f);
        return lights;
    }();
    std::array<int, kSteps> counts{};
    int all = 0;
    const int left = std::max(0, static_cast<int>(place.x)),
              right = std::min(picture.Width(), static_cast<int>(place.Right()));
    const int top = std::max(0, picture.Height() - static_cast<int>(place.Top()));
    const int bottom = std::min(picture.Height(), picture.Height() - static_cast<int>(place.y));
    for (int y = top; y < bottom; ++y) {
        const uint8_t* pixel = &picture.Pixels()[(static_cast<size_t>(y) * picture.Width() + left) * 4];
        for (int x = left; x < right; ++x, pixel += 4, ++all) {
            const float light = 0.2126f * lightOf[pixel[0]] + 0.7152f * lightOf[pixel[1]] + 0.0722f * lightOf[pixel[2]];
            ++counts[static_cast<int>(std::sqrt(light) * (kSteps - 1))];
        }
    }
    if (all < kFewest) return kLeastContrast;
    const auto lightAt = [&](double share) {
        int step = 0;
        for (int seen = counts[0]; seen < all * share; seen += counts[step]) ++step;
        return std::pow(static_cast<double>(step) / (kSteps - 1), 2) + 0.05;
    };
    const double ground = lightAt(0.5);
    return std::max(lightAt(0.98) / ground, ground / lightAt(0.02));
}

class Viewer {
public:
    explicit Viewer(const Ref<Texture>& picture) : picture_(picture) {
        for (const SceneObject* root : SceneRoots()) Collect(*root, {1, WholeScreen(), false, false, 0});
        std::ranges::stable_sort(all_, {}, &Shown::order);
        // An element that covers the whole screen dims everything below it, which is then not checked.
        for (size_t i = 0; i < all_.size(); ++i)
            if (!all_[i].text && all_[i].opacity > 0.5f && Holds(all_[i].Seen(), WholeScreen())) first_ = i;
    }

    std::vector<std::string> Judge() {
        for (size_t i = first_; i < all_.size(); ++i) {
            const Rect seen = all_[i].Seen();
            if (all_[i].opacity < kFaint || seen.width < 2 || seen.height < 2 || IsCovered(seen, i, all_.size()))
                continue;
            if (all_[i].text)
                JudgeText(i);
            else
                JudgePicture(all_[i]);
            JudgeTouch(all_[i]);
        }
        return {faults_.begin(), faults_.end()};
    }

private:
    struct Around {
        float opacity;
        Rect clip;
        bool isScrolling, isOfScene;
        int order;
    };

    void Collect(const SceneObject& object, Around around) {
        if (!object.IsActive()) return;
        if (const auto group = object.GetComponent<CanvasGroup>())
            around.opacity = group->Alpha() * (group->IgnoresParents() ? 1 : around.opacity);
        if (const auto canvas = object.GetComponent<Canvas>()) around.order = canvas->Order();
        around.isOfScene |= object.Name() == "HUDRoot" || object.Name() == "hudRoot" || object.Name() == "FloorRoot";
        const UIRect* rect = object.Rect();
        const Handle<Canvas> canvas = rect ? rect->GetCanvas() : nullptr;
        if (canvas && canvas->GetMode() == Canvas::Mode::Screen) {
            // Notices slide in from the edge.
            around.isScrolling |= object.GetComponent<ScrollView>() || object.GetComponent<SlideTipItem>();
            for (Component* component : object.Components())
                if (const auto graphic = dynamic_cast<Graphic*>(component); graphic && graphic->IsActive())
                    Add(*graphic, *rect, around);
            if (object.GetComponent<RectMask>() || object.GetComponent<Mask>())
                around.clip = around.clip.Intersect(OnScreen(*rect, rect->LocalRect()));
        }
        for (const SceneObject* child : object.Children()) Collect(*child, around);
    }

    void Add(Graphic& graphic, const UIRect& rect, const Around& around) {
        const auto text = dynamic_cast<Text*>(&graphic);
        const float scale = glm::distance(rect.LocalToScreen({0, 0}), rect.LocalToScreen({0, 1}));
        if (scale < kAppearing) return;
        all_.push_back({&graphic, text, OnScreen(rect, text ? LettersOf(*text) : rect.LocalRect()), around.clip,
                        around.opacity * graphic.GetColor().a, scale, around.isScrolling, around.isOfScene,
                        around.order});
    }

    // Whether a panel between these two hides this part of the screen.
    bool IsCovered(const Rect& part, size_t from, size_t to) const {
        for (size_t i = from + 1; i < to; ++i) {
            const auto image = dynamic_cast<const Image*>(all_[i].graphic);
            const bool isPanel = !all_[i].text && (!image || !image->ShownSprite());
            if (isPanel && all_[i].opacity > kSolid && Holds(all_[i].Seen(), part)) return true;
        }
        return false;
    }

    void Complain(const Shown& shown, const std::string& what) {
        const SceneObject& object = shown.graphic->Owner();
        const std::string fault =
            fmt::format("{}/{} {}{}", object.Parent() ? object.Parent()->Name() : "", object.Name(),
                        shown.text ? "\"" + PlainTextOf(*shown.text) + "\" " : "", what);
        if (std::ranges::none_of(kIntended, [&](const auto& known) { return fault.starts_with(known.beginning); }))
            faults_.insert(fault);
    }

    void JudgePicture(const Shown& shown) {
        const Rect seen = shown.Seen(), safe = Screen::SafeArea();
        const auto image = dynamic_cast<const Image*>(shown.graphic);
        if (image && image->ShownSprite() && image->GetType() == Image::Type::Simple && !image->KeepsAspect()) {
            const Vector2 natural = image->ShownSprite()->NaturalSize();
            const float stretch = shown.place.width / shown.place.height * natural.y / natural.x;
            if (stretch > kMaxStretch || stretch < 1 / kMaxStretch)
                Complain(shown, fmt::format("shows the picture {} out of shape", image->ShownSprite()->Name()));
        }
        const bool isGround = seen.width > safe.width / 2 && seen.height > safe.height / 10;
        const bool endsBeside =
            std::abs(seen.x - safe.x) < 2 || std::abs(seen.Right() - (Screen::Size().x - safe.x)) < 2;
        if (safe.x > 0 && isGround && endsBeside) Complain(shown, "ends beside the notch; a <backdrop> would not");
    }

    void JudgeTouch(const Shown& shown) {
        if (shown.isOfScene || shown.isScrolling || !shown.graphic->CatchesTouches() ||
            !shown.graphic->GetComponent<Button>())
            return;
        const Rect area = shown.graphic->TouchArea();
        const float size = std::min(area.width, area.height) * shown.scale / shown.graphic->GetCanvas()->ScaleFactor();
        if (size < kSmallestButton) Complain(shown, fmt::format("is hard to hit: {:.0f}", size));
    }

    void JudgeText(size_t index) {
        const Shown& shown = all_[index];
        if (!HasLetters(*shown.text)) return;
        const Rect seen = shown.Seen(), room = OnScreen(shown.text->GetRect(), shown.text->GetRect().LocalRect());
        const float lineHeight = shown.place.height / static_cast<float>(shown.text->Layout().Lines().size());
        if (shown.place.width > room.width + kSlack) Complain(shown, "is wider than its room");
        if (IsBroken(*shown.text)) Complain(shown, "is broken in two");
        if (shown.place.height > room.height + lineHeight / 3) Complain(shown, "is higher than its room");
        if (shown.text->CutsOff() && shown.text->PreferredHeight() * shown.scale > shown.place.height + lineHeight / 2)
            Complain(shown, "loses its last lines");
        const float size =
            static_cast<float>(shown.text->Layout().FontSize()) * shown.scale / shown.text->PixelsPerUnit();
        if (size < kSmallestText) Complain(shown, fmt::format("is too small: {:.0f}", size));
        if (!Holds(shown.clip, shown.place)) {
            if (!shown.isScrolling && !shown.isOfScene) Complain(shown, "is cut off");
            return;  // lists fade out towards their ends
        }
        if (picture_ && shown.opacity > kSolid && !IsVeiled(index) && ContrastIn(*picture_, seen) < kLeastContrast)
            Complain(shown, "can hardly be read");
        for (size_t i = index + 1; i < all_.size(); ++i) {
            if (!all_[i].text || all_[i].opacity < kFaint || shown.isOfScene || !HasLetters(*all_[i].text)) continue;
            const Rect both = seen.Intersect(all_[i].Seen());
            if (both.width > 6 && both.height > 6 && !IsCovered(both, index, i) && !IsCovered(both, i, all_.size()))
                Complain(shown, fmt::format("lies under \"{}\"", PlainTextOf(*all_[i].text)));
        }
    }

    // Whether something dark or misty lies over a part of the text.
    bool IsVeiled(size_t index) const {
        return std::any_of(all_.begin() + static_cast<ptrdiff_t>(index) + 1, all_.end(), [&](const Shown& other) {
            const Rect both = other.Seen().Intersect(all_[index].Seen());
            return !other.text && other.opacity > kFaint && both.width > 6 && both.height > 6;
        });
    }

    const Ref<Texture> picture_;
    std::vector<Shown> all_;  // the lowest first
    size_t first_ = 0;
    std::set<std::string> faults_;
};

}  // namespace

std::vector<std::string> FindFaults(const Ref<Texture>& picture) { return Viewer(picture).Judge(); }
