// WebSockets for the game's lines to rooms and chat.
#pragma once

#include "realtime/socket.h"

std::unique_ptr<Socket> OpenWebSocket(const QString& address, const QByteArray& authorization,
                                      const Sockets::Ears& ears);
