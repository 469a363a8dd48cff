// Gives back memory that nobody uses at the moment.
#pragma once

namespace MemoryManager {

void Initialize();  // from now on OnLowMemory runs whenever the system is short of memory
void OnLowMemory();
void ReleaseUnusedMemory();  // in the background; does nothing while an earlier call is still at work

}  // namespace MemoryManager
