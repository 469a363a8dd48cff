// Finds out whether an author would lose work: it compares the map, as it would be stored now, with what was
// opened or saved last. While the author works, and when the program ends without a question, a copy is kept
// beside the map, under a name that no other map has.
#pragma once

#include "host/component.h"

#include <QFileInfo>
#include <QString>

#include <optional>

class UnsavedWork : public Component {
    Q_OBJECT

  public:
    static inline Handle<UnsavedWork> instance;

    static std::optional<QFileInfo> FindCopy();  // the newest that an earlier run has left
    bool IsThere() const;
    void NoteSaved();
    // The copy stays as it is now until the map is saved: an author who leaves loses only what he changes
    // after this.
    void Hold();

  protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnFrame() override;
    void OnQuit() override;
    void OnDestroy() override;

  private:
    void Keep();
    void DropChanges();
    void DropCopy();
    void GoOnWithCopy();

    size_t saved_ = 0, kept_ = 0;  // hashes of the map in its file and in the copy
    QString copy_;                 // the copy's file; empty while there is none
    QByteArray held_;      // what the copy holds once the author has left; empty if it is deleted then
    float untilCopy_ = 0;  // seconds
};
