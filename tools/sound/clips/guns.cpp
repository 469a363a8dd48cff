/*
 * Makes the sounds of weapons from noise and tones. Shot() and Explosion() are the bases for
 * bursts, salvos, bombs and attacking planes, which add them into one wave at chosen times and
 * levels, and AttackClips() ties the results to names. The order of calls matters, since an effect
 * such as Die or Room works on what the wave holds by then and not on what is added later.
 * Between() varies pitch, timing and level, so repeated calls differ.
 */
#include "clip.h"

#include <cmath>

Wave Shot(float calibre, float distance) {
    // Everything is scaled from 8 mm, and the calibre must be above 0. At 75 mm the size is about
    // 9.4, so the pitch falls from 250 to about 98 and the length grows from 0.11 to about 0.42
    // seconds.
    const float size = calibre / 8;
    const float hertz = 250 * std::pow(size, -0.42f) * Between(0.95f, 1.05f);
    const float length = 0.11f * std::pow(size, 0.6f);
    const float near = 1 - distance;

    Wave shot = Noise(length * 1.6f).LowPass(1200 + 6500 * near, 110).Die(length * 1.5f).Drive(5);
    shot.Add(Tone(length * 1.4f, hertz * 1.7f, hertz * 0.45f).Die(length * 1.6f).Drive(2), 0,
             std::min(0.9f, 0.35f + size * 0.06f));
    shot.Die(length * 2.4f);                                                   // the blast is hardest at once
    // Added after Die, which therefore does not weaken it. Its level falls with the square of
    // nearness: 1.5 beside the gun, about 0.74 at distance 0.3 and nothing at 1.
    shot.Add(Noise(0.02f).HighPass(1800).Die(0.018f), 0, 1.5f * near * near);  // the crack
    shot.Echo(Between(0.13f, 0.2f) + length * 0.3f, 0.22f, 900);
    shot.Echo(Between(0.3f, 0.42f) + length * 0.3f, 0.12f, 500);
    return shot.Room(0.5f + length * 2.2f, 0.16f + 0.3f * distance, 1500);
}

Wave Burst(float calibre, int shots, float perMinute, float distance) {
    Wave burst;
    for (int i = 0; i < shots; ++i) {
        // The spread scales the whole offset, so it grows along the burst: at 780 a minute the
        // shots are 0.077 seconds apart and the thirteenth falls at 0.92, give or take 0.014. The
        // first stays at 0.
        burst.Add(Shot(calibre, distance), float(i) * 60 / perMinute * Between(0.985f, 1.015f),
                  Between(0.75f, 1.0f));
    }
    return burst;
}

Wave Explosion(float size, float distance) {
    const float length = 0.75f * std::pow(size, 0.35f);
    Wave boom = Noise(length * 2).LowPass(700 + 4500 * (1 - distance), 60).Die(length * 2.2f).Drive(6);
    boom.Add(Tone(length * 1.8f, 95, 26).Die(length * 1.8f).Drive(2.5f), 0.01f, 1.1f);
    boom.Die(length * 3);
    boom.Add(Noise(length * 2.4f).LowPass(260, 70).Swell(length * 0.7f, 5), 0.03f, 2.5f);  // the echo rolls
    // There are 18 pieces at the default distance and none at 1. They fall between 0.35 and 2
    // lengths after the start, which for size 1 is 0.26 to 1.5 seconds.
    for (int i = 0; i < int(26 * (1 - distance)); ++i) {  // earth and stones come down
        boom.Add(Noise(0.05f).BandPass(Between(250, 1600), 0, 2).Die(0.04f), Between(0.35f, 2.0f) * length,
                 Between(0.1f, 0.45f));
    }
    return boom.Room(1.2f + length, 0.22f, 1200);
}

namespace {

Wave Volley(int rifles) {
    Wave volley;
    for (int i = 0; i < rifles; ++i) {
        // The first shot falls at 0, so the clip starts without a pause.
        volley.Add(Shot(7.9f, Between(0.05f, 0.65f)), i ? Between(0.08f, 1.05f) : 0, Between(0.45f, 1));
    }
    return volley;
}

Wave Salvo(float calibre, int guns, float apart) {
    Wave salvo;
    for (int i = 0; i < guns; ++i) {
        salvo.Add(Shot(calibre, Between(0.1f, 0.4f)), float(i) * apart * Between(0.8f, 1.2f),
                  Between(0.75f, 1));
    }
    return salvo;
}

Wave Whistle(float seconds, float from, float to) {  // of a shell or bomb that falls
    // The band of noise follows the tone at 1.4 times its pitch, so both glide together.
    return Tone(seconds, from, to)
        .Add(Noise(seconds).BandPass(from * 1.4f, to * 1.4f, 8), 0, 1.2f)
        .Rise(seconds * 0.8f)
        .Fall(0.03f);
}

Wave Whoosh(float seconds, float hertz, float howl) {  // of a rocket that starts
    Wave whoosh = Noise(seconds).BandPass(hertz * 2.4f, hertz * 0.7f, 1.1f).Swell(0.09f, 5).Gain(2);
    return whoosh.Add(Buzz(seconds, hertz * 1.1f, hertz * 0.72f).LowPass(hertz * 3).Swell(0.14f, 6), 0, howl);
}

Wave Flames() {
    Wave flames = Noise(1.9f).LowPass(2400, 700).Tremble(0.7f, 14).Drive(1.5f);
    flames.Add(Noise(1.9f).LowPass(170).Tremble(0.8f, 9), 0, 3.5f);
    return flames.Swell(0.45f, 2.2f).Rise(0.06f).Fall(0.7f).Room(0.6f, 0.1f, 2500);
}

Wave AirBursts(int shells) {  // soft thuds high above
    Wave bursts;
    for (int i = 0; i < shells; ++i) {
        // The random part stays below the gap of 0.25 seconds, so the bursts keep their order.
        bursts.Add(Explosion(0.06f, 0.75f), 0.25f * float(i) + Between(0, 0.15f), Between(0.3f, 0.55f));
    }
    return bursts;
}

Wave Bombs(int bombs, float size, float apart) {
    Wave row = Whistle(0.7f, 1500, 760).Gain(0.12f);
    for (int i = 0; i < bombs; ++i) {
        // The first bomb strikes at 0.66, just before the whistle of 0.7 seconds ends. The
        // distances go round 0.25, 0.35 and 0.45.
        row.Add(Explosion(size, 0.25f + 0.1f * float(i % 3)), 0.66f + float(i) * apart, Between(0.75f, 1));
    }
    return row;
}

Wave Over(Wave engine, const Wave& weapons, float at, float gain = 0.5f) {  // a plane attacks
    // Gain comes before Add so that it changes the engine alone and leaves the weapons at their
    // level.
    return engine.Gain(gain).Add(weapons, at);
}

Wave TorpedoRuns() {
    Wave torpedo = Noise(0.5f).BandPass(1900, 500, 0.9f).Die(0.6f).Rise(0.01f);  // blown from its tube
    torpedo.Add(Splash(0.6f), 0.12f, 0.6f);
    torpedo.Add(Buzz(1.0f, 95, 150).LowPass(600).Tremble(0.4f, 20).Swell(0.5f, 3), 0.35f, 0.25f);
    // The buzz added above runs from 0.35 to 1.35 seconds and the blow falls at 1.25, so there is
    // no gap between them.
    return torpedo.Add(Explosion(2, 0.55f).LowPass(1400), 1.25f).Add(Splash(1.6f), 1.45f, 0.6f);
}

}  // namespace

std::vector<Clip> AttackClips() {
    return {
        {"Rifles", 4, [] { return Volley(8); }},
        {"Machine gun", 3, [] { return Burst(7.9f, 13, 780).Add(Burst(7.9f, 6, 740, 0.6f), 1.25f, 0.6f); }},
        {"Cannon", 3, [] { return Shot(75); }},
        {"Heavy cannon", 2, [] { return Shot(105, 0.2f); }},
        {"Howitzer", 3, [] { return Salvo(105, 3, 0.28f); }},
        {"Heavy howitzer", 2, [] { return Salvo(170, 2, 0.5f); }},
        {"Mortar", 3,
         [] {
             Wave mortar = Noise(0.12f).Peak(190, 9, 6).LowPass(900).Die(0.16f);
             mortar.Add(Tone(0.14f, 210, 130).Die(0.15f), 0, 0.7f).Room(0.4f, 0.15f);
             Wave shots = mortar;
             shots.Add(mortar, 0.42f, 0.85f);
             return shots.Add(Explosion(0.08f, 0.65f), 1.15f, 0.9f).Add(Explosion(0.08f, 0.7f), 1.6f, 0.7f);
         }},
        {"Flak", 3, [] { return Salvo(88, 3, 0.3f).Add(AirBursts(3), 0.8f, 0.7f); }},
        {"Heavy AA", 2, [] { return Salvo(105, 4, 0.24f).Add(AirBursts(4), 0.7f, 0.8f); }},
        {"35mm AA", 2, [] { return Burst(37, 6, 170, 0.2f); }},
        {"20mm", 2, [] { return Burst(20, 9, 430, 0.25f); }},
        {"Naval gun", 3, [] { return Salvo(130, 3, 0.14f); }},
        {"Heavy naval gun", 2, [] { return Salvo(380, 3, 0.09f); }},
        {"Flamethrower", 2, Flames},
        {"Panzerschrek", 2,
         [] { return Whoosh(0.55f, 420, 0.25f).Room(0.5f, 0.15f).Add(Explosion(0.25f, 0.2f), 0.42f); }},
        {"Rockets", 2,
         [] {
             Wave salvo;
             for (int i = 0; i < 6; ++i) {
                 // The six start 0.24 seconds apart, the last at 1.2, and so still sound when the
                 // distant blow comes at 1.9.
                 salvo.Add(Whoosh(0.95f, 350 * Between(0.93f, 1.07f), 0.6f), 0.24f * float(i), 0.8f);
             }
             return salvo.Room(1.4f, 0.2f, 1800).Add(Explosion(0.3f, 0.8f), 1.9f, 0.6f);
         }},
        {"Torpedo", 2, TorpedoRuns},
        {"Aircraft guns", 3,
         [] { return Over(Aeroplane(2.0f, 1, 118), Burst(12.7f, 15, 820, 0.35f), 0.35f, 0.4f); }},
        {"Fighter", 2,
         [] { return Over(Aeroplane(2.1f, 1, 132), Burst(7.9f, 17, 1100, 0.4f), 0.45f, 0.5f); }},
        {"Bombs", 2, [] { return Bombs(3, 0.8f, 0.3f); }},
        {"Light bomber", 2, [] { return Over(Aeroplane(2.2f, 1, 112), Bombs(2, 0.7f, 0.28f), 0.3f); }},
        {"Heavy bomber", 2, [] { return Over(Aeroplane(3.0f, 4, 92), Bombs(6, 1.2f, 0.24f), 0.4f); }},
        {"Bomber torpedo", 2, [] { return Over(Aeroplane(2.2f, 1, 104), TorpedoRuns(), 0.5f); }},
        {"Explosion", 2, [] { return Explosion(1); }},
        {"Explosion1", 2, [] { return Explosion(2.5f, 0.15f); }},
        {"Explosion2", 2, [] { return Explosion(0.5f, 0.25f); }},
        {"V2", 1,
         [] {
             // The rocket comes faster than its own sound: first the blow, then the roar of its flight.
             Wave hit = Explosion(9, 0.1f);
             return hit.Add(Noise(2.2f).LowPass(1500, 200).Rise(0.2f).Die(2.4f), 0.8f, 0.8f);
         }},
    };
}
