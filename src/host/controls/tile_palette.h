// One choice out of pictures, such as the terrain that a brush paints. Its value is the choice's index, -1
// for none.
#pragma once

#include "host/controls/dropdown.h"

class TilePalette : public Dropdown {
    Q_OBJECT
    Q_PROPERTY(QStringList pictures READ pictures NOTIFY changed)

  public:
    using Dropdown::Dropdown;

    const QStringList& pictures() const { return pictures_; }  // paths, one an option
    void SetChoices(const QStringList& names, const QStringList& pictures) {
        pictures_ = pictures;
        SetOptions(names);
    }

  protected:
    int Admit(const int& value) const override { return value < 0 ? -1 : Dropdown::Admit(value); }

  private:
    QStringList pictures_;
};
