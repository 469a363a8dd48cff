// Letters to the support, begun with what the support needs to know.
#pragma once

#include <QString>

QString MailToEncode(const QString& text);  // for a mailto: address
void ContactSupport();
void ReportUser(const QString& userName);
