// The sounds of a staff room: wood, paper, brass and, from afar, the army.
#include "clip.h"

namespace {

const std::vector<float> kBrass = {1, 2.76f, 5.4f, 8.93f};  // a bar that swings freely
// The minor third at 1.19 gives the bell its dark colour. Struck at 392 hertz, its parts run from
// 196 through 392 and 466 up to 1474.
const std::vector<float> kBell = {0.5f, 1, 1.19f, 1.5f, 2, 2.74f, 3.76f};

Wave Knock(float hertz) {  // on wood
    Wave knock = Noise(0.03f).BandPass(hertz * 2.2f, hertz, 2).Die(0.03f);
    return knock.Add(Struck(0.07f, hertz, {1, 2.4f, 4.1f}, 0.4f));
}
Wave Paper(float seconds) {
    Wave paper = Noise(seconds).HighPass(1500).BandPass(3800, 2200, 0.7f).Tremble(0.9f, 35);
    return paper.Rise(seconds * 0.3f).Fall(seconds * 0.6f);
}
Wave Metal(float hertz, float seconds) {
    return Struck(seconds, hertz, kBrass, 0.65f).Add(Noise(0.02f).HighPass(2500).Die(0.02f), 0, 0.5f);
}
// The wave comes by value, so the caller's own stays without echo. Layers go in first and the room
// last, so that they all sound in the same place.
Wave Room(Wave sound) {
    return sound.Room(0.28f, 0.09f, 3000);
}
Wave Kettledrum(float hertz) {
    Wave drum = Struck(1.5f, hertz, {1, 1.5f, 1.99f, 2.44f}, 0.8f);
    return drum.Add(Noise(0.08f).LowPass(1200).Die(0.08f), 0, 1.2f);
}
// A horn's tone opens as it grows louder.
Wave Horn(float hertz, float seconds) {
    Wave horn = Buzz(seconds, hertz).Add(Buzz(seconds, hertz * 1.003f), 0, 0.7f);
    // The copy must be taken before the next line, which filters horn in place; taken later, it
    // would have lost the overtones that the second layer is there to add.
    Wave bright = horn;
    horn.LowPass(hertz * 2.2f).Rise(0.09f);
    return horn.Add(bright.LowPass(hertz * 6).Swell(0.3f, 4).Rise(0.15f), 0, 0.5f).Fall(seconds * 0.45f);
}
Wave HornChord(const std::vector<float>& notes, float seconds) {
    Wave chord;
    // Each note starts up to 0.02 seconds late, so the players don't enter as one machine.
    for (const float note : notes) chord.Add(Horn(note, seconds), Between(0, 0.02f), 0.3f);
    return chord;
}
Wave Hammer() {
    return Knock(190).Add(Metal(1450, 0.16f), 0, 0.35f);
}

Wave War() {
    Wave war = Kettledrum(98).Add(Kettledrum(98), 0.32f, 0.7f).Add(Kettledrum(98), 0.48f);
    war.Add(HornChord({130.8f, 155.6f, 196, 261.6f, 311.1f}, 1.6f), 0.48f, 1.8f);  // C minor
    return war.Room(1.6f, 0.22f, 2200);
}
Wave Peace() {
    Wave peace = Struck(2.6f, 392, kBell, 0.72f).Add(Struck(2.2f, 523.3f, kBell, 0.72f), 0.55f, 0.8f);
    return peace.Add(HornChord({130.8f, 196, 329.6f}, 1.8f), 0.5f, 0.35f).Room(1.6f, 0.25f, 3000);
}
Wave Typing() {
    Wave typing;
    float at = 0;
    // The time moves on after the last key too, so the bell rings one gap and 0.05 seconds behind
    // it.
    for (int key = 0; key < 9; ++key, at += Between(0.07f, 0.14f)) {
        typing.Add(Noise(0.02f).BandPass(Between(1900, 2700), 0, 2).Die(0.02f).Add(Knock(420), 0, 0.3f), at,
                   Between(0.6f, 1));
    }
    return Room(typing.Add(Struck(0.7f, 2093, kBrass, 0.5f), at + 0.05f, 0.25f));  // the end of the line
}
Wave Coins() {
    Wave coins = Knock(240);
    for (int i = 0; i < 6; ++i) {
        // The coins start from 0.07 to 0.32 seconds, so the last still rings when the stamp comes
        // down at 0.42.
        coins.Add(Struck(0.22f, Between(3100, 4700), {1, 1.53f, 2.21f}, 0.6f), 0.07f + 0.05f * float(i),
                  Between(0.1f, 0.3f));
    }
    return Room(coins.Add(Knock(170), 0.42f, 0.8f));  // the stamp
}
Wave Cartridges() {
    Wave belt = Knock(130).Add(Knock(105), 0.05f, 0.8f);  // a crate
    for (int i = 0; i < 11; ++i) {
        belt.Add(Metal(Between(1700, 2600), 0.08f), 0.2f + 0.042f * float(i), Between(0.1f, 0.25f));
    }
    return Room(belt);
}
Wave Fuel() {
    Wave fuel = Metal(310, 0.25f).Gain(0.5f);
    for (int i = 0; i < 9; ++i) {  // petrol glugs, higher as the can fills
        // From 150 hertz for the first to 326 for the ninth, which ends at 1.09 seconds, just
        // before the pouring noise does at 1.12.
        const float hertz = 150 + 22 * float(i);
        fuel.Add(Tone(0.11f, hertz, hertz * 1.5f).Rise(0.02f).Fall(0.05f), 0.14f + 0.105f * float(i), 0.5f);
    }
    return Room(fuel.Add(Noise(1).LowPass(1500).Tremble(0.8f, 9).Rise(0.1f).Fall(0.3f), 0.12f, 0.25f));
}
// After the loop, at is where the starter's turns are over, and there the engine catches: four
// turns put it at 0.44 seconds.
Wave EngineStarts(float hertz, int turns) {
    Wave start;
    float at = 0;
    for (int i = 0; i < turns; ++i, at += 0.11f) {  // the starter labours
        start.Add(Buzz(0.1f, hertz * 0.9f, hertz * 0.7f).LowPass(700).Rise(0.02f).Fall(0.04f), at, 0.3f);
    }
    Wave runs = Buzz(0.9f, hertz * 0.6f, hertz * 1.3f).Add(Noise(0.9f).LowPass(500), 0, 1.2f);
    return start.Add(runs.LowPass(900).Drive(1.5f).Rise(0.05f).Fall(0.6f), at, 0.7f).HighPass(hertz * 2);
}

}  // namespace

// For every take, main.cpp seeds the dice from the name and the take's number and then calls the
// function. The name is also the file's name, so renaming an entry changes the seed as well as the
// file.
std::vector<Clip> InterfaceClips() {
    return {
        {"Click", 3, [] { return Knock(Between(780, 830)).Add(Metal(2600, 0.04f), 0.004f, 0.12f); }},
        {"Option select store", 2, [] { return Room(Paper(0.12f).Add(Knock(520), 0.07f, 0.5f)); }},
        {"Purchase", 2, Coins},
        {"Start research", 1, Typing},
        {"Declare war", 1, War},
        {"Sign peace", 1, Peace},
        {"Deploy building", 2,
         [] { return Room(Hammer().Add(Hammer(), 0.24f, 0.85f).Add(Hammer(), 0.47f)); }},
        {"Deploy ship", 1,
         [] {
             Wave bell = Struck(1.3f, 880, kBell, 0.7f);
             // Add changes the wave it is called on, so the second stroke goes onto a copy; bell
             // itself has to stay a single stroke.
             return Wave(bell).Add(bell, 0.26f).Add(Splash(1).LowPass(1600), 0.15f, 0.5f);
         }},
        {"Deploy artillery", 2,
         [] {  // trails fall to the ground, the breech closes
             Wave gun = Knock(95).Add(Tone(0.2f, 80, 50).Die(0.2f)).Add(Metal(240, 0.3f), 0.02f, 0.3f);
             return Room(gun.Add(Metal(520, 0.3f).Add(Knock(260)), 0.34f, 0.7f));
         }},
        {"Deploy plane", 1, [] { return EngineStarts(105, 4); }},
        {"Deploy tank", 1,
         [] {  // the hatch closes, the engine starts, and the tank rolls
             Wave tank = Metal(190, 0.25f).Add(Knock(120)).Gain(0.7f).Add(EngineStarts(74, 2), 0.22f);
             return tank.Add(Tracks(0.9f, 17, 1).Rise(0.2f).Fall(0.4f), 0.65f, 1.5f);
         }},
        {"Deploy infantry", 2,
         [] {  // the men halt and order arms
             // At 130 steps a minute one second holds two steps, at 0.03 and 0.49; the arms come
             // down at 0.98, about where a third would fall.
             Wave men = Steps(1.0f, 130, 7);
             return Room(men.Add(Metal(900, 0.1f).Add(Knock(310)), 0.98f, 0.5f));
         }},
        {"Supply ammo", 2, Cartridges},
        {"Supply fuel", 1, Fuel},
        {"Unfield unit", 2, [] { return Room(Paper(0.3f).Add(Knock(150), 0.3f, 0.9f)); }},
    };
}
