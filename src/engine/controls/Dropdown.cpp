#include "engine/controls/Dropdown.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"

namespace engine {

BIND(DropdownItem, text, image, toggle)
BIND(Dropdown::Option, text, image)
BIND(Dropdown, options_, value_, caption_, captionImage_, list_, change)

namespace {
constexpr int kListOrder = 30000;  // order of the list's canvas, which lies over all windows
}

void Dropdown::OnCreate() {
    Control::OnCreate();
    if (list_) list_->SetActive(false);
    ShowValue();
}

void Dropdown::OnDisable() {
    Control::OnDisable();
    Close();
}

void Dropdown::SetOptions(std::vector<Option> options) {
    options_ = std::move(options);
    ShowValue();
}

void Dropdown::SetOptions(const std::vector<std::string>& texts) {
    std::vector<Option> options;
    for (const std::string& text : texts) options.push_back({text, nullptr});
    SetOptions(std::move(options));
}

void Dropdown::SetValue(int value) {
    value = std::clamp(value, 0, std::max(static_cast<int>(options_.size()) - 1, 0));
    if (value == value_) return;
    value_ = value;
    ShowValue();
    RaiseChange(value);
}

void Dropdown::RaiseChange(int value) { AnnounceChange(change, onChange, value); }

void Dropdown::ShowValue() {
    const auto index = static_cast<size_t>(value_);
    const Option shown = index < options_.size() ? options_[index] : Option();
    if (caption_) caption_->SetText(shown.text);
    if (!captionImage_) return;
    captionImage_->SetSprite(shown.image);
    captionImage_->SetEnabled(bool(shown.image));
}

// ---- The list ----

void Dropdown::OnPointerClick(const PointerEvent&) {
    if (IsUsable()) Open();
}

void Dropdown::OnSubmit() {
    if (IsUsable()) Open();
}

void Dropdown::Open() {
    if (openList_ || !list_) return;
    openList_ = CreateList(list_);
    const auto itemTemplate = openList_->GetComponentInChildren<DropdownItem>(true);
    if (!itemTemplate) {
        LogError("{}: the list of a drop-down needs a DropdownItem", list_->Path());
        return Close();
    }
    itemTemplate->Owner().SetActive(false);
    std::vector<Handle<DropdownItem>> items;
    for (int i = 0; i < static_cast<int>(options_.size()); ++i) {
        const auto item = AddItem(options_[i], i == value_, itemTemplate, items);
        if (item && item->toggle) item->toggle->onChange.Add({this, [this, i](bool) { Choose(i); }});
    }
    KeepListOnScreen();
    CatchTouchesAround();
}

// If the open list would reach below the screen, moves it above the control, at the same distance.
void Dropdown::KeepListOnScreen() {
    UIRect &list = *openList_->Rect(), &place = *Owner().Rect();
    Layout::Rebuild(list);
    const Rect listArea = list.BoundsIn(place), ownArea = place.LocalRect();
    const float gap = ownArea.y - listArea.Top();
    if (gap < 0 || place.LocalToScreen({listArea.x, listArea.y}).y >= 0) return;
    const float way = ownArea.Top() + gap - listArea.y;
    list.SetAnchoredPosition(list.AnchoredPosition() + Vector2(0, way));
}

Handle<SceneObject> Dropdown::CreateList(Handle<SceneObject> listTemplate) {
    const auto list = listTemplate->Clone(listTemplate->Parent());
    list->SetName("Dropdown List");
    list->SetActive(true);
    list->GetOrAddComponent<Canvas>()->SetOrder(kListOrder);
    return list;
}

Handle<DropdownItem> Dropdown::AddItem(const Option& option, bool isChosen, Handle<DropdownItem> itemTemplate,
                                       std::vector<Handle<DropdownItem>>& items) {
    const SceneObject& original = itemTemplate->Owner();
    const auto object = original.Clone(original.Parent());
    object->SetName(fmt::format("Item {}", items.size()));
    object->SetActive(true);
    const auto item = object->GetComponent<DropdownItem>();
    if (item->toggle) item->toggle->SetOn(isChosen);
    if (item->text) item->text->SetText(option.text);
    if (item->image) {
        item->image->SetSprite(option.image);
        item->image->SetEnabled(bool(option.image));
    }
    items.push_back(item);
    return item;
}

// Adds an invisible area around the list: a tap there closes the list and does nothing else.
void Dropdown::CatchTouchesAround() {
    const Handle<Canvas> canvas = Owner().Rect()->GetCanvas();
    if (!canvas) return;
    around_ = SceneObject::Create("Around the list", &canvas->Outermost()->Owner());
    around_->AddComponent<Image>()->SetColor({0, 0, 0, 0});
    around_->Rect()->Stretch();
    around_->AddComponent<Canvas>()->SetOrder(kListOrder - 1);
    around_->AddComponent<Button>()->onClick.Add(this, &Dropdown::Close);
}

void Dropdown::Choose(int value) {
    SetValue(value);
    Close();
}

void Dropdown::Close() {
    for (Handle<SceneObject>* object : {&openList_, &around_}) {
        if (*object) (*object)->Destroy();
        *object = nullptr;
    }
}

}  // namespace engine
