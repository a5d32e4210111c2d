const SHORTEST_MS = 600;
const QUIETEST_DB = -60;

export type ProductVoiceState = {
  phase: "idle" | "starting" | "recording" | "stopping" | "processing";
  /** A message for the user; empty if there is none. */
  message: string;
  /** The recording that is being processed, or whose processing has failed and can be retried. */
  retryUri: string | null;
};

export const INITIAL_PRODUCT_VOICE_STATE: ProductVoiceState = { phase: "idle", message: "", retryUri: null };

/** What the session needs from the phone and the form. */
export type ProductVoiceDriver = {
  /** "granted-now" if the user has just granted it in a system dialog, and so no longer holds the button. */
  permission: () => Promise<"ready" | "granted-now" | "denied">;
  prepare: () => Promise<void>;
  record: () => void;
  stop: () => Promise<{ uri: string; durationMillis: number }>;
  resetAudioMode: () => Promise<void>;
  onReady: (uri: string) => Promise<void>;
  onChange: (state: ProductVoiceState) => void;
};

/** One recording at a time, from the press until the form has processed it. Never throws; errors are in `message`. */
export class ProductVoiceSession {
  private state = INITIAL_PRODUCT_VOICE_STATE;
  private isReleased = false;
  private isCancelled = false;
  private isDisposed = false;

  constructor(private readonly driver: ProductVoiceDriver) {}

  getState = () => this.state;

  start = async (): Promise<void> => {
    const { driver } = this;
    if (this.isDisposed || this.state.phase !== "idle" || this.state.retryUri) return;
    this.isReleased = false;
    this.isCancelled = false;
    this.change({ phase: "starting", message: "" });
    let isPrepared = false;
    try {
      const permission = await driver.permission();
      if (permission !== "ready") {
        return this.end(
          permission === "denied"
            ? "دسترسی میکروفون را در تنظیمات دستگاه فعال کنید."
            : "میکروفون آماده است. برای ضبط دوباره نگه دارید.",
        );
      }
      if (this.isReleased) return this.end();
      await driver.prepare();
      isPrepared = true;
      if (this.isReleased) {
        await driver.stop();
        await this.resetAudioMode();
        return this.end();
      }
      driver.record();
      this.change({ phase: "recording" });
    } catch {
      if (isPrepared) await driver.stop().catch(() => {});
      await this.resetAudioMode();
      this.end("شروع ضبط ممکن نشد. دوباره تلاش کنید.");
    }
  };

  release = async (cancel = false): Promise<void> => {
    this.isReleased = true;
    // A cancelled recording stays cancelled, even if `release` is called again.
    this.isCancelled ||= cancel;
    if (this.state.phase !== "recording") return;
    this.change({ phase: "stopping" });
    try {
      const { uri, durationMillis } = await this.driver.stop();
      await this.resetAudioMode();
      if (this.isCancelled) return this.end("ضبط لغو شد");
      if (durationMillis < SHORTEST_MS) return this.end("برای ضبط توضیحات، میکروفون را بیشتر نگه دارید.");
      if (!uri) return this.end("فایل صدا آماده نشد. دوباره ضبط کنید.");
      await this.submit(uri);
    } catch {
      await this.resetAudioMode();
      this.end("ضبط صدا متوقف شد. دوباره ضبط کنید.");
    }
  };

  retry = async (): Promise<void> => {
    const { phase, retryUri } = this.state;
    if (this.isDisposed || phase !== "idle" || !retryUri) return;
    this.isCancelled = false;
    await this.submit(retryUri);
  };

  dismissMessage = () => this.changeIdle({ message: "" });
  showHoldHint = () => this.changeIdle({ message: "برای ضبط نگه دارید؛ برای لغو به راست بکشید." });
  discard = () => this.changeIdle({ retryUri: null, message: "" });

  dispose() {
    this.isDisposed = true;
    void this.release(true);
  }

  private async submit(uri: string) {
    this.change({ phase: "processing", message: "", retryUri: uri });
    try {
      await this.driver.onReady(uri);
      this.change({ phase: "idle", retryUri: null });
    } catch {
      this.end("پردازش صدا انجام نشد. صدای ضبط‌شده برای تلاش دوباره حفظ شد.");
    }
  }

  private resetAudioMode = () => this.driver.resetAudioMode().catch(() => {});
  private end = (message = "") => this.change({ phase: "idle", message });

  private changeIdle(change: Partial<ProductVoiceState>) {
    if (this.state.phase === "idle") this.change(change);
  }

  private change(change: Partial<ProductVoiceState>) {
    this.state = { ...this.state, ...change };
    if (!this.isDisposed) this.driver.onChange(this.state);
  }
}

export const createProductVoiceSession = (driver: ProductVoiceDriver) => new ProductVoiceSession(driver);

/** Converts a level in decibels to one from 0 to 1. */
export function productVoiceMeterLevel(metering: number | undefined): number {
  if (metering === undefined || !Number.isFinite(metering)) return 0;
  return Math.min(1, Math.max(0, (metering - QUIETEST_DB) / -QUIETEST_DB));
}
