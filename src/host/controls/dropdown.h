// One choice out of a list. Its value is the choice's index.
#pragma once

#include "host/controls/control.h"

#include <QStringList>

class Dropdown : public ValueControl<int> {
    Q_OBJECT
    Q_PROPERTY(int value READ value WRITE SetValue NOTIFY changed)
    Q_PROPERTY(QStringList options READ options NOTIFY changed)
    Q_PROPERTY(QList<int> order READ order NOTIFY changed)
    Q_PROPERTY(QString text READ text NOTIFY changed)
    Q_PROPERTY(QString problem READ problem WRITE SetProblem NOTIFY changed)

  public:
    using ValueControl::ValueControl;

    const QStringList& options() const { return options_; }  // plain texts
    const QList<int>& order() const { return order_; }       // their places, as the open list shows them
    QString text() const { return options_.value(value_); }  // the chosen one; empty in an empty list
    const QString& problem() const { return problem_; }      // with what is chosen; empty for none
    void SetProblem(const QString& problem) { Set(problem_, problem); }

    // Sorts the open list below its first option; without it the options keep their order.
    bool (*comesBefore)(const QString& one, const QString& other) = nullptr;
    // Keeps the value as far as the new list reaches; listeners are not told.
    void SetOptions(const QStringList& options);

    Q_INVOKABLE bool Choose(int index);  // the player's choice; says whether it was heard

  protected:
    int Admit(const int& value) const override;

  private:
    QStringList options_;
    QList<int> order_;
    QString problem_;
};
