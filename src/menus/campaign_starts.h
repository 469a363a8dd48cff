// Where campaigns begin: the first scenario of each country, front and year.
#pragma once

#include <QFileInfo>
#include <QString>

#include <optional>

struct CampaignChoice {
    QString country, front, year;
};

// None when no campaign begins there, or when its file is missing.
std::optional<QFileInfo> FindCampaignStart(const CampaignChoice& choice);
