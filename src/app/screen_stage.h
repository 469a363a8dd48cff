// The screens that are shown, from the lowest to the highest, and what they share.
#pragma once

#include "host/controls/controls.h"

#include <QHash>
#include <QPointer>
#include <QQuickItem>
#include <QUrl>

class QQmlEngine;

class ScreenStage : public QObject {
    Q_OBJECT
    Q_PROPERTY(qreal scale READ scale WRITE SetScale NOTIFY scaleChanged)
    Q_PROPERTY(QRectF safeArea READ safeArea NOTIFY safeAreaChanged)
    Q_PROPERTY(QPointF pointer READ pointer NOTIFY pointerChanged)
    CONTROL(TooltipHost, tooltips)
    CONTROL(Control, plainButton)  // stands for a button without a model while the pointer is at it

  public:
    // Every screen file below the folder is known by its name.
    ScreenStage(QQmlEngine& engine, const QString& folder);
    ~ScreenStage() override;

    void SetTable(QQuickItem& table) { table_ = &table; }  // the item in which the screens lie
    QQuickItem* table() const { return table_; }
    void Show(QObject* panel, bool shown);
    void Close(QObject* panel);
    QQuickItem* ScreenOf(const QObject* panel) const { return screens_.value(panel); }
    // All that lies on the table, from the lowest to the highest: the screens, and what they have laid over
    // others.
    QList<QQuickItem*> Stack() const;
    const QQuickItem* OutermostOf(const QQuickItem* item) const;  // the one of these that holds it, or none

    qreal scale() const { return scale_; }  // of the whole interface
    void SetScale(qreal scale);
    // The part of the window where nothing hides the screens.
    const QRectF& safeArea() const { return safeArea_; }
    void SetSafeArea(const QRectF& area);
    QPointF pointer() const { return pointer_; }  // of the mouse or the finger, in the window
    void SetPointer(QPointF place);

  Q_SIGNALS:
    void scaleChanged();
    void safeAreaChanged();
    void pointerChanged();

  private:
    QUrl FileOf(const QObject& panel) const;
    QQuickItem* Make(QObject& panel);
    void RestCoveredScreens();

    QQmlEngine& engine_;
    QHash<QString, QUrl> files_;
    QPointer<QQuickItem> table_;
    QHash<const QObject*, QPointer<QQuickItem>> screens_;
    qreal scale_ = 1;
    QRectF safeArea_;
    QPointF pointer_;
    bool isCovered_ = false;  // by a screen that is alone
};
