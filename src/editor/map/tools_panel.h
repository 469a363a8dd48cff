// The tools for the whole map: every MapTool, and the map's size.
#pragma once

#include "editor/map/map_tool.h"
#include "host/component.h"
#include "host/controls/controls.h"
#include "host/controls/form_fields.h"

#include <optional>

enum class MapSide;

class MapToolRow : public QObject {
    Q_OBJECT
    CONTROL(Button, button)
    Q_PROPERTY(QString icon READ icon CONSTANT)
    Q_PROPERTY(int section READ section CONSTANT)

  public:
    void Offer(const MapTool::Form& form);
    void Refresh();
    QString icon() const { return form_->icon; }
    int section() const { return form_->section; }

  private:
    const MapTool::Form* form_ = nullptr;
};

// A side of the map, and by how many rows or columns it grows or shrinks.
class SideRow : public QObject {
    Q_OBJECT
    CONTROL(Label, side)
    CONTROL(NumberField, count)
    CONTROL(Button, add)
    CONTROL(Button, remove)

  public:
    void Offer(MapSide which, const char* name);
    void Refresh();

  private:
    std::optional<int> Wish(int direction) const;  // none while the field holds no number
    void Resize(int direction);

    MapSide which_{};
};

class ToolsPanel : public Component {
    Q_OBJECT
    CONTROL_ROWS(MapToolRow, tools)
    CONTROL(Label, mapSize_Text)
    CONTROL_ROWS(SideRow, sides)

  protected:
    void OnCreate() override;
    void OnFrame() override;
};
