import { type AudioMode, setAudioModeAsync } from "expo-audio";
import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

type HeldAudioMode = "playback" | "recording";
export type AudioSessionMode = "idle" | HeldAudioMode;

const MODE_SETTINGS: Record<AudioSessionMode, Partial<AudioMode>> = {
  idle: {
    playsInSilentMode: false,
    interruptionMode: "mixWithOthers",
    allowsRecording: false,
    shouldPlayInBackground: false,
  },
  playback: {
    playsInSilentMode: true,
    interruptionMode: "doNotMix",
    allowsRecording: false,
    shouldPlayInBackground: false,
  },
  recording: {
    playsInSilentMode: true,
    interruptionMode: "mixWithOthers",
    allowsRecording: true,
    shouldPlayInBackground: false,
  },
};

/**
 * Manages the phone's audio mode; no other code may set it. Players and recorders call `hold` with the mode that they
 * need, short sounds call `prepareCue`. The highest held mode is set: "recording", then "playback", then "idle".
 * Changes run one at a time.
 */
export function createAudioSession(applyMode: (mode: AudioSessionMode) => Promise<void>) {
  const holds = new Map<number, HeldAudioMode>();
  let nextHold = 0;
  let applied: AudioSessionMode | undefined;
  let changes: Promise<void> = Promise.resolve();

  const wantedMode = (): AudioSessionMode => {
    const held = [...holds.values()];
    if (held.includes("recording")) return "recording";
    return held.includes("playback") ? "playback" : "idle";
  };

  function changeMode(): Promise<void> {
    const change = changes.then(async () => {
      const wanted = wantedMode();
      if (wanted === applied) return;
      applied = undefined;
      await applyMode(wanted);
      applied = wanted;
    });
    changes = change.catch(() => {});
    return change;
  }

  async function hold(mode: HeldAudioMode): Promise<() => Promise<void>> {
    const number = nextHold++;
    holds.set(number, mode);
    const release = async () => {
      if (holds.delete(number)) await changeMode().catch(() => {});
    };
    try {
      await changeMode();
    } catch (error) {
      await release();
      throw error;
    }
    return release;
  }

  /** Returns whether a short sound, such as a beep, may play now: never while the app plays or records something. */
  async function prepareCue(): Promise<boolean> {
    if (holds.size > 0) return false;
    await changeMode();
    return holds.size === 0 && applied === "idle";
  }

  return { init: changeMode, hold, prepareCue };
}

const AWAKE_TAG = "recording";

export const audioSession = createAudioSession(async (mode) => {
  // Keep the screen on while recording: a locked phone pauses the recording, and what is said meanwhile is lost.
  const setAwake = mode === "recording" ? activateKeepAwakeAsync : deactivateKeepAwake;
  setAwake(AWAKE_TAG).catch(() => {});
  await setAudioModeAsync(MODE_SETTINGS[mode]);
});
