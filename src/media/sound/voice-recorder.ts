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
  /** The file of the last finished recording, until it is discarded or the next recording starts; otherwise null. */
  audioUri: string | null;
  /** A message for the user; empty if nothing went wrong. */
  error: string;
};

export const NOT_RECORDING: RecordingState = {
  isRecording: false,
  recordingStartedAt: null,
  audioUri: null,
  error: "",
};

/** The phone's functions for recording. Tests replace them. */
type Microphone = {
  recorder: {
    uri: string | null;
    prepareToRecordAsync: (options: RecordingOptions) => Promise<void>;
    record: () => void;
    stop: () => Promise<void>;
    getStatus: () => { durationMillis: number; metering?: number };
  };
  /** Passed each time a recording is prepared, because without options an iPhone overwrites the previous recording. */
  options: RecordingOptions;
  /**
   * Requests access to the microphone if necessary. Returns a message that tells the user why recording is impossible;
   * empty if the microphone can be used.
   */
  findProblem: () => Promise<string>;
  /** Sets the phone's audio mode for recording. Returns the function that releases it. */
  holdAudio: () => Promise<() => Promise<void>>;
};

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Records voice notes for one screen, one at a time. Turns the microphone off when the screen unmounts. */
export class VoiceRecorder {
  private startedAt: number | null = null;
  private isStarting = false;
  /** False once the recording is cancelled, which can happen while it is still starting. */
  private isWanted = false;
  private isPermitted = false;
  private isGone = false;
  private levels: number[] = [];
  private readonly listeners = new Set<(level: number) => void>();
  private levelTimer: ReturnType<typeof setInterval> | undefined;
  private releaseAudio: (() => Promise<void>) | undefined;
  /**
   * Resolves when the previous recording has been stopped. The next recording waits for this, since the previous file
   * may still be incomplete.
   */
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
      // The user may cancel or leave the screen during each `await`, so check `isWanted` afterwards.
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
      // On Android, a recorder that has been prepared must be stopped before it can be prepared again.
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

  /** While recording, calls `listener` with the level (0 to 1) many times a second. Returns an unsubscribe function. */
  subscribeLevel = (listener: (level: number) => void): (() => void) => {
    this.listeners.add(listener);
    return () => {
      this.listeners.delete(listener);
    };
  };

  /** Call this when the screen mounts. */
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
      // Keep recording if a level cannot be read. Its bar in the waveform is then 0.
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
      // After the screen has closed, this error is expected, because closing already stops and releases the recorder.
      if (!this.isGone) logError("Stopping a voice recording failed:", failure);
    }
  }

  private async letGo() {
    const release = this.releaseAudio;
    this.releaseAudio = undefined;
    await release?.();
  }

  /** Returns the recorded file, or null. Some phones report its URI only a moment after the recording has stopped. */
  private async findFile(): Promise<string | null> {
    const { recorder } = this.microphone;
    for (let look = 0; !recorder.uri && look < FILE_LOOKS; look += 1) await wait(FILE_PAUSE_MS);
    return recorder.uri;
  }
}
