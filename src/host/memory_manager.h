// Gives back memory that nobody uses at the moment.
#pragma once

namespace MemoryManager {

void Initialize();  // from now on also whenever the system is short of it
void OnLowMemory();
void ReleaseUnusedMemory();  // in the background; does nothing while that is still under way

}  // namespace MemoryManager
