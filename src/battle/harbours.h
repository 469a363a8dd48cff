#pragma once

// Marks the ports whose sea leads to towns of other nations. Towns change hands: each computer player marks
// them anew.
void InitializeAIHarboursValidity();
