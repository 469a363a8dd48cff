// Fields of forms, which say what is wrong with what is written in them.
#pragma once

#include "host/controls/text_field.h"

#include <optional>

class CheckedField : public TextField {
    Q_OBJECT
    Q_PROPERTY(QString problem READ problem WRITE SetProblem NOTIFY changed)

  public:
    using TextField::TextField;

    const QString& problem() const { return problem_; }  // empty for none
    void SetProblem(const QString& problem) { Set(problem_, problem); }

  private:
    QString problem_;
};

// A number that the player writes or steps through. What is no number stays as it was written.
class NumberField : public CheckedField {
    Q_OBJECT

  public:
    using CheckedField::CheckedField;

    void SetRange(double from, double to);  // that the steps keep to
    double from() const { return from_; }
    double to() const { return to_; }
    std::optional<double> number() const;  // as it is written, with a point or a comma
    Q_INVOKABLE void Step(int by);

  private:
    double from_ = 0, to_ = 100;
};
