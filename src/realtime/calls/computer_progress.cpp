#include "ai/ai.h"
#include "realtime/received_call.h"

static const ReceivedCall<Calls::ComputerProgress> kCall([](Calls::ComputerProgress& call) {
    if (AI::instance) AI::instance->UpdateLoadingBar(call.share);
});
