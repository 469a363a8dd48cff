// The supply map: each hex that a nation's land unit holds, in the colour of what the unit has left to shoot
// and to drive. Others show it through ports/map_looks.h.
#pragma once

#include "host/component.h"

#include <QColor>

class TileGO;
struct Player;

class SupplyMap : public Component {
    Q_OBJECT

  public:
    static inline Handle<SupplyMap> instance;

    struct Hex {
        const TileGO* hex;
        QColor color;
        int lack;  // 0 for a full unit to 4 for an empty one
    };
    std::vector<Hex> FindHexes() const;  // as things stand now; none while the map is hidden

    static QColor GetSupplyColor(float percentage);
    static int GetLack(float percentage);
    static QColor Print(const QColor& color);  // as the colour lies on the map: the land shows through

  protected:
    void OnCreate() override;

  private:
    void Toggle();

    bool isVisible_ = false;
};
