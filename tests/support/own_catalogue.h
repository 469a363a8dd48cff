// A catalogue of units for a test, in place of the shipped one.
#pragma once

#include "core/content/official_catalogues.h"
#include "core/units/unit.h"

class OwnCatalogue {
  public:
    OwnCatalogue() : shipped_(std::exchange(OfficialUnits::GetInstance().Units, units)) {}
    ~OwnCatalogue() { OfficialUnits::GetInstance().Units = shipped_; }
    OwnCatalogue(const OwnCatalogue&) = delete;
    OwnCatalogue& operator=(const OwnCatalogue&) = delete;

    Unit& add(Unit unit, const char* name, const char* country = "Finland") {
        unit.Name = name;
        unit.Country = country;
        units->push_back(std::make_shared<Unit>(unit));
        return *units->back();
    }

    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> units =
        std::make_shared<std::vector<std::shared_ptr<Unit>>>();

  private:
    std::shared_ptr<std::vector<std::shared_ptr<Unit>>> shipped_;
};
