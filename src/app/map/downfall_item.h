// Draws rain or snow over the map.
#pragma once

#include "view/downfall.h"

#include <QPointer>
#include <QQuickItem>

class DownfallItem : public QQuickItem {
    Q_OBJECT
    Q_PROPERTY(Downfall* panel READ panel WRITE SetPanel)

  public:
    // Without this flag Qt never calls updatePaintNode.
    explicit DownfallItem(QQuickItem* parent = nullptr) : QQuickItem(parent) { setFlag(ItemHasContents); }

    Downfall* panel() const { return panel_; }
    void SetPanel(Downfall* panel);

  protected:
    QSGNode* updatePaintNode(QSGNode* old, UpdatePaintNodeData*) override;

  private:
    // Turns null by itself when the panel is destroyed, so the next redraw finds no panel and
    // removes the drops.
    QPointer<Downfall> panel_;
};
