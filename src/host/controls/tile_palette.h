// One choice out of pictures, such as the terrain that a brush paints. Its value is the choice's index.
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

  private:
    QStringList pictures_;
};
