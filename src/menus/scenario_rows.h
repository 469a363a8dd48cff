// The rows of menus in which a scenario is chosen and its nations are set up.
#pragma once

#include "host/controls/controls.h"

#include <QFileInfo>

struct Player;

// A line of the list: a scenario, or the heading of a group.
class ScenarioRow : public QObject {
    Q_OBJECT
    CONTROL(Button, choose)
    CONTROL(Label, heading)
    CONTROL(Label, extent)  // how long it lasts and how many units it has
    CONTROL(Control, wonAllies)
    CONTROL(Control, wonAxis)
    Q_PROPERTY(QString picture MEMBER picture NOTIFY pictureChanged)
    Q_PROPERTY(bool isChosen READ isChosen WRITE SetChosen NOTIFY chosenChanged)

  public:
    QString picture;
    QFileInfo file;

    void Offer(const QFileInfo& scenario, const QString& name);
    bool isChosen() const { return isChosen_; }
    void SetChosen(bool isChosen);

  Q_SIGNALS:
    void chosenChanged();
    void pictureChanged();

  private:
    bool isChosen_ = false;
};

// What a menu lists, and how
struct ScenarioListing {
    using TextOf = std::function<QString(const QFileInfo& file)>;
    QString search;  // in titles, in any letter case
    TextOf heading;  // of the group that a file stands in
    TextOf title;
    TextOf note = [](const QFileInfo&) { return QString(); };  // behind the title, and not searched
    std::function<void(const QFileInfo& file)> choose;
};
void AddScenarios(Rows<ScenarioRow>& rows, const std::vector<QFileInfo>& files,
                  const ScenarioListing& listing);
void MarkChosen(Rows<ScenarioRow>& rows, const std::optional<QFileInfo>& chosen);

class NationRow : public QObject {
    Q_OBJECT
    CONTROL(Picture, flag)
    CONTROL(Label, country)
    CONTROL(Button, choose)  // the nation's card
    CONTROL(Toggle, isPerson)
    CONTROL(Toggle, playsFirst)
    CONTROL(Slider, income)
    CONTROL(Label, incomeText)

  public:
    Player* player = nullptr;

    void Offer(Player& nation);  // as it is set up now
    void SetPerson(bool isLed);
    void SetIncome(float tenths);

  private:
    void ShowIncome();
};
