// What a page without tasks speaks of, so that one sees it while one reads.
#pragma once

#include <QObjectList>
#include <QString>

class UnitGO;

struct Topic {
    UnitGO* unitGO = nullptr;  // an example
    QObjectList controls;
    bool isOnCard = false;  // a figure of the selected unit, whichever it is
};

Topic FindTopic(const QString& title);  // the page's text key; nothing for what can't be pointed at
