#include "debug/tools/ShowHierarchyManager.h"

#include "content/AssetManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(ShowHierarchyManager, loopScrollLevel, ShowItem, HideItem)
BIND(ShowHierarchyCell, loopScrollRect)
BIND(ShowHierarchyContent, text, icon, OnClickBtn)

static void CollectWithDescendants(SceneObject& object, std::vector<ShowHierarchyItem>& all) {
    all.push_back({&object, object.Path()});
    for (SceneObject* child : object.Children()) CollectWithDescendants(*child, all);
}

static Ref<ShowHierarchyLevel> LevelOf(std::span<SceneObject* const> objects) {
    const auto level = MakeRef<ShowHierarchyLevel>();
    for (SceneObject* object : objects) level->items.push_back(MakeRef(ShowHierarchyItem{object, object->Path()}));
    return level;
}

void ShowHierarchyManager::InitUIData(const Values&) {
    Instance = this;
    GetAllGameobject();
    RefreshScrollLevel();
}

void ShowHierarchyManager::GetAllGameobject() {
    dic_AllName.clear();
    for (const SceneObject* holder : SceneRoots())
        for (SceneObject* object : holder->Children()) CollectWithDescendants(*object, dic_AllName);
    li_Level = {LevelOf(SceneRoots().front()->Children())};
    LogInfo("all: {}  root: {}", dic_AllName.size(), li_Level[0]->items.size());
}

void ShowHierarchyManager::RefreshScrollLevel() {
    loopScrollLevel->SetItemData(li_Level);
    loopScrollLevel->RefillCells();
}

void ShowHierarchyManager::SetFindId(const std::string& path, const Handle<SceneObject>& object) {
    find_id = path;
    li_Level.resize(std::min<size_t>(li_Level.size(), 1 + std::ranges::count(path, '/')));
    li_Level.push_back(LevelOf(object ? object->Children() : std::span<SceneObject* const>()));
    RefreshScrollLevel();
}

void ShowHierarchyManager::ShowItem() { SwitchSelected(true); }
void ShowHierarchyManager::HideItem() { SwitchSelected(false); }

void ShowHierarchyManager::SwitchSelected(bool isOn) {
    const auto found = std::ranges::find_if(dic_AllName, [&](const ShowHierarchyItem& each) {
        return each.path == find_id && each.obj && (isOn || each.obj->IsActiveInScene());
    });
    if (found == dic_AllName.end()) return LogError("{}  不存在此物体", find_id);
    found->obj->SetActive(isOn);
}

void ShowHierarchyCell::ChangeData(int, const Value& level) {
    loopScrollRect->SetItemData(level.As<Ref<ShowHierarchyLevel>>()->items);
    loopScrollRect->RefillCells();
}

void ShowHierarchyContent::ChangeData(int, const Value& data) {
    item = data.As<Ref<ShowHierarchyItem>>();
    text->SetText(item->path);
    const bool isOn = item->obj && item->obj->IsActiveInScene();
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(isOn ? "UI_prs_Green" : "UI_prs_Black", "common"));
}

void ShowHierarchyContent::OnClickBtn() {
    const auto selected = item;  // a copy, because the next call fills this row with another object
    ShowHierarchyManager::Instance->SetFindId(selected->path, selected->obj);
}
