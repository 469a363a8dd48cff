/*
 * Puts components into scenes and compares the exact order of the calls they get. Each Witness
 * adds its name and the event to the shared heard list while isListening is set, which is so only
 * during the body of a SceneTest. Some witnesses are added by hand under Scenes::Root or
 * Scenes::Program, others are created by loading a scene for which an InScene constant names them.
 * Add, Show and Hide take effect within the call, whereas a change of scene and quitting wait for
 * the next Host::Frame.
 */
#include "host/before_next_scene.h"
#include "host/controls/controls.h"
#include "host/scenes.h"
#include "support/host.h"
#include "support/world.h"

#include <QPointer>
#include <QStringList>

namespace {

// Shared by the whole file rather than held by the fixture, since components created by a scene
// are given no reference to the test.
QStringList heard;
bool isListening = false;

// A component that notes each call that it gets.
class Witness : public Component {
  public:
    explicit Witness(const QString& name, std::function<void(Component&)> onCreate = {})
        : onCreate_(std::move(onCreate)) {
        setObjectName(name);
    }
    // Starts as a function that does nothing, because OnHide calls it unchecked and an empty
    // std::function would throw.
    std::function<void()> onHide = [] {};

  protected:
    void OnCreate() override {
        // Noted before the callback runs, so the event is in the list even if the callback throws,
        // hides or destroys the component.
        Hear("create");
        if (onCreate_) onCreate_(*this);
    }
    void OnShow() override { Hear("show"); }
    void OnHide() override {
        Hear("hide");
        onHide();
    }
    void OnFirstFrame() override { Hear("first frame"); }
    void OnFrame() override { Hear("frame"); }
    void OnLateFrame() override { Hear("late frame"); }
    void OnDestroy() override { Hear("destroy"); }
    void OnQuit() override { Hear("quit"); }

  private:
    void Hear(const QString& event) const {
        if (isListening) heard << objectName() + ' ' + event;
    }

    std::function<void(Component&)> onCreate_;
};

// Part of the scenes like any component of the game.
class Controller : public Witness {
    Q_OBJECT
  public:
    Controller() : Witness("controller") {}
};
class Turns : public Witness {
    Q_OBJECT
  public:
    Turns() : Witness("turns") {}
};
class Menu : public Witness {
    Q_OBJECT
  public:
    Menu() : Witness("menu") {}
};
class Question : public Witness {
    Q_OBJECT
    CONTROL(Button, yes)
  public:
    Question() : Witness("question") {}
};
// These options show in the order expected after loading Game: the controller is created after the
// turns, although it is declared first, yet its frame calls come before those of the service and
// the turns.
const InScene<Controller> kController({Scene::Game},
                                      {.creation = Creation::OnTheMap, .frame = FrameStep::Pointer});
const InScene<Turns> kTurns({Scene::Game});
// Being hidden, the menu is created with its scene but gets neither a show nor a frame.
const InScene<Menu> kMenu({Scene::MainMenu, Scene::MapEditor}, {.isHidden = true});

class SceneTest : public HostTest {
  protected:
    // The base class and world are built before this body runs, so nothing they create is heard.
    SceneTest() {
        heard.clear();
        isListening = true;
    }
    // Runs before world and the base class are torn down, which keeps their last calls out of the
    // list.
    ~SceneTest() override { isListening = false; }

    static QStringList Take() { return std::exchange(heard, {}); }

    World world{1, 1};  // the game's own controllers live in the scenes too
};

}  // namespace

TEST_F(SceneTest, CreationRunsWithinTheCallThatCreatesAndTheFirstFrameLater) {
    auto& panel = Scenes::Root().Add<Witness>("panel");
    EXPECT_EQ(Take(), QStringList({"panel create", "panel show"}));
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"panel first frame", "panel frame", "panel late frame"}));
    panel.Hide();
    EXPECT_EQ(Take(), QStringList("panel hide"));
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList());
    panel.Show();
    // The second Show changes nothing, and "first frame" does not come again after a component was
    // hidden.
    panel.Show();
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"panel show", "panel frame", "panel late frame"}));
}

TEST_F(SceneTest, ChildrenOfAHiddenParentAreCreatedWhenItIsShown) {
    auto& parent = Scenes::Root().AddHidden<Witness>("parent");
    // Under a hidden parent even creation is put off. When the parent is shown, this child is
    // created and shown, but its hidden sibling is only created.
    auto& child = parent.Add<Witness>("child");
    parent.AddHidden<Witness>("hidden");
    EXPECT_EQ(Take(), QStringList("parent create"));
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList());
    parent.Show();
    EXPECT_EQ(Take(), QStringList({"parent show", "child create", "child show", "hidden create"}));
    EXPECT_TRUE(child.shown());
    parent.Hide();
    EXPECT_EQ(Take(), QStringList({"parent hide", "child hide"}));
    // The child is out of sight already, so no second hide is heard. Its own wish to be hidden is
    // still kept, and the parent's next Show leaves it hidden.
    child.Hide();
    parent.Show();
    EXPECT_EQ(Take(), QStringList("parent show"));
}

TEST_F(SceneTest, AChangeOfSceneHidesDestroysCreatesTellsAndBegins) {
    // Belongs to the program and not to a scene, so the change from Game to MainMenu neither hides
    // nor destroys it.
    Scenes::Program().Add<Witness>("service");
    const auto id = Scenes::onChanged +=
        [](Scene from, Scene to) { heard << Scenes::NameOf(from) + " to " + Scenes::NameOf(to); };
    EXPECT_TRUE(Scenes::Load("Game"));
    EXPECT_TRUE(Scenes::IsLoading());
    Host::Frame(0.1);
    EXPECT_EQ(Scenes::Active(), Scene::Game);
    EXPECT_EQ(Take(), QStringList({"service create", "service show", "turns create", "turns show",
                                   "controller create", "controller show", " to Game",
                                   "controller first frame", "service first frame", "turns first frame",
                                   "controller frame", "service frame", "turns frame",
                                   "controller late frame", "service late frame", "turns late frame"}));
    const Handle<Turns> turns = Scenes::Root().Find<Turns>();
    EXPECT_TRUE(turns);
    Scenes::Load(0);
    // Load only asks for the change. The old scene lives until the next frame, in which both
    // components are hidden before either is destroyed.
    EXPECT_TRUE(turns);
    Host::Frame(0.1);
    EXPECT_FALSE(turns);
    EXPECT_EQ(Take(),
              QStringList({"turns hide", "controller hide", "turns destroy", "controller destroy",
                           "menu create", "Game to MainMenu", "service frame", "service late frame"}));
    // The listener writes to heard without asking isListening, so left in place it would add lines
    // to later tests.
    Scenes::onChanged.Remove(id);
    errors.Expect("There is no scene");
    EXPECT_FALSE(Scenes::Load("Nowhere"));
    EXPECT_FALSE(Scenes::Load(3));
    EXPECT_FALSE(Scenes::IsLoading());
}

TEST_F(SceneTest, NothingIsLeftOfASceneWhenTheNextGameTakesItsPlace) {
    const QPointer<Witness> panel = &Scenes::Root().Add<Witness>("panel");
    // Starts as true so that the test also fails if the function given to BeforeNext is never
    // called.
    bool isLeft = true;
    Scenes::BeforeNext([&] { isLeft = panel; });
    Scenes::Load(Scene::Game);
    Host::Frame(0.1);
    EXPECT_FALSE(isLeft);
}

TEST_F(SceneTest, ADestroyedComponentIsNoneAtOnceAndMayDestroyItself) {
    auto& panel = Scenes::Root().Add<Witness>("panel");
    auto& row = panel.Add<Witness>("row");
    const Handle<Witness> handle = &panel, below = &row;
    // Runs between the frame and the late frame, which is why no late frame is heard. Show has no
    // effect after Destroy, and the object stays in memory at least until this call returns.
    panel.CallLater("close", 0, [&panel] {
        panel.Destroy();
        panel.Show();
        heard << panel.objectName() + " still in memory";
    });
    Take();
    Host::Frame(0.1);
    EXPECT_FALSE(handle);
    EXPECT_FALSE(below);
    EXPECT_EQ(Take(),
              QStringList({"panel first frame", "row first frame", "panel frame", "row frame", "panel hide",
                           "row hide", "panel destroy", "row destroy", "panel still in memory"}));
    EXPECT_TRUE(Scenes::Root().childComponents().empty());
}

TEST_F(SceneTest, AComponentMayHideOrDestroyItselfWhileItIsCreated) {
    Scenes::Root().Add<Witness>("shy", [](Component& self) { self.Hide(); });
    // Add still returns a reference after the component destroyed itself, but a handle made from
    // it is none. It was never shown, so no hide is heard.
    const Handle<Witness> gone =
        &Scenes::Root().Add<Witness>("gone", [](Component& self) { self.Destroy(); });
    EXPECT_FALSE(gone);
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"shy create", "gone create", "gone destroy"}));
}

TEST_F(SceneTest, AComponentMayDestroyItselfWhenItIsHidden) {
    auto& panel = Scenes::Root().Add<Witness>("panel");
    // Destroy hides the panel, which calls Destroy again from within. Still just one hide and one
    // destroy may be heard.
    panel.onHide = [&panel] { panel.Destroy(); };
    Take();
    panel.Destroy();
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"panel hide", "panel destroy"}));
}

TEST_F(SceneTest, AnErrorEndsOnlyTheCallInWhichItHappened) {
    errors.Expect("The disk is full");
    // The error ends this callback alone: the component is shown and gets its frames like any
    // other.
    Scenes::Root().Add<Witness>("broken", [](Component&) { throw std::runtime_error("The disk is full"); });
    auto& panel = Scenes::Root().Add<Witness>("panel");
    panel.onHide = [] { throw std::runtime_error("The disk is full"); };
    panel.Hide();
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"broken create", "broken show", "panel create", "panel show", "panel hide",
                                   "broken first frame", "broken frame", "broken late frame"}));
}

TEST_F(SceneTest, NoFrameRunsWithinAnother) {
    auto& panel = Scenes::Root().Add<Witness>("panel");
    // The inner call must do nothing, or the panel's frame and late frame would be heard twice.
    panel.CallLater("picture", 0, [] { Host::Frame(0.1); });
    Take();
    Host::Frame(0.1);
    EXPECT_EQ(Take(), QStringList({"panel first frame", "panel frame", "panel late frame"}));
}

TEST_F(SceneTest, APanelMayBeDestroyedByItsOwnButton) {
    PortRecorder recorder;
    auto& question = Scenes::Root().Add<Question>();
    question.yes.onClick = [&question] { question.Destroy(); };
    // Drops the calls made while the question was built, so that only those caused by the click
    // remain.
    recorder.take();
    EXPECT_TRUE(question.yes.Click());
    // During the click the window is only hidden. It is closed in the next frame, when the
    // button's handler has returned.
    EXPECT_EQ(recorder.take(), QStringList("Screens::Show(…, false)"));
    Host::Frame(0.1);
    EXPECT_EQ(recorder.take().last(), "Screens::Close(…)");
    EXPECT_FALSE(Scenes::Root().Find<Question>());
}

TEST_F(SceneTest, QuittingTellsEveryComponentAtTheEndOfTheFrame) {
    Scenes::Program().Add<Witness>("service");
    Scenes::Root().Add<Witness>("panel");
    Host::Frame(0.1);
    Take();
    bool hasEnded = false;
    Host::onQuit = [&] { hasEnded = true; };
    Host::Quit();
    EXPECT_EQ(Take(), QStringList());
    Host::Frame(0.1);
    Host::Frame(0.1);
    EXPECT_TRUE(hasEnded);
    // The first four entries are the frame and late frame of the two components. Everyone hears of
    // the quit before anything is hidden, the scene ends before the program, and the second frame
    // adds nothing.
    EXPECT_EQ(Take().mid(4), QStringList({"service quit", "panel quit", "panel hide", "panel destroy",
                                          "service hide", "service destroy"}));
    // The handler holds a reference to the local hasEnded and must not outlive this test.
    Host::onQuit.Clear();
}

#include "scene_test.moc"
