// The moment between two scenes: the open one has gone, the next isn't made yet, so nothing points at what
// they show.
#pragma once

#include <functional>

namespace Scenes {

void BeforeNext(std::function<void()> exchange);  // once

}
