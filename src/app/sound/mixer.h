// Adds up all that sounds at a moment. It knows nothing of sound cards; one thread uses it.
#pragma once

#include "app/sound/sound_file.h"
#include "host/sound_channel.h"

#include <map>

class Mixer {
  public:
    // What a channel of the game should sound like.
    struct Channel {
        QString file;
        SoundChannel::State state = SoundChannel::State::Stopped;
        float volume = 1;
        bool isLooping = false;
    };

    struct Ended {  // a clip has played to its end
        int channel;
        QString file;
    };

    void Update(int channel, const Channel& wanted);
    void PlayOnce(int channel, const QString& file);
    void Forget(int channel);

    void Mix(float* frames, int count);  // overwrites `frames`
    std::vector<Ended> TakeEnded();

  private:
    struct Voice {
        SoundFile file;
        float share = 1;  // of the channel's volume
        float gain = 0;
        bool isLeaving = false;  // the sound fades away and goes
    };
    struct Strip {
        Channel wanted;
        std::unique_ptr<Voice> clip;
        std::vector<std::unique_ptr<Voice>> others;  // short sounds, and clips that fade away
        bool isForgotten = false;
    };

    static bool Add(Voice& voice, float volume, bool isLooping, float* frames, int count);
    void MixClip(int channel, Strip& strip, float* frames, int count);
    void Limit(float* frames, int count);

    std::map<int, Strip> strips_;
    std::vector<Ended> ended_;
    float limit_ = 1;
};
