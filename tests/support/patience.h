// Tests wait for a thing, never for a time. They give up only when no machine would need so long.
#pragma once

constexpr int kPatience = 300'000;  // milliseconds
