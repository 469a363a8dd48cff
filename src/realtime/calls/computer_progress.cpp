/*
 * Passes the received share to the AI's loading bar, if there is an AI.
 */
#include "ai/ai.h"
#include "realtime/received_call.h"

static const ReceivedCall<Calls::ComputerProgress> kComputerProgress([](Calls::ComputerProgress& call) {
    if (AI::instance) AI::instance->UpdateLoadingBar(call.share);
});
