// What the editors of units, terrain, countries and heroes have in common: the mod that is edited, a searched
// list, the form of the chosen record, its picture on paper, and one way to save. Each editor tells what its
// records are made of and what can be done with them.
//
// They edit the records of the running catalogues. A reload of the mods replaces these records, so the chosen
// one is found again by its key.
#pragma once

#include "core/content/mod_base.h"
#include "editor/content/field_row.h"
#include "host/controls/long_list.h"
#include "menus/menu_panel.h"

#include <map>
#include <set>

class ContentRow : public LongListRow {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Picture, picture)
    CONTROL(Label, name)
    CONTROL(Label, note)  // tells the record from others of its name
};

class EditorFilter : public QObject {
    Q_OBJECT
    CONTROL(Label, caption)
    CONTROL(Dropdown, list)
    CONTROL(Toggle, toggle)  // in place of the list
};

class EditorAction : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)

  public:
    QString icon;
};

class ContentEditor : public MenuPanel {
    Q_OBJECT
    CONTROL(Label, heading)
    CONTROL(Dropdown, mods_Dropdown)
    CONTROL(Label, notice)  // what the author should know before he begins
    CONTROL(TextField, research_InputField)
    CONTROL(Button, research)
    CONTROL_ROWS(EditorFilter, filters)
    CONTROL(Label, total)
    CONTROL_LONG_LIST(ContentRow, list)
    CONTROL(Label, empty)
    CONTROL(Label, hint)  // while nothing is chosen
    CONTROL_ROWS(FormSection, sections)
    CONTROL(Label, title)
    CONTROL(Label, facts)
    CONTROL(Picture, background)
    CONTROL(Picture, picture)
    CONTROL(Label, pictureHome)                // where in a mod the author's own picture belongs
    CONTROL_ROWS(EditorAction, recordActions)  // for the chosen record
    CONTROL_ROWS(EditorAction, actions)        // for all records
    CONTROL(Label, unsaved)
    CONTROL(Button, save)
    Q_PROPERTY(QString icon READ icon CONSTANT)
    Q_PROPERTY(int selectedPlace READ selectedPlace NOTIFY selectionChanged)

  public:
    void SelectModToEdit();  // the mod that the list of mods shows
    void RefreshList();      // shows the records that match the search and the filters
    void SaveAll();
    QString icon() const { return GetTexts().icon; }
    int selectedPlace() const;  // -1 while nothing in the list is chosen

  Q_SIGNALS:
    void selectionChanged();

  protected:
    using Record = std::shared_ptr<void>;
    template <typename R>
    static std::vector<Record> Records(const std::vector<std::shared_ptr<R>>& list) {
        return {list.begin(), list.end()};
    }

    template <typename Store, typename Item>
    static bool IsFromTable(Store ModBase::*store, const Item& item) {
        return std::any_of(ModBase::activeMods.begin(), ModBase::activeMods.end(),
                           [&](auto& mod) { return ((*mod).*store)._itemsFromCSV.contains(item); });
    }

    struct Texts {
        const char* icon;
        const char* heading;
        const char* search;
        const char* saved;
        const char* hint;
    };

    // What each editor says of its content.
    virtual Texts GetTexts() const = 0;
    virtual const RecordType& Type() const = 0;
    virtual const std::vector<ContentSection>& Sections() const = 0;
    virtual std::vector<Record> All() const = 0;
    virtual std::vector<Record> Find() = 0;  // what the list shows, in order
    virtual void Describe(ContentRow& row, const void* record) const = 0;
    virtual bool IsSame(const void* a, const void* b) const { return a == b; }
    // Whether the record belongs to the game, and not to a mod.
    virtual bool IsOwn(const void*) const { return false; }
    // The record as the game has it, without mods.
    virtual const void* OriginalOf(const void*) const { return nullptr; }
    // Whether a table of its mod makes the record anew at each load: then changes by an editor aren't kept.
    virtual bool IsFromTable(const Record&) const { return false; }
    virtual void ShowPicture() = 0;             // of the chosen record
    void TellPictureHome(const QString& file);  // the file's place among the mod's pictures; empty for none
    virtual void RefreshActions() = 0;
    virtual void Edited(const ContentField&) {}  // the chosen record has changed
    virtual void Patch(const Record&) {}         // after members of the record have changed
    // Stores in the mod which members of a game's own record were edited.
    virtual void Keep(ModBase&, const void*, const std::vector<const Member*>&) {}
    // Empty if the new record can join the edited mod, else what it lacks.
    virtual QString WhyNotToAdd(const Record& record) const = 0;
    virtual void Add(const Record& record) = 0;
    virtual void WriteStores() = 0;
    virtual bool SavesUnchanged() const { return true; }  // when the editor is closed

    void OnCreate() override;  // editors that override these call them
    void OnShow() override;
    void OnFrame() override;
    void OnHide() override;
    void OnDestroy() override;

    Dropdown& AddFilter(const char* caption);
    Toggle& AddSwitch();
    Button& AddAction(Rows<EditorAction>& where, const char* caption, const char* tooltip, const char* icon,
                      std::function<void()> act);
    // Asks before it acts; {0} is the chosen record's name.
    void Ask(const char* question, std::function<void()> act);

    Button* remove_ = nullptr;  // removes the chosen record; the Delete key presses it

    const Record& selected() const { return selected_; }
    void Select(Record record) { Select(std::move(record), false); }
    // A new record stands in no list until it is added. One that the author began earlier and hasn't finished
    // comes back.
    void SelectNew(Record blank);
    bool DropNew();                      // drops the chosen new record for good; false when it isn't new
    void AddChosen();                    // adds the chosen record to the edited mod, or tells why not
    virtual void Drop() { Select({}); }  // what the secondary mouse button does
    // Members that mods can't change keep their values after another record was copied over one of the game's
    // own.
    void KeepFixedMembers(void* record, const void* before) const;
    // The record in which a mod keeps its changes to one of the game's own: it begins as the mod or the game
    // had it, and takes over the members that were edited for this mod.
    template <typename R>
    static std::shared_ptr<R> KeptRecord(const R& before, const R& edited,
                                         const std::vector<const Member*>& members) {
        auto kept = std::make_shared<R>();
        CopyStored(before, *kept);
        for (const Member* member : members)
            member->type->assign(member->in(kept.get()), member->in(&edited));
        return kept;
    }
    std::vector<const Member*> FixedMembers() const { return MembersThatAre(&ContentField::isFixed); }
    static std::vector<const Member*> MembersOf(const RecordType& type, Roles role);
    template <typename R, typename Test>
    static const R* FirstThat(const std::vector<std::shared_ptr<R>>& records, Test test) {
        const auto found = std::ranges::find_if(records, [&](const auto& one) { return test(*one); });
        return found == records.end() ? nullptr : found->get();
    }
    void ShowRecord();  // shows the chosen record's values after something else has changed them
    void Changed();     // to be called when the chosen record has changed
    // Keeps a change to a record of the game's own in the edited mod or, while there is none, in the next one
    // that is chosen.
    void RecordChange(const Record& record, const std::vector<const Member*>& edited);
    void ForgetWaiting() { waiting_.erase(&Type()); }  // drops the changes that wait for a mod
    // Counts the record among the unsaved ones. `isKept` is false when no mod can keep the change.
    void NoteChange(const Record& record, bool isKept = true);
    void NoteComingOrGoing(const Record& record, bool isKept = true);  // the record was added or removed
    QString SearchText() const { return research_InputField.value().trimmed(); }
    static bool IsBlank(Symbol text) { return text.text().trimmed().isEmpty(); }
    void ClearList();
    // Tells the player of an error, which ends only that step.
    static bool Try(const std::function<void()>& step);
    bool KeepAll();                                                     // saves and speaks only of errors
    static void Export(const QString& fileName, const QString& table);  // to the folder of all mods

  private:
    void AddSection(const ContentSection& section);
    void FillMods();
    void Select(Record record, bool isNew);
    void ShowNotice();
    bool IsAnyWaiting();  // whether changes wait for a mod
    void FollowReload();
    Record FindAgain(const Record& record) const;
    void BringBackWaiting();
    std::vector<const Member*> MembersThatAre(bool ContentField::*kind) const;
    QStringList FormTexts(const Record& record) const;  // the record's values as the form shows them
    void ShowUnsaved();
    QString AddDraft();
    void AddWithWarnings(const Record& record);

    std::vector<Record> found_;
    Record selected_;
    bool isNew_ = false;
    Record draft_;       // a new record that the author has worked on
    QStringList blank_;  // the texts with which the new record began
    std::set<Record> unsaved_;
    bool hasUnkept_ = false;  // changes that no mod will keep
    // Changes to the game's own records that wait for the next mod that is chosen. They are in force in
    // battles too, and outlive the menu.
    using Waiting = std::vector<std::pair<Record, std::vector<const Member*>>>;
    static inline std::map<const RecordType*, Waiting> waiting_;
    Listeners<>::Id reloads_ = 0;
};
