// Mails to players. The command in ServiceSettings::mailCommand sends them. Without one there are no mails,
// and codes for new passwords lie in the service's folder, in files that only their owner can read.
#pragma once

#include "service/settings.h"

class Letters {
  public:
    explicit Letters(const ServiceSettings& settings) : settings_(settings) {}

    bool AreSent() const { return !settings_.mailCommand.isEmpty(); }
    void SendConfirmation(const QString& email, const QString& token) const;
    void SendCode(const QString& email, const QString& name, const QString& code) const;
    void RemoveCode(const QString& name) const;  // the one that lies in the folder for that player
    void SendTurn(const QString& email, const QString& name, const QString& game) const;

  private:
    QString FileOfCode(const QString& name) const;
    void Send(const QString& email, const char* subject, const QString& text) const;

    const ServiceSettings& settings_;
};
