/*
 * Drives the controls the way a player would, by clicking, dragging, choosing and typing, and
 * checks what their listeners hear and what they show. Handlers mostly append to a list called
 * heard, so one comparison covers both which calls came and in what order. Setters called by code
 * are held apart from the player's actions: the former keep quiet, the latter notify. Tooltips and
 * keyboard focus work through state that the controls share, so a control reaches the TooltipHost
 * without being given one. The classes with Q_OBJECT are defined in this source, which is why it
 * ends by including its own moc output.
 */
#include "host/controls/controls.h"

#include "host/controls/frames.h"

#include <QCoreApplication>

#include <gtest/gtest.h>

// The row type of StorePanel's units. It has to be declared first, because CONTROL_ROWS names it.
class StoreRow : public QObject {
    Q_OBJECT
    CONTROL(Label, name)
    CONTROL(Button, remove)
};

// Each CONTROL is both a member for C++ and a Qt property under the same name, which the first
// test relies on.
class StorePanel : public QObject {
    Q_OBJECT
    CONTROL(Label, money)
    CONTROL(Button, buy)
    CONTROL(Toggle, core)
    CONTROL(Slider, volume)
    CONTROL(Dropdown, country)
    CONTROL(TextField, amount)
    CONTROL_ROWS(StoreRow, units)
};

TEST(Controls, AreTheScreensProperties) {
    StorePanel panel;
    panel.money = "120";
    // The property holds a pointer to the member itself, so text assigned in C++ is seen through
    // it at once.
    EXPECT_EQ(panel.property("money").value<Label*>()->property("text"), "120");
    EXPECT_EQ(panel.property("units").value<RowsModel*>(), &panel.units);
}

TEST(Controls, TellListenersOfThePlayersChangesAndKeepQuietWhenAsked) {
    StorePanel panel;
    QStringList heard;
    panel.buy.onClick = [&] { heard << "buy"; };
    panel.core.onValueChanged = [&](bool on) { heard << (on ? "core" : "not core"); };
    panel.volume.onValueChanged = [&](float value) { heard << QString::number(value); };
    panel.country.SetOptions({"Finland", "Norway", "Sweden"});
    panel.country.onValueChanged = [&](int index) { heard << panel.country.options()[index]; };

    // The && chain stops at the first control that refuses, and its followers would then be
    // missing from the list below. Drag(2) goes past the slider's end and is heard as 1.
    EXPECT_TRUE(panel.buy.Click() && panel.core.Click() && panel.volume.Drag(2) && panel.country.Choose(2));
    // std::exchange empties the list as well, so the final check sees just what was heard after
    // this line.
    EXPECT_EQ(std::exchange(heard, {}), QStringList({"buy", "core", "1", "Sweden"}));

    panel.core.SetValueWithoutNotify(false);
    panel.volume.SetValueWithoutNotify(0.5f);
    panel.country.SetValueWithoutNotify(1);
    panel.country.Choose(1);  // no change
    // The chosen index 1 no longer exists in the shorter list. The choice falls back to the first
    // option without telling the listener.
    panel.country.SetOptions({"Finland"});
    EXPECT_EQ(panel.country.text(), "Finland");
    panel.buy.SetInteractable(false);
    panel.core.SetVisible(false);
    // A control that is disabled or hidden must refuse the click and stay silent.
    EXPECT_FALSE(panel.buy.Click() || panel.core.Click());
    EXPECT_EQ(heard, QStringList());
}

TEST(Controls, ListenersMayChangeTheListWhileTheyAreCalled) {
    Button button;
    QStringList heard;
    int second = 0;
    // The handler takes second by reference, since its number is known only once the second
    // listener has been added.
    button.onClick += [&] {
        heard << "first";
        button.onClick.Remove(second);
        button.onClick += [&] { heard << "third"; };
    };
    second = button.onClick += [&] { heard << "second"; };
    button.Click();
    // A listener removed during the call is no longer reached, and one added during it waits for
    // the next click.
    EXPECT_EQ(heard, QStringList({"first"}));
}

TEST(TextField, FiltersEachCharacterThatIsWritten) {
    TextField field;
    field.filter = TextField::WholeNumber;
    field.Type("12a-3");
    // The letter is dropped, and so is the minus, which a whole number allows only in front.
    EXPECT_EQ(field.value(), "123");
    // Edit takes the whole new text and the cursor behind what was typed, and returns where the
    // cursor belongs after filtering.
    EXPECT_EQ(field.Edit("-123", 1), 1);
    // Of "x4-" only the 4 survives, so the cursor ends behind "-14", at 3.
    EXPECT_EQ(field.Edit("-1x4-23", 5), 3);  // pasted "x4-" after the 1
    EXPECT_EQ(field.value(), "-1423");
    field.Edit("-23", 1);
    EXPECT_EQ(field.value(), "-23");

    TextField name;
    // The limit counts UTF-16 units. Three are used after "abc", so a character of two units is
    // refused whole.
    name.SetLimit(4);
    name.removesWhiteSpace = true;
    name.Type("a \t b\u3000c");
    EXPECT_EQ(name.value(), "abc");
    name.Type("\U0001F6A9");  // the character is two units long, and isn't cut in half
    EXPECT_EQ(name.value(), "abc");
    // There is room for one more letter: X is kept, Y and Z are dropped, and the c behind the
    // cursor survives.
    EXPECT_EQ(name.Edit("abXYZc", 5), 3);
    EXPECT_EQ(name.value(), "abXc");
}

// Any letters may be marked and typed over, one by one, also with letters that equal them or their
// neighbours.
TEST(TextField, PutsEachLetterWhereItIsTyped) {
    std::vector<QString> words{""};
    // The list grows while it is walked and stops at the first word of four letters: 1 + 2 + 4 + 8
    // + 16 = 31 words.
    for (size_t word = 0; words[word].size() < 4; ++word) {
        for (const char letter : {'a', 'b'}) words.push_back(words[word] + letter);
    }
    for (const QString& former : words) {
        for (int from = 0; from <= former.size(); ++from) {
            for (int to = from; to <= former.size(); ++to) {
                for (const QString typed : {"", "a", "ab", "ba", "bb"}) {
                    // Replaces the marked letters from..to by the typed ones, as an input field
                    // would.
                    const QString expected = former.left(from) + typed + former.mid(to);
                    TextField field;
                    field.SetValue(former);
                    // Comparing the texts isn't enough to place the cursor. When b is typed
                    // between the letters of "ab", the result "abb" doesn't tell which b is new;
                    // the cursor at 2 does.
                    EXPECT_EQ(field.Edit(expected, from + int(typed.size())), from + typed.size())
                        << former.toStdString() << " became " << expected.toStdString();
                    EXPECT_EQ(field.value(), expected);
                }
            }
        }
    }
}

TEST(Markup, ShowsForeignTextAsWritten) {
    // Known tags turn into the screen's rich text, while unknown or malformed ones are escaped and
    // appear as written.
    struct {
        QString text, screen;
    } const cases[] = {
        {"<b>War</b> & peace", "<b>War</b> &amp; peace"},
        {Markup::Escape("<b>War</b> &lt;"), "&lt;b&gt;War&lt;/b&gt; &amp;lt;"},
        {"<img src=x>1 < 2", "&lt;img src=x&gt;1 &lt; 2"},
        {"<color=#D8A03C>a\n  b", "<font color=\"#D8A03C\">a<br>&nbsp;&nbsp;b</font>"},
        {"a\u00a0;", "a&nbsp;;"},
        {"<color=red\"onx>a</b>", "&lt;color=red&quot;onx&gt;a&lt;/b&gt;"},
        {"<link=https://a.b/?c=\"&d><u>e</u></link>", "<a href=\"0\"><u>e</u></a>"},
    };
    for (const auto& [text, screen] : cases) {
        QStringList links;
        // A link's address goes into the list and the markup carries just its index, so quotes or
        // ampersands in an address can't break the tag.
        EXPECT_EQ(Markup::ToScreen(text, &links), screen);
        EXPECT_EQ(links, text.contains("link") ? QStringList("https://a.b/?c=\"&d") : QStringList());
    }
    const QString foreign = "<link=https://evil>&amp;";
    // Escaping and then reading as plain text must give back the same letters, also where they
    // already look like a tag or an entity.
    EXPECT_EQ(Markup::ToPlain(Markup::Escape(foreign)), foreign);
}

TEST(Label, OpensOnlyWebAddresses) {
    Label label;
    QStringList heard;
    label.onLink = [&](const QString& link) { heard << link; };
    label =
        "<link=https://example.org/a>1</link><link=file:///etc/passwd>2</link><link=unit>3</link>"
        "<link=javascript:alert(1)>4</link><link=http:///x>5</link>";
    PortRecorder recorder;
    // The links are numbered 0 to 4; -1 and 5 try the places just outside, which must do nothing.
    for (int link = -1; link <= 5; ++link) label.ClickLink(link);
    EXPECT_EQ(recorder.calls(), QStringList("Markup::OpenWebAddress(\"https://example.org/a\")"));
    EXPECT_EQ(heard.size(), 5);
}

TEST(Rows, ARowMayRemoveItself) {
    StorePanel panel;
    for (const char* name : {"Infantry", "Cavalry", "Tanks"}) {
        panel.units.Add([&](StoreRow& row) {
            row.name = name;
            row.remove.onClick = [&] {
                panel.units.Remove(row);
                // The row is written to after its removal, so Remove must not destroy it while its
                // own click handler is still running.
                row.name = "gone";
            };
        });
    }
    panel.units[1].remove.Click();
    // Infantry and Tanks are left; moving row 1 to 0 swaps them.
    panel.units.Move(1, 0);
    QStringList names;
    for (StoreRow& row : panel.units) names << row.name.text();
    EXPECT_EQ(names, QStringList({"Tanks", "Infantry"}));
    const QObject* row = panel.units.index(0).data(Qt::UserRole).value<QObject*>();
    EXPECT_EQ(row, &panel.units[0]);
}

TEST(UIWindowController, StaysInsideItsParent) {
    UIWindowController window;
    window.SetRect({700, 100, 300, 200});
    window.SetParentSize({800, 600});
    // The right edge would lie at 700 + 300 = 1000, so the window slides left to 800 - 300 = 500.
    EXPECT_EQ(window.rect(), QRectF(500, 100, 300, 200));
    window.SetParentSize({200, 100});
    // A parent smaller than the window can't hold it; then the top left corner is the part that
    // stays in view.
    EXPECT_EQ(window.rect().topLeft(), QPointF(0, 0));
    window.Close();
    EXPECT_FALSE(window.visible());
}

TEST(UIWindowController, ItsFrameMovesItAndItsEdgesResizeIt) {
    UIWindowController window;
    window.useCustomCursors = true;
    window.SetParentSize({1000, 800});
    // Presses are relative to the window's corner. At {10, 200} the left edge follows the drag of
    // -50, so 200 becomes 150 and the width 650, while the vertical part is ignored.
    const struct {
        QPointF press, drag;
        QRectF becomes;
        Qt::CursorShape cursor;
    } cases[] = {
        {{10, 200}, {-50, 70}, {150, 100, 650, 400}, Qt::SizeHorCursor},
        {{40, 200}, {-50, 70}, {150, 170, 600, 400}, Qt::SizeAllCursor},
        {{300, 80}, {0, -500}, {200, 0, 600, 400}, Qt::SizeAllCursor},
        {{300, 200}, {-50, 70}, {200, 100, 600, 400}, Qt::ArrowCursor},
        {{5, 5}, {400, 400}, {300, 200, 500, 300}, Qt::SizeFDiagCursor},  // no smaller than that
        {{595, 5}, {900, -900}, {0, 0, 1000, 800}, Qt::SizeBDiagCursor},  // no larger than its parent
        {{300, 399}, {90, 10}, {200, 100, 600, 410}, Qt::SizeVerCursor},
    };
    for (const auto& one : cases) {
        window.SetRect({200, 100, 600, 400});
        // The cursor must announce the same zone that BeginDrag acts on.
        EXPECT_EQ(window.CursorAt(one.press.x(), one.press.y()), one.cursor);
        window.BeginDrag(one.press.x(), one.press.y());
        window.Drag(one.drag.x(), one.drag.y());
        window.EndDrag();
        EXPECT_EQ(window.rect(), one.becomes) << one.press.x() << ' ' << one.press.y();
    }
}

TEST(UIWindowController, FoldsToAStripAndBack) {
    UIWindowController window;
    window.canMinimizeMaximize = true;
    window.SetRect({200, 100, 600, 400});
    window.Minimize();
    // A second Minimize must not remember the strip as the size to return to.
    window.Minimize();
    // The strip is centred on the window: 200 + (600 - 500) / 2 = 250.
    EXPECT_EQ(window.rect(), QRectF(250, 100, 500, 80));
    window.BeginDrag(5, 5);
    window.Drag(10, 10);
    window.Maximize();
    // Even from its corner the strip is moved, not resized, and the window unfolds where the strip
    // was left.
    EXPECT_EQ(window.rect(), QRectF(210, 110, 600, 400));
}

TEST(TooltipHost, ShowsTheTooltipUnderThePointer) {
    TooltipHost host;
    auto button = std::make_unique<Button>();
    button->SetTooltip("Buy units~~for money");
    button->SetHovered(true);
    // Two tildes stand for a line break.
    EXPECT_EQ(host.text(), "Buy units\nfor money");
    EXPECT_EQ(host.rest(), TooltipHost::kRest);
    button->Refuse("Nothing is left");
    EXPECT_FALSE(button->Click());
    EXPECT_EQ(Markup::ToPlain(host.text()), "Buy units\nfor money\nNothing is left");
    // An empty reason lifts the refusal.
    button->Refuse({});
    EXPECT_TRUE(button->Click());
    EXPECT_EQ(host.text(), "") << "whoever presses it knows what it does";
    button->Refuse("That was the last one");
    EXPECT_TRUE(host.text().contains("the last one")) << "but not why it has become grey";
    // A click has put the tooltip away; leaving and entering again brings it back, so that the
    // next line destroys a button whose tooltip is showing.
    button->SetHovered(false);
    button->SetHovered(true);
    button.reset();
    EXPECT_EQ(host.text(), "");
}

TEST(TooltipHost, PlayersWhoWantNoneSeeOnlyForcedOnes) {
    TooltipHost host;
    PortInstallations ports;
    ports.Install(TooltipHost::AreWanted, [] { return false; });
    Button button;
    button.SetTooltip("Mods of this game");
    button.SetHovered(true);
    EXPECT_EQ(host.text(), "");
    button.SetHovered(false);
    // Set before the pointer enters again. A forced tooltip ignores the player's wish and needs no
    // rest.
    button.forcesTooltip = true;
    button.SetHovered(true);
    EXPECT_EQ(host.text(), "Mods of this game");
    EXPECT_EQ(host.rest(), 0);
}

TEST(Control, OneHasTheKeyboard) {
    TextField name;
    Button button;
    name.SetFocused(true);
    EXPECT_TRUE(TextField::IsTyping());
    button.SetFocused(true);
    // Giving one control the keyboard takes it from the other, and IsTyping follows because a
    // button isn't a text field.
    EXPECT_FALSE(TextField::IsTyping() || name.focused());
}

#include "controls_test.moc"
