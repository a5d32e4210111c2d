import type { RecordingOptions } from "expo-audio";
import { logError } from "@/core/log";
import { within } from "@/core/within";
import { meteringToLevel, toStoredPeaks } from "@/domain/assistant/waveform";

const LEVEL_MS = 60;
const LONGEST_STOP_MS = 4000;
const FILE_PAUSE_MS = 80;
const FILE_LOOKS = 8;

/** A finished recording; `waveform` is its loudness, oldest first, from 0 to 100. */
export type VoiceNote = { uri: string; durationMs: number; waveform: number[] };

export type RecordingState = {
  isRecording: boolean;
  recordingStartedAt: number | null;
  /** Of the last recording that was kept. */
  audioUri: string | null;
  /** For the user; empty when nothing went wrong. */
  error: string;
};

export const NOT_RECORDING: RecordingState = {
  isRecording: false,
  recordingStartedAt: null,
  audioUri: null,
  error: "",
};

/** What the phone has to offer for it. */
type Microphone = {
  recorder: {
    uri: string | null;
    prepareToRecordAsync: (options: RecordingOptions) => Promise<void>;
    record: () => void;
    stop: () => Promise<void>;
    getStatus: () => { durationMillis: number; metering?: number };
  };
  /** Given each time: without them an iPhone records over the last note. */
  options: RecordingOptions;
  /** Why nothing can be recorded, in the user's words; empty when the microphone is free to use. */
  findProblem: () => Promise<string>;
  /** Takes the audio mode for recordings, and gives the function that lets go of it. */
  holdAudio: () => Promise<() => Promise<void>>;
};

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Records voice notes for one screen, one at a time. The microphone is off again once the screen has gone. */
export class VoiceRecorder {
  private startedAt: number | null = null;
  private isStarting = false;
  /** A recording can be called off while it still begins. */
  private isWanted = false;
  private isPermitted = false;
  private isGone = false;
  private levels: number[] = [];
  private readonly listeners = new Set<(level: number) => void>();
  private levelTimer: ReturnType<typeof setInterval> | undefined;
  private releaseAudio: (() => Promise<void>) | undefined;
  /** The last recording may still be being written. */
  private ending: Promise<void> = Promise.resolve();

  constructor(
    private readonly microphone: Microphone,
    private readonly publish: (state: Partial<RecordingState>) => void,
  ) {}

  ensurePermission = async (): Promise<boolean> => {
    if (this.isPermitted) return true;
    try {
      const error = await this.microphone.findProblem();
      this.isPermitted = error === "";
      if (error) this.publish({ error });
    } catch (failure) {
      logError("Asking for the microphone failed:", failure);
      this.publish({ error: "خطا در دریافت مجوز میکروفون" });
    }
    return this.isPermitted;
  };

  startRecording = async (): Promise<boolean> => {
    if (this.startedAt !== null) return true;
    if (this.isStarting) return false;
    this.isStarting = true;
    this.isWanted = true;
    this.publish({ error: "", audioUri: null });
    try {
      // The user may leave the screen during each of these waits.
      await this.ending;
      if (!(await this.ensurePermission()) || !this.isWanted) return false;
      this.releaseAudio ??= await this.microphone.holdAudio();
      if (this.isWanted) await this.microphone.recorder.prepareToRecordAsync(this.microphone.options);
      if (!this.isWanted) {
        await this.end();
        return false;
      }
      this.microphone.recorder.record();
      this.levels = [];
      this.startedAt = Date.now();
      this.publish({ isRecording: true, recordingStartedAt: this.startedAt });
      this.levelTimer = setInterval(this.readLevel, LEVEL_MS);
      return true;
    } catch (failure) {
      this.markStopped();
      // Android makes no recorder ready again that was ready and has not been stopped.
      await this.end();
      logError("Starting a voice recording failed:", failure);
      this.publish({ error: "خطا در شروع ضبط صدا" });
      return false;
    } finally {
      this.isStarting = false;
    }
  };

  stopRecording = async (): Promise<VoiceNote | null> => {
    if (this.startedAt === null) return null;
    const durationMs = this.reportedDuration() || Date.now() - this.startedAt;
    const waveform = toStoredPeaks(this.levels);
    this.markStopped();
    await this.end();
    const uri = await this.findFile();
    if (uri) {
      this.publish({ audioUri: uri });
      return { uri, durationMs, waveform };
    }
    this.publish({ error: "فایل صوتی ضبط‌شده در دسترس نیست" });
    return null;
  };

  cancelRecording = async (): Promise<void> => {
    const wasRecording = this.startedAt !== null;
    this.isWanted = false;
    this.markStopped();
    this.publish({ audioUri: null });
    if (wasRecording) await this.end();
  };

  clearRecording = () => this.publish({ audioUri: null, error: "" });

  /** The level, from 0 to 1, several times a second while recording. */
  subscribeLevel = (listener: (level: number) => void): (() => void) => {
    this.listeners.add(listener);
    return () => {
      this.listeners.delete(listener);
    };
  };

  /** The screen is there. */
  enter() {
    this.isGone = false;
  }

  leave() {
    this.isGone = true;
    void this.cancelRecording();
  }

  private readLevel = () => {
    let level = 0;
    try {
      level = meteringToLevel(this.microphone.recorder.getStatus().metering);
    } catch {
      // One missing bar is no reason to stop.
    }
    this.levels.push(level);
    for (const listener of this.listeners) listener(level);
  };

  private reportedDuration(): number {
    try {
      return Math.max(0, this.microphone.recorder.getStatus().durationMillis || 0);
    } catch {
      return 0;
    }
  }

  private markStopped() {
    clearInterval(this.levelTimer);
    this.levels = [];
    this.startedAt = null;
    this.publish({ isRecording: false, recordingStartedAt: null });
  }

  private end(): Promise<void> {
    this.ending = this.stopRecorder().then(() => this.letGo());
    return this.ending;
  }

  private async stopRecorder() {
    try {
      await within(LONGEST_STOP_MS, this.microphone.recorder.stop(), () => {
        throw new Error("The recorder does not stop");
      });
    } catch (failure) {
      // The phone has stopped the recorder itself when its screen closed.
      if (!this.isGone) logError("Stopping a voice recording failed:", failure);
    }
  }

  private async letGo() {
    const release = this.releaseAudio;
    this.releaseAudio = undefined;
    await release?.();
  }

  /** Some phones name the file a moment after the end. */
  private async findFile(): Promise<string | null> {
    const { recorder } = this.microphone;
    for (let look = 0; !recorder.uri && look < FILE_LOOKS; look += 1) await wait(FILE_PAUSE_MS);
    return recorder.uri;
  }
}
