import { isCancelledError } from "@tanstack/react-query";
import { haptic, withSelection } from "@/ui/haptic";
import { FAST_OVERLAY_TIMING } from "@/ui/theme/motion";
import { Toast } from "@/ui/toast";
import { type FormMagicOption, type FormMagicPick, type FormMagicPlan, planSummary } from "./plan";
import type { FormMagicCheck, FormMagicResult } from "./reply";
import { FORM_MAGIC_FAILED, type FormMagicRequest } from "./request";
import { type FormMagicPage, type FormMagicSource, pagesOf } from "./source";
import { FORM_MAGIC_LIMITS, type FormMagicTarget } from "./targets";

/** The form that is to be filled. */
export interface FormMagicHost<Target extends FormMagicTarget> {
  target: Target;
  disabled?: boolean;
  /** Returns what the service has to know about the form, such as its branch. Called when the request is sent. */
  getContext: () => Record<string, unknown>;
  /**
   * Fills the form with the values in the response. The returned `undo` restores the previous values. A form that has
   * to look something up first must check `signal` before it writes, because the user may have cancelled meanwhile and
   * be typing.
   */
  apply: (result: FormMagicResult<Target>, signal: AbortSignal) => AppliedPlan | Promise<AppliedPlan>;
  pick: (pick: FormMagicPick) => void;
}

export type AppliedPlan = { plan: FormMagicPlan; undo: () => void };

/** During "switching", the next dialog waits for the closing animation of the previous one. */
export type FormMagicPhase = "idle" | "choose" | "record" | "photo" | "confirm" | "processing" | "switching";

/** What the last voice note or photos changed in the form. */
export interface FormMagicOutcome {
  summary: string;
  plan: FormMagicPlan;
  checks: FormMagicCheck[];
  source: FormMagicSource;
  transcript: string | null | undefined;
  undo: () => void;
  /** The keys of the review items for which the user has picked an option. */
  resolved: ReadonlySet<string>;
}

export interface FormMagicState {
  phase: FormMagicPhase;
  source: FormMagicSource | null;
  error: string | null;
  /** True while a picked photo is being scaled down for sending. */
  preparing: boolean;
  session: FormMagicOutcome | null;
}

export const MAGIC_AT_REST: FormMagicState = {
  phase: "idle",
  source: null,
  error: null,
  preparing: false,
  session: null,
};

const SWITCH_MS = FAST_OVERLAY_TIMING.exit + 40;

type Picture = { uri: string; width?: number; height?: number };

/** The request and the image functions, which tests replace. */
interface Tools<Target extends FormMagicTarget> {
  request: (request: FormMagicRequest) => Promise<FormMagicResult<Target>>;
  prepareImage: (picture: Picture) => Promise<FormMagicPage>;
  rotateImage: (page: FormMagicPage) => Promise<FormMagicPage>;
}

/** The steps from the tap on the magic button to the filled form, one dialog at a time. */
export class FormMagicFlow<Target extends FormMagicTarget> {
  private state = MAGIC_AT_REST;
  private running: AbortController | null = null;
  private switching: ReturnType<typeof setTimeout> | undefined;
  /** Rotations of pages run one after the other, so that two quick taps turn a page by 180 degrees. */
  private turning: Promise<void> = Promise.resolve();

  constructor(
    private readonly host: () => FormMagicHost<Target>,
    private readonly tools: Tools<Target>,
    private readonly publish: (state: FormMagicState) => void,
  ) {}

  open = () => {
    if (this.host().disabled || this.running) return;
    haptic.impact();
    this.set({ error: null });
    this.goTo(pagesOf(this.state.source).length > 0 ? "confirm" : "choose");
  };

  close = () => {
    this.set({ source: null, error: null });
    this.goTo("idle");
  };

  chooseVoice = () => {
    this.set({ source: null });
    this.goTo("record");
  };

  choosePhoto = () => this.goTo("photo");

  onRecorded = (uri: string, durationMs: number) => {
    this.set({ error: null, source: { kind: "VOICE", uri, durationMs } });
    this.goTo("confirm");
  };

  onPhotoPicked = async (picture: Picture) => {
    this.set({ preparing: true });
    try {
      const page = await this.tools.prepareImage(picture);
      if (!page.uri) return;
      const images = [...pagesOf(this.state.source), page].slice(0, FORM_MAGIC_LIMITS.maxImages);
      this.set({ error: null, source: { kind: "PHOTO", images } });
      this.goTo("confirm");
    } catch {
      Toast.show({ type: "error", text1: "آماده‌سازی عکس انجام نشد", text2: "عکس دیگری انتخاب کنید" });
    } finally {
      this.set({ preparing: false });
    }
  };

  onPhotoPickerClosed = () => {
    if (this.state.phase === "photo") this.show("idle");
  };

  addPage = () => {
    if (pagesOf(this.state.source).length < FORM_MAGIC_LIMITS.maxImages) this.goTo("photo");
  };

  removePage = (position: number) => {
    haptic.selection();
    if (this.state.source?.kind !== "PHOTO") return;
    const images = this.state.source.images.filter((_, index) => index !== position);
    this.set({ source: images.length > 0 ? { kind: "PHOTO", images } : null });
  };

  rotatePage = (position: number) => {
    haptic.selection();
    const key = pagesOf(this.state.source)[position]?.key;
    if (key) this.turning = this.turning.then(() => this.turn(key));
    return this.turning;
  };

  retake = () => {
    const next = this.state.source?.kind === "PHOTO" ? "photo" : "record";
    this.set({ source: null, error: null });
    this.goTo(next);
  };

  send = async () => {
    const { source } = this.state;
    if (!source || this.running || (source.kind === "PHOTO" && source.images.length === 0)) return;
    haptic.impact();
    const run = new AbortController();
    this.running = run;
    this.set({ error: null });
    this.show("processing");
    try {
      const session = await this.read(source, run.signal);
      // The user has cancelled, and is already back at the confirm dialog or has closed the form.
      if (!session) return;
      this.set({ session, source: null });
      this.show("idle");
      if (session.plan.filled.length > 0) haptic.success();
      else haptic.warning();
    } catch (error) {
      if (run.signal.aborted) return;
      if (!isCancellation(error)) {
        haptic.error();
        this.set({ error: messageOf(error) });
      }
      this.show("confirm");
    } finally {
      if (this.running === run) this.running = null;
    }
  };

  cancelProcessing = () => {
    haptic.selection();
    this.abort();
    this.show("confirm");
  };

  undo = () => {
    const { session } = this.state;
    if (!session) return;
    haptic.warning();
    session.undo();
    this.set({ session: null });
    Toast.show({ type: "info", text1: "فرم به حالت پیش از پرکردن جادویی برگشت" });
  };

  dismissSession = withSelection(() => this.set({ session: null }));

  pickOption = (key: string, option: FormMagicOption) => {
    haptic.selection();
    this.host().pick(option.value);
    const { session } = this.state;
    if (session) this.set({ session: { ...session, resolved: new Set([...session.resolved, key]) } });
  };

  /** Must be called when the form closes, to cancel a request in flight. */
  leave() {
    clearTimeout(this.switching);
    this.abort();
  }

  /** Sends the source and fills the form with the response. Returns null, with the form unchanged, if cancelled. */
  private async read(held: FormMagicSource, signal: AbortSignal): Promise<FormMagicOutcome | null> {
    await this.turning;
    if (signal.aborted) return null;
    const source = this.state.source ?? held;
    const result = await this.tools.request({ source, context: this.host().getContext(), signal });
    if (signal.aborted) return null;
    const { plan, undo } = await this.host().apply(result, signal);
    if (signal.aborted) {
      undo();
      return null;
    }
    const { checks, source: read } = result;
    const summary = planSummary(plan);
    return { summary, plan, checks, source, transcript: read.transcript, undo, resolved: new Set() };
  }

  private async turn(key: string) {
    const page = pagesOf(this.state.source).find((one) => one.key === key);
    if (!page) return;
    try {
      const turned = await this.tools.rotateImage(page);
      const { source } = this.state;
      if (source?.kind !== "PHOTO") return;
      this.set({
        source: { ...source, images: source.images.map((one) => (one.key === key ? turned : one)) },
      });
    } catch {
      Toast.show({ type: "error", text1: "چرخاندن عکس انجام نشد" });
    }
  }

  private abort() {
    this.running?.abort();
    this.running = null;
  }

  private set(changes: Partial<FormMagicState>) {
    this.state = { ...this.state, ...changes };
    this.publish(this.state);
  }

  private show(phase: FormMagicPhase) {
    clearTimeout(this.switching);
    this.set({ phase });
  }

  /** Switches to the phase. Its dialog opens only after the current one, if any, has closed. */
  private goTo(phase: FormMagicPhase) {
    const { phase: current } = this.state;
    if (phase === "idle" || current === "idle" || current === "processing") {
      this.show(phase);
      return;
    }
    this.show("switching");
    this.switching = setTimeout(() => this.set({ phase }), SWITCH_MS);
  }
}

/** A malformed response causes a `TypeError`, whose technical message must not be shown to the user. */
const messageOf = (error: unknown) =>
  (error instanceof Error && !(error instanceof TypeError) && error.message) || FORM_MAGIC_FAILED;

const isCancellation = (error: unknown) =>
  isCancelledError(error) || (error instanceof Error && error.name === "AbortError");
