import { type AudioPlayer, createAudioPlayer } from "expo-audio";
import { haptic } from "@/ui/haptic";
import { audioSession } from "./audio-session";

let soundEnabled = true;

export const setSoundEnabled = (enabled: boolean) => {
  soundEnabled = enabled;
};
export const isSoundEnabled = () => soundEnabled;

let beepPlayer: AudioPlayer | undefined;

async function playBeep() {
  if (!soundEnabled || !(await audioSession.prepareCue())) return;
  beepPlayer ??= createAudioPlayer(require("../../../assets/sounds/beep.wav"));
  // Rewind only a sound that has been played: on iPhones, `seekTo` crashes the app if the sound has not loaded yet.
  if (beepPlayer.currentTime > 0) await beepPlayer.seekTo(0);
  beepPlayer.play();
}

export const sound = {
  beep: () => {
    playBeep().catch(() => {});
  },
};

export const feedback = {
  /** Confirms that a code was scanned or a product was added. */
  captured: () => {
    haptic.success();
    sound.beep();
  },
};
