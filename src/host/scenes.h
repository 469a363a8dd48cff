// The scenes of the program, one at a time, and what stands in each.
//
// A component says in its own .cpp to which scenes it belongs:
//     static const InScene<TurnManager> kTurnManagerInScene({Scene::Game}, {.creation = -10, .frame = 10});
#pragma once

#include "host/component.h"

#include <initializer_list>

enum class Scene { None = -1, MainMenu = 0, Game = 1, MapEditor = 2 };

// Lower first; equals by the name of their class.
struct SceneOrder {
    int creation = 0;
    int frame = 0;  // of the first frame's step and of every frame's calls
    bool isHidden = false;
};

namespace Scenes {

// The scene changes at the start of the next frame: the old components are hidden, then destroyed, the new
// ones created, `onChanged` is heard, and their first frame follows. An unknown name or index changes nothing
// and gives false.
bool Load(Scene scene);
bool Load(const QString& name);  // "MainMenu", "Game", "MapEditor"
bool Load(int index);
bool IsLoading();  // asked for, and not there yet

Scene Active();
QString NameOf(Scene scene);
inline Listeners<> onGone;                 // the old scene was destroyed, the next game isn't there yet
inline Listeners<Scene, Scene> onChanged;  // from, to

Component& Root();     // everything of the scene stands below it
Component& Program();  // what stands below this one outlives the scenes

struct Member {
    QString name;
    std::vector<Scene> scenes;
    SceneOrder order;
    Component* (*create)(Component& root, bool isHidden);
};
void Register(Member member);

}  // namespace Scenes

template <typename T>
class InScene {
  public:
    InScene(std::initializer_list<Scene> scenes, SceneOrder order = {}) {
        Scenes::Register({T::staticMetaObject.className(), scenes, order,
                          [](Component& root, bool isHidden) -> Component* {
                              return isHidden ? &root.AddHidden<T>() : &root.Add<T>();
                          }});
    }
};
