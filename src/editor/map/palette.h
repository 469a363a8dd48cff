// The left side of the map editor: kinds of ground by group and season, and the brush that paints them.
#pragma once

#include "base/symbol.h"
#include "host/component.h"
#include "host/controls/controls.h"
#include "host/controls/tile_palette.h"

struct Tile;

QString GroupName(Symbol filter);  // as the palette calls the group

// A group of kinds, shown by the picture of one of them.
class FilterButton : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    CONTROL(Picture, picture)
    Q_PROPERTY(bool isChosen READ isChosen NOTIFY chosenChanged)

  public:
    Symbol filter;
    Symbol kind;  // the kind whose picture the button shows
    bool isChosen() const { return isChosen_; }
    void Refresh();

  Q_SIGNALS:
    void chosenChanged();

  private:
    bool isChosen_ = false;
};

class PaintModeButton : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    Q_PROPERTY(QString icon MEMBER icon CONSTANT)
    Q_PROPERTY(bool isChosen READ isChosen NOTIFY chosenChanged)

  public:
    QString icon;
    int mode = 0;
    bool isChosen() const { return isChosen_; }
    void Refresh();

  Q_SIGNALS:
    void chosenChanged();

  private:
    bool isChosen_ = false;
};

class PalettePanel : public Component {
    Q_OBJECT
    CONTROL(Button, seasonButton)
    CONTROL_ROWS(FilterButton, filters)
    CONTROL(TilePalette, tileChoiceContainer)
    CONTROL(Picture, atHand)  // the kind of terrain that a stroke writes now
    CONTROL(Label, hint)
    CONTROL(Slider, brushSlider)
    CONTROL(Label, brushSize_Text)
    CONTROL_ROWS(PaintModeButton, modes)
    Q_PROPERTY(QString season READ season NOTIFY seasonChanged)
    Q_PROPERTY(QString seasonIcon READ seasonIcon NOTIFY seasonChanged)

  public:
    static inline Handle<PalettePanel> instance;

    void Populate();
    void SetMiniatureFilter();
    void ChangeTileSeason();
    void SetFilter(Symbol filter);
    void SelectTile(const Tile& tile);
    QString season() const;
    QString seasonIcon() const;

  Q_SIGNALS:
    void seasonChanged();

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void AddFilter(Symbol filter, Symbol kind, const QString& name);
    void ChangeBrushSize();

    std::vector<std::shared_ptr<Tile>> _listOfTilesToChooseFrom;
};
