// Figures of one turn, for the charts.
#pragma once

#include <cstdint>

class RecordType;

// A player's figures in one round.
struct Statistic {
    static const RecordType& record();

    uint8_t HQpointsAMount = 0;
    int32_t IncomeAmount = 0;
    int32_t MoneyAmount = 0;
    int32_t ManpowerAmount = 0;
    int32_t RealisticManpowerAmount = 0;
    int16_t NumberOfUnits = 0;
    int16_t VPsAmount = 0;
    int16_t ShipsNumber = 0;
    int16_t PlanesNumber = 0;
    int16_t ArtilleryNumber = 0;
    int16_t TanksNumber = 0;
    int16_t InfantryNumber = 0;
};
