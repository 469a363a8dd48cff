// What differs in two stored values, a line each.
#pragma once

class Boxed;

void PrintDifference(const Boxed& before, const Boxed& after);
