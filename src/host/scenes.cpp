/*
 * Keeps one scene at a time and exchanges it between frames. Load only notes the wish, and a later
 * one replaces it; ChangeScene then destroys the old root with all below it, runs what BeforeNext
 * left, creates the registered members of the new scene in their order and tells the listeners.
 * The program's root is left alone until DestroyAll.
 */
#include "host/scenes.h"

#include "base/log.h"
#include "host/before_next_scene.h"
#include "host/frame_steps.h"

namespace {

// Must keep the order of the enum Scene, as indexes are cast to it and back; None, at -1, gets an
// empty name.
const QStringList kSceneNames = {"MainMenu", "Game", "MapEditor"};  // by index

std::vector<Scenes::Member>& Members() {
    // Made at first use, since members register from static objects of other files, in no fixed
    // order.
    static std::vector<Scenes::Member> members;
    return members;
}

struct SceneState {
    Component* root = nullptr;
    Component* program = nullptr;
    Scene active = Scene::None;
    Scene asked = Scene::None;
    std::function<void()> exchange;
} scenes;

Component& Made(Component*& root, const char* name) {
    if (!root) {
        root = new Component;
        root->setObjectName(name);
        root->Show();
    }
    return *root;
}

}  // namespace

namespace Scenes {

bool Load(Scene scene) {
    return Load(int(scene));
}
bool Load(const QString& name) {
    if (kSceneNames.contains(name)) return Load(int(kSceneNames.indexOf(name)));
    Log::Error("There is no scene " + name);
    return false;
}
bool Load(int index) {
    if (index < 0 || index >= kSceneNames.size()) {
        Log::Error("There is no scene " + QString::number(index));
        return false;
    }
    scenes.asked = Scene(index);
    return true;
}
bool IsLoading() {
    return scenes.asked != Scene::None;
}

void BeforeNext(std::function<void()> exchange) {
    scenes.exchange = std::move(exchange);
}

Scene Active() {
    return scenes.active;
}
QString NameOf(Scene scene) {
    return kSceneNames.value(int(scene));
}
Component& Root() {
    return Made(scenes.root, "Scene");
}
Component& Program() {
    return Made(scenes.program, "Program");
}

void Register(Member member) {
    Members().push_back(std::move(member));
}

}  // namespace Scenes

static void DestroyScene() {
    // Without a root nobody hears onGone, as when the first scene is loaded and nothing has called
    // Root() yet.
    if (!scenes.root) return;
    scenes.root->Destroy();
    scenes.root = nullptr;
    FrameSteps::DeleteDestroyed();  // its screens would go on writing rows of a game that has ended
    Scenes::onGone();
}

void FrameSteps::ChangeScene() {
    if (!Scenes::IsLoading()) return;
    DestroyScene();
    const Scene former = std::exchange(scenes.active, scenes.asked);
    // Cleared before any callback or component runs, so that a Load from one of them stands for
    // the next change.
    scenes.asked = Scene::None;
    if (const auto exchange = std::exchange(scenes.exchange, {})) Log::Guard("Scenes::BeforeNext", exchange);

    // Sorted here, since the order of registration is the linker's.
    std::sort(Members().begin(), Members().end(), [](auto& one, auto& other) {
        return std::tie(one.order.creation, one.name) < std::tie(other.order.creation, other.name);
    });
    for (const auto& member : Members()) {
        if (std::find(member.scenes.begin(), member.scenes.end(), scenes.active) == member.scenes.end())
            continue;
        member.create(Scenes::Root(), member.order.isHidden)->frameStep = member.order.frame;
    }
    Scenes::onChanged(former, scenes.active);
}

void FrameSteps::DestroyAll() {
    DestroyScene();
    if (scenes.program) scenes.program->Destroy();
    // Drops a pending Load and exchange too, and forgets the program's root before it is deleted.
    scenes = SceneState();
    DeleteDestroyed();
}
