// The steps of a frame, which the host calls in turn. Each is defined beside what it moves on. For the
// engine's own files.
#pragma once

class Living;

struct FrameSteps {
    static void ReadInput();
    static void ChangeScene();
    static void RunFirstFrames();
    static void MovePointer();
    static void RunFrames();
    static void RunDelayedCalls();
    static void RunRoutines();
    static void RunTweens();
    static void RunLateFrames();
    static void RunRoutinesAtFrameEnd();
    static void DeleteDestroyed();

    // Real seconds until the next timed thing is due; infinite without one.
    static double NextDelayedCall();
    static double NextRoutine();
    static double NextTween();

    static void EndCallsOf(const Living& owner);
    static void EndRoutinesOf(const Living& owner);

    // Every component hears it.
    static void TellFocus(bool hasFocus);
    static void TellQuit();

    static void DestroyAll();  // the scene and what outlives scenes
    static void ResetInput();
};
