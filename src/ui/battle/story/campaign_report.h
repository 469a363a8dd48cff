// What the player has earned with a won campaign scenario, in words.
#pragma once

#include <QString>

struct CampaignAward;

QString DescribeAward(const CampaignAward& award);
