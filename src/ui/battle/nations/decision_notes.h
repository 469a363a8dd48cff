// What the decisions of diplomacy would mean, in words, before the player takes them.
#pragma once

#include "base/symbol.h"
#include "host/controls/controls.h"

struct Player;
struct Terms;

// A flag with its country's name. A press on it chooses that nation.
class NationBadge : public QObject {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, country)
    Q_PROPERTY(int place MEMBER place CONSTANT)

  public:
    int place = 0;  // in the order of turns
    void Show(const Player& player, const QString& note = {});
};

// What a decision means: a few words, the nations it concerns, its price.
class DecisionNote : public QObject {
    Q_OBJECT
    CONTROL(Label, words)
    CONTROL(Label, price)
    CONTROL_ROWS(NationBadge, nations)

  public:
    using QObject::QObject;
    void Write(const Terms& terms, const QStringList& sentences, const std::vector<Player*>& concerned = {});
};

// Each writes what the decision would bring `player`, and gives its terms.
Terms NotePeace(DecisionNote& note, const Player& player, const Player& enemy);
Terms NoteWar(DecisionNote& note, const Player& player, const Player& target);
Terms NoteInvitation(DecisionNote& note, const Player& player, const Player& invited);
Terms NoteFaction(DecisionNote& note, const Player& player, Symbol faction);

// Names as the player reads them.
QString CountryOf(const Player& player);
QString FactionOf(Symbol faction);
// A text with {0} and {1} in it
QString FillIn(const char* key, const QString& first, const QString& second = {});
