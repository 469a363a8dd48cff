// Data that mods attach to a game or to the player's settings.
#pragma once

class RecordType;

class ModPropertyBag {
  public:
    static const RecordType& record();
};
