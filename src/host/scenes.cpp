#include "host/scenes.h"

#include "base/log.h"
#include "host/before_next_scene.h"
#include "host/frame_steps.h"

namespace {

const QStringList kNames = {"MainMenu", "Game", "MapEditor"};  // by index

std::vector<Scenes::Member>& Members() {
    static std::vector<Scenes::Member> members;
    return members;
}

struct State {
    Component* root = nullptr;
    Component* program = nullptr;
    Scene active = Scene::None;
    Scene asked = Scene::None;
    std::function<void()> exchange;
} now;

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
    if (kNames.contains(name)) return Load(int(kNames.indexOf(name)));
    Log::Error("There is no scene " + name);
    return false;
}
bool Load(int index) {
    if (index < 0 || index >= kNames.size()) {
        Log::Error("There is no scene " + QString::number(index));
        return false;
    }
    now.asked = Scene(index);
    return true;
}
bool IsLoading() {
    return now.asked != Scene::None;
}

void BeforeNext(std::function<void()> exchange) {
    now.exchange = std::move(exchange);
}

Scene Active() {
    return now.active;
}
QString NameOf(Scene scene) {
    return kNames.value(int(scene));
}
Component& Root() {
    return Made(now.root, "Scene");
}
Component& Program() {
    return Made(now.program, "Program");
}

void Register(Member member) {
    Members().push_back(std::move(member));
}

}  // namespace Scenes

void FrameSteps::ChangeScene() {
    if (!Scenes::IsLoading()) return;
    if (now.root) now.root->Destroy();
    now.root = nullptr;
    const Scene former = std::exchange(now.active, now.asked);
    now.asked = Scene::None;
    if (const auto exchange = std::exchange(now.exchange, {})) Log::Guard("Scenes::BeforeNext", exchange);

    // Sorted here, since the order of registration is the linker's.
    std::sort(Members().begin(), Members().end(), [](auto& one, auto& other) {
        return std::tie(one.order.creation, one.name) < std::tie(other.order.creation, other.name);
    });
    for (const auto& member : Members()) {
        if (std::find(member.scenes.begin(), member.scenes.end(), now.active) == member.scenes.end())
            continue;
        member.create(Scenes::Root(), member.order.isHidden)->frameOrder = member.order.frame;
    }
    Scenes::onChanged(former, now.active);
}

void FrameSteps::DestroyAll() {
    if (now.root) now.root->Destroy();
    if (now.program) now.program->Destroy();
    now = State();
    DeleteDestroyed();
}
