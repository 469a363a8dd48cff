/*
 * Builds the sounds of troops, vehicles, ships and aircraft on the move by laying short bursts of
 * noise, tones and buzzes over one another in time. Engine sets a pop for each firing of a
 * cylinder, and lorries, tanks and ships lay gears, tracks or water over it. Fades meant for a
 * whole scene come after its layers, so that it swells and dies as one. Tracks, Steps and Splash
 * stand outside the unnamed namespace because interface.cpp uses them too. MovementClips lists the
 * finished sounds as functions, which main.cpp calls once a take.
 */
#include "clip.h"

#include <cmath>

namespace {

// The clips below fill this by position, so the order of the fields matters.
struct Motor {
    int cylinders;
    float turns;         // a minute
    float body;          // hertz at which exhaust and hull resound
    float rough = 0.3f;  // how much the cylinders differ
    float dull = 2500;
};

// Each cylinder fires every second turn. One that fires weaker than the others makes the engine sound uneven,
// as real ones do.
Wave Engine(const Motor& motor, float seconds, float speedUp = 1.15f) {
    // The strengths are drawn once and used in turn, so the same weak cylinder comes round in
    // every cycle. There must be at least one cylinder, as the stroke is taken modulo their
    // number.
    std::vector<float> strength(size_t(motor.cylinders));
    for (float& one : strength) one = Between(1 - motor.rough, 1);
    Wave engine(seconds);
    // Sixty seconds a minute and two turns a firing make 120. Six cylinders at 1500 turns fire 75
    // times a second.
    const float firing = motor.turns / 120 * float(motor.cylinders);
    // A pop outlasts the gap to the next, so that they run together: 0.029 seconds at 75 a second.
    // Slow engines meet the limit: 12 a second would give 0.18 and get 0.12.
    const float length = std::min(0.12f, 2.2f / firing);
    float at = 0;
    for (size_t stroke = 0; at < seconds - length; ++stroke) {
        const float share = at / seconds;
        Wave pop = Noise(length).LowPass(motor.dull, motor.body).Die(length);
        pop.Add(Tone(length, motor.body * 1.5f, motor.body * 0.8f).Die(length), 0, 0.8f);
        engine.Add(pop, at, strength[stroke % strength.size()] * Between(0.92f, 1));
        // The engine speeds up over the first 40 percent of the time and then holds: with 1.15,
        // from 75 to about 86 firings a second. The last factor keeps the pops from coming like
        // clockwork.
        at += 1 / (firing * (1 + (speedUp - 1) * std::min(1.0f, share * 2.5f))) * Between(0.985f, 1.015f);
    }
    // Small loudspeakers don't carry the beat itself, only its overtones.
    return engine.HighPass(motor.body * 1.3f).Peak(motor.body * 4, 1, 2.5f).Drive(1.4f);
}

Wave Vehicle(Wave sound) {
    return sound.Rise(0.15f).Fall(0.9f).Room(0.35f, 0.08f, 2500);
}

// The lorry starts in a low gear and changes up.
Wave Lorry(float seconds) {
    // The first gear climbs from 1500 turns to 2250 and the second starts at 1550; this drop is
    // heard as the change. They overlap by 0.05 seconds while one fades and the other rises. The
    // time must be well above 1.2 seconds, as the second gear gets what is left.
    Wave lorry = Engine({6, 1500, 95, 0.3f}, 1.2f, 1.5f).Fall(0.12f);
    lorry.Add(Engine({6, 1550, 95, 0.3f}, seconds - 1.15f, 1.35f).Rise(0.1f), 1.15f);
    Wave gears = Buzz(1.1f, 430, 690).Fall(0.1f).Add(Buzz(seconds - 1.2f, 460, 640).Rise(0.1f), 1.2f);
    return lorry.Add(gears.BandPass(1100, 0, 1), 0, 0.12f);
}

// A greater weight makes everything slower and deeper: 1.3 gives 1154 turns, a hull at 60 hertz
// and 14.6 links a second.
Wave Tank(float seconds, float weight) {
    Wave tank = Engine({12, 1500 / weight, 78 / weight, 0.35f}, seconds);
    return Vehicle(tank.Add(Tracks(seconds, 19 / weight, weight), 0, 4));
}

Wave Wash(float seconds, float dull) {  // water along a hull
    Wave water = Noise(seconds).LowPass(dull).HighPass(180).Tremble(0.85f, 2.5f);
    return water.Add(Noise(seconds).LowPass(400).Tremble(0.9f, 1.2f), 0, 1.2f);
}

Wave Ship(const Motor& motor, float horn, float seconds = 3.0f) {
    Wave ship = Engine(motor, seconds, 1.02f).Gain(0.5f).Add(Wash(seconds, 1500), 0, 0.9f);
    if (horn > 0) {
        Wave voice = Buzz(1.3f, horn * 0.97f, horn).Add(Buzz(1.3f, horn * 1.5f), 0, 0.5f);
        voice.Peak(420, 1, 2).LowPass(horn * 7);
        // Only the horn gets the long echo, before it is mixed in; the engine and the water stay
        // dry.
        ship.Add(voice.Rise(0.12f).Fall(0.35f).Room(1.8f, 0.3f, 1500), 0.15f, 0.35f);
    }
    return ship.Rise(0.3f).Fall(1.1f);
}

Wave Bubbles(float seconds, int count) {
    Wave bubbles(seconds);
    for (int i = 0; i < count; ++i) {
        // The length is drawn first because the latest start depends on it: no bubble runs past
        // the end, provided the whole lasts longer than 0.11 seconds.
        const float hertz = Between(220, 900), length = Between(0.04f, 0.11f);
        bubbles.Add(Tone(length, hertz, hertz * 1.7f).Die(length).Rise(0.004f), Between(0, seconds - length),
                    Between(0.1f, 0.5f));
    }
    return bubbles;
}

// One horse leads, the others are heard behind it: all as loud would sound like hail.
Wave Hooves(float seconds) {
    Wave horses(seconds);
    for (int horse = 0; horse < 3; ++horse) {
        const float near = horse == 0 ? 1 : 0.35f, voice = Between(0.85f, 1.15f);
        const float start = horse == 0 ? 0.05f : Between(0, 0.5f), beat = Between(0.5f, 0.54f);
        // The last leg comes up to 0.26 seconds after the first and its tone lasts 0.08, which the
        // margin of 0.35 leaves room for.
        for (float at = start; at < seconds - 0.35f; at += beat) {
            for (const float leg : {0.0f, 0.13f, 0.25f}) {  // a canter has three beats, and hangs in the air
                Wave hoof = Noise(0.05f).BandPass(950 * voice, 650, 3).Die(0.05f);
                hoof.Add(Struck(0.05f, 520 * voice, {1, 1.9f}, 0.6f), 0, 0.25f);
                hoof.Add(Tone(0.08f, 190 * voice, 100).Die(0.08f), 0, 0.25f);
                horses.Add(hoof, at + leg * Between(0.97f, 1.03f), near * Between(0.7f, 1));
            }
        }
    }
    return horses.Rise(0.2f).Fall(0.8f).Room(0.3f, 0.08f, 2500);
}

Wave Rails(float seconds) {
    Wave train(seconds);
    float beat = 0.27f;
    // Each gap is 1.5 percent shorter than the one before, so the train gathers speed: from 0.27
    // seconds to 0.23 after ten puffs.
    for (float at = 0; at < seconds - 0.35f; at += beat, beat *= 0.985f) {  // steam, four puffs a turn
        train.Add(Noise(beat * 1.1f).LowPass(1800, 300).Die(beat * 1.2f).Rise(0.015f), at, Between(0.8f, 1));
    }
    for (float at = 0.1f; at < seconds - 0.3f; at += 0.62f) {  // two axles over a joint
        for (const float axle : {0.0f, 0.13f}) {
            train.Add(Struck(0.12f, Between(300, 330), {1, 2.3f, 3.9f}, 0.6f), at + axle, 0.35f);
        }
    }
    Wave whistle = Buzz(0.7f, 587).Add(Buzz(0.7f, 698), 0, 0.8f).Add(Noise(0.7f).BandPass(1300, 0, 2), 0, 1);
    train.Add(whistle.LowPass(2400).Rise(0.08f).Fall(0.25f).Room(1.2f, 0.25f), 0.2f, 0.16f);
    return train.Add(Noise(seconds).LowPass(200), 0, 1).Rise(0.2f).Fall(1).Room(0.4f, 0.08f);
}

Wave Klaxon() {
    Wave horn;
    for (int i = 0; i < 2; ++i) {
        Wave call = Buzz(0.28f, 190, 420).Add(Buzz(0.3f, 420, 230), 0.27f);
        horn.Add(call.Peak(950, 3, 3).LowPass(2600).Rise(0.02f).Fall(0.08f), 0.66f * float(i), 0.4f);
    }
    return horn.Room(0.7f, 0.2f);
}

Wave Canvas() {  // chutes open, one after the other
    Wave drop = Noise(2.6f).BandPass(500, 900, 0.8f).Tremble(0.7f, 3).Swell(0.9f, 1.6f);
    for (int i = 0; i < 5; ++i) {
        Wave chute = Noise(0.28f).LowPass(2600, 320).Die(0.3f).Rise(0.02f);
        chute.Add(Tone(0.18f, 110, 60).Die(0.2f), 0.02f, 0.8f);
        // The part left to chance grows with i: the first chute opens at 0.35 seconds sharp, the
        // fifth anywhere from 1.31 to 1.79.
        drop.Add(chute, 0.35f + 0.3f * float(i) * Between(0.8f, 1.2f), Between(0.6f, 1.1f));
    }
    return drop.Rise(0.15f).Fall(0.8f);
}

}  // namespace

// Track links run over the wheels and strike one another: they clatter, and none rings like a bell.
Wave Tracks(float seconds, float perSecond, float weight) {
    Wave tracks(seconds);
    for (float at = 0; at < seconds - 0.1f; at += Between(0.7f, 1.3f) / perSecond) {
        Wave link = Noise(0.05f).BandPass(Between(700, 2400) / weight, 0, 1.5f).Die(0.05f);
        link.Add(Struck(0.035f, Between(420, 1300) / weight, {1, 1.73f, 2.61f}, 0.8f), 0, 0.12f);
        tracks.Add(link, at, Between(0.3f, 1));
    }
    // A sound of 0.7 seconds or less gets no squeal, and even the longest squeal, 0.3, ends before
    // the sound does.
    for (float at = 0.2f; at < seconds - 0.5f; at += Between(0.3f, 0.6f)) {  // dry pins of the track squeal
        const float hertz = Between(900, 1250) / weight, length = Between(0.12f, 0.3f);
        Wave squeal = Buzz(length, hertz, hertz * Between(1.05f, 1.2f)).BandPass(hertz * 2, 0, 2);
        tracks.Add(squeal.Tremble(0.8f, 30).Rise(0.04f).Fall(0.08f), at, 0.12f);
    }
    return tracks.Add(Noise(seconds).LowPass(240).Tremble(0.5f, 12), 0, 0.2f);
}

Wave Steps(float seconds, float perMinute, int men) {
    Wave march(seconds);
    const float beat = 60 / perMinute;
    for (float at = 0.03f; at < seconds - 0.25f; at += beat) {
        for (int man = 0; man < men; ++man) {
            Wave boot = Noise(0.07f).LowPass(Between(900, 2200), 200).Die(0.07f);
            boot.Add(Tone(0.07f, 140, 75).Die(0.07f), 0, 0.25f);
            boot.Add(Noise(0.05f).BandPass(2500, 0, 0.7f).Die(0.05f), 0.03f, 0.35f);  // gravel
            // Two draws added together gather around 0.05 seconds, so the men step nearly together
            // with a few early or late; a single draw would spread them evenly.
            march.Add(boot, at + Between(0, 0.05f) + Between(0, 0.05f), Between(0.25f, 1));
        }
    }
    return march.Add(Noise(seconds).BandPass(2600, 0, 0.8f).Tremble(0.9f, 6), 0, 0.05f);
}

// The size must be above zero, as it divides. A size of 1 gives 1.2 seconds of water and 14
// bubbles, 1.8 gives 1.76 seconds and 25.
Wave Splash(float size) {
    Wave water =
        Noise(0.5f + size * 0.7f).LowPass(5000, 700).HighPass(300).Swell(0.07f + size * 0.08f, 5 / size);
    return water.Add(Bubbles(0.6f + size * 0.5f, int(14 * size)), 0.1f, 0.25f).Rise(0.01f).Fall(0.3f);
}

Wave Aeroplane(float seconds, int engines, float hertz) {
    Wave plane(seconds * 1.1f);
    for (int engine = 0; engine < engines; ++engine) {
        const float own = hertz * Between(0.975f, 1.025f);  // the engines never run quite in step: they beat
        Wave one = Buzz(seconds * 1.1f, own).Add(Buzz(seconds * 1.1f, own * 0.5f), 0, 0.8f);
        one.Add(Buzz(seconds * 1.1f, own * 0.345f), 0, 0.5f);  // the propeller's blades
        // Engines out of step add up in power, not in height, so four at half strength are about
        // as loud as one at full.
        plane.Add(one, 0, 1 / std::sqrt(float(engines)));
    }
    plane.Add(Noise(seconds * 1.1f).LowPass(1400), 0, 0.9f).LowPass(1700);
    plane.HighPass(hertz * 0.6f).Peak(hertz * 3, 1.5f, 2);
    // The pitch falls as when a plane flies past. This is done to the whole mix, so that engines,
    // blades and wind fall together.
    plane.Bend(1.13f, 0.86f);
    return plane.Swell(seconds * 0.5f, 3 / seconds).Rise(0.25f).Fall(0.6f).Drive(1.2f);
}

std::vector<Clip> MovementClips() {
    return {
        {"Infantry", 4, [] { return Steps(2.6f, 112, 14).Rise(0.1f).Fall(0.9f).Room(0.25f, 0.07f); }},
        {"Horse", 3, [] { return Hooves(2.6f); }},
        {"Motorized", 3, [] { return Vehicle(Lorry(2.6f)); }},
        {"Mechanized", 2,
         [] {
             Wave halftrack = Engine({6, 1650, 88, 0.35f}, 2.6f, 1.25f);
             return Vehicle(halftrack.Add(Tracks(2.6f, 24, 0.85f), 0, 2));
         }},
        {"Tank", 3, [] { return Tank(2.7f, 1); }},
        {"Heavy tank", 2, [] { return Tank(3.0f, 1.3f); }},
        {"Train", 2, [] { return Rails(3.2f); }},
        {"Light plane", 3, [] { return Aeroplane(2.6f, 1, 124); }},
        {"Heavy plane", 3, [] { return Aeroplane(3.2f, 4, 94); }},
        {"Jet plane", 2,
         [] {
             Wave jet = Noise(2.8f).LowPass(3200).HighPass(160).Add(Noise(2.8f).LowPass(320), 0, 2);
             jet.Add(Tone(2.8f, 2350).Add(Tone(2.8f, 3120), 0, 0.6f), 0, 0.06f);  // the turbine
             return jet.Bend(1.2f, 0.78f).Swell(1.15f, 1.9f).Rise(0.2f).Fall(0.8f);
         }},
        {"Missile", 1,
         [] {  // a pulse jet: 45 blows a second
             Wave buzz = Buzz(2.8f, 46).Drive(3).HighPass(120).Peak(380, 1, 3).LowPass(1800);
             return buzz.Add(Noise(2.8f).LowPass(900), 0, 0.6f).Bend(1.1f, 0.88f).Rise(0.4f).Fall(0.7f);
         }},
        {"Small boat", 2,
         [] {
             return Ship({2, 620, 130, 0.2f, 1800}, 0, 2.6f);
         }},
        {"Ship", 3,
         [] {
             return Ship({6, 240, 62, 0.2f, 700}, 156);
         }},
        {"Destroyer", 2,
         [] {
             return Ship({8, 520, 80, 0.15f, 900}, 233, 2.8f);
         }},
        {"Battleship", 2,
         [] {
             return Ship({8, 190, 46, 0.2f, 500}, 87, 3.4f);
         }},
        {"Submarine", 2,
         [] {
             // The second buzz is half a hertz off a pure fifth: its overtone at 295 hertz beats
             // about once a second with the other's at 294.
             Wave boat =
                 Buzz(2.8f, 98).Add(Buzz(2.8f, 147.5f), 0, 0.5f).HighPass(150).LowPass(700).Gain(0.4f);
             boat.Add(Bubbles(2.8f, 26), 0, 0.5f).Add(Noise(2.8f).LowPass(420).Tremble(0.8f, 2), 0, 0.8f);
             return boat.Rise(0.3f).Fall(1);
         }},
        {"Dive", 1,
         [] {
             Wave dive = Klaxon().Add(Noise(2.1f).LowPass(2600, 260).Swell(0.8f, 2), 0.9f, 0.8f);
             return dive.Add(Bubbles(1.8f, 50), 1.2f, 0.5f).Fall(0.8f);
         }},
        {"Surface", 1,
         [] {
             Wave surface = Noise(1.5f).BandPass(1500, 3200, 0.8f).Rise(0.05f).Fall(0.6f).Gain(0.6f);  // air
             return surface.Add(Bubbles(1.2f, 45), 0.1f, 0.6f).Add(Splash(1.8f), 0.95f).Fall(0.7f);
         }},
        {"Drop paras", 2, Canvas},
    };
}
