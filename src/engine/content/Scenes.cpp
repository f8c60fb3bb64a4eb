/*
 * Loads the requested scenes in order, a slice per frame, and swaps the front one in once it is
 * read and allowed. A step of `ReadOn` either opens the file or passes one child of its root on to
 * the template reader; `Activate` then builds the finished template. A held scene at the front
 * keeps those behind it waiting.
 */
#include "engine/content/Scenes.h"

#include <pugixml.hpp>

#include "engine/Stage.h"
#include "engine/content/Assets.h"
#include "engine/content/TemplateReader.h"
#include "engine/content/XmlFile.h"

namespace engine {

namespace {
constexpr double kLoadingPerFrame = 0.005;  // seconds of each frame that loading may take while the current scene runs
constexpr float kHeldProgress = 0.9f;
}  // namespace

// How far the scene's file has been read: the next element, and the number of elements that are done.
struct SceneLoad::Reading {
    Reading(const std::string& path, std::string_view xml) : file(path, xml), reader(file) {
        next = file.Root().first_child();
        count = static_cast<float>(std::distance(file.Root().begin(), file.Root().end()));
    }
    // Must stay above `reader`, which is constructed with it: members are initialised in the order
    // of their declaration.
    XmlFile file;
    TemplateReader reader;
    pugi::xml_node next;
    float count, done = 0;
};

SceneLoad::SceneLoad(std::string name, bool mayActivate) : name_(std::move(name)), mayActivate_(mayActivate) {}
SceneLoad::~SceneLoad() = default;

float SceneLoad::Progress() {
    if (isActive_) return 1;
    ReadOn();
    if (IsRead()) return kHeldProgress;
    // With two of four children done this gives 0.9 * 2 / 5 = 0.36.
    return kHeldProgress * reading_->done / (reading_->count + 1);
}

bool SceneLoad::IsRead() const { return reading_ && !reading_->next; }

void SceneLoad::ReadOn() {
    if (!reading_) {
        const std::string path = "scenes/" + name_ + ".xml";
        const auto source = Assets::Current().Open(path);
        if (!source) LogError("there is no scene {}", name_);
        // A missing file counts as a scene without children, so the load still completes.
        reading_ = std::make_unique<Reading>(path, source ? source->Text() : "<scene/>");
    } else if (reading_->next) {
        if (reading_->next.type() == pugi::node_element) reading_->reader.AddObject(reading_->next);
        reading_->next = reading_->next.next_sibling();
        ++reading_->done;
    }
}

Ref<SceneLoad> Scenes::Load(const std::string& name, Activation activation) {
    return loads_.emplace_back(MakeRef<SceneLoad>(name, activation == Activation::AtOnce));
}

void Scenes::Abort() { loads_.clear(); }

void Scenes::OnPhase(Phase phase) {
    if (phase != Phase::Input || loads_.empty()) return;
    // This reference keeps the load alive when it leaves the queue below.
    const Ref<SceneLoad> load = loads_.front();
    const double end = Clock::RealTime() + kLoadingPerFrame;
    while (!load->IsRead() && Clock::RealTime() < end) load->ReadOn();
    if (!load->IsRead() || !load->mayActivate_) return;
    std::erase(loads_, load);
    Activate(*load);
}

void Scenes::Activate(SceneLoad& load) {
    const Ref<Template> content = load.reading_->reader.Finish();
    // Set before building, so that new objects already see the new name.
    activeName_ = load.name_;
    Stage::Current().ClearScene();
    content->Build(nullptr, false);
    load.isActive_ = true;
}

}  // namespace engine
