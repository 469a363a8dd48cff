#pragma once

// Marks the ports whose sea leads to somebody else's towns. They change hands: each computer player asks
// anew.
void InitializeAIHarboursValidity();
