// The scenes of the program, one at a time, and what stands in each.
//
// A component says in its own .cpp to which scenes it belongs:
//     static const InScene<GameSpeed> kGameSpeedInScene({Scene::Game}, {.creation = Creation::Panels});
#pragma once

#include "host/component.h"

#include <cstdint>
#include <initializer_list>

enum class Scene { None = -1, MainMenu = 0, Game = 1, MapEditor = 2 };

// The steps in which a scene is created. What is shown at once lies in that order, the later above. Within a
// step the names of the classes decide, so that it is the same everywhere.
enum class Creation : uint8_t {
    Services,  // sound, texts, peers: what all others call
    Backdrop,  // behind the main menu
    MainMenu,
    Desk,  // the view of the map, dialogs, tooltips: what panels call
    Weather,
    Tools,      // what the conductor already needs
    Conductor,  // who leads the battle through its turns, or the map's author through the work
    Orders,     // what makes orders of keys and buttons
    Panels,
    Overlays,  // panels that may lie over those
    Tutorial,
    Others,  // the map itself, too
    OnTheMap,
    Summary,  // of a turn, over all of that
    Briefing
};

struct SceneOrder {
    Creation creation = Creation::Others;
    FrameStep frame = FrameStep::Others;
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
