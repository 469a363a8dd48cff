// What a won campaign scenario has brought, in words.
#pragma once

#include <QString>

struct CampaignAward;

QString DescribeAward(const CampaignAward& award);
