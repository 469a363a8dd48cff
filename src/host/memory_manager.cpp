/*
 * Gives memory back to the system when it runs short, on a thread of its own so that the caller
 * doesn't wait.
 */
#include "host/memory_manager.h"

#include "base/log.h"
#include "host/assets.h"
#include "host/host.h"

#include <future>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace MemoryManager {

void Initialize() {
#ifdef __GLIBC__
    mallopt(M_MMAP_THRESHOLD, 1 << 20);  // large blocks go back at once, and leave no holes
    mallopt(M_TRIM_THRESHOLD, 8 << 20);
#endif
    // Static, so a second Initialize adds no second listener.
    static const auto hook = Host::onLowMemory.Add(OnLowMemory);
    Q_UNUSED(hook);
}

void OnLowMemory() {
    Log::Warning("Low memory warning received, releasing unused assets and managed memory.");
    ReleaseUnusedMemory();
}

void ReleaseUnusedMemory() {
    static std::future<void> release;
    // While one release runs, further requests are dropped; assigning over an unfinished async
    // future would block.
    if (release.valid() && release.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    release = std::async(std::launch::async, [] {
        Assets::DropUnusedSheets();
#ifdef __GLIBC__
        malloc_trim(0);
#endif
    });
}

}  // namespace MemoryManager
