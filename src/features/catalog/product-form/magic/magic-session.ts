import { getUserFacingErrorMessage } from "@/core/errors";
import {
  isProductMagicContextCurrent,
  type ProductMagicContext,
  productMagicOwnerKey,
} from "../../magic/context";
import { hydrateMagicInventory } from "../../magic/hydrate-inventory";
import { applyMagicReview } from "../../magic/review/apply-review";
import { buildMagicReview } from "../../magic/review/build-review";
import type {
  MagicFormState,
  MagicReview,
  MagicReviewLookups,
  MagicReviewRow,
  ProductMagicSuggestion,
} from "../../magic/review/types";
import type { ProductMagicLookupSource, ProductMagicWebSource } from "../../magic/source-blocks";
import type { BranchStock } from "../branch-stock";
import { withLoadedStock } from "./form-state";

export type MagicReply = {
  suggested?: ProductMagicSuggestion;
  meta?: { lookupSource?: ProductMagicLookupSource | null; webSources?: ProductMagicWebSource[] | null };
};

/** The form that proposals are made for, always as it is at that moment. */
export type MagicForm = {
  state: MagicFormState;
  context: ProductMagicContext;
  readLookups: () => MagicReviewLookups;
  isSaving: boolean;
  isUploading: boolean;
  complete: (state: MagicFormState, voiceUri: string | undefined, signal: AbortSignal) => Promise<MagicReply>;
  reloadPresets: () => Promise<MagicReviewLookups["presets"]>;
  /** Takes out what the user may not change. */
  withoutLocked: (review: MagicReview) => MagicReview;
  /** The server's reply about one branch. */
  loadBranch: (branchId: number) => Promise<BranchStock>;
  write: (change: { before: MagicFormState; next: MagicFormState; rows: MagicReviewRow[] }) => void;
};

/** A proposal that waits for the user. */
export type HeldReview = {
  review: MagicReview;
  context: ProductMagicContext;
  source?: ProductMagicLookupSource;
  webSources: ProductMagicWebSource[];
  selectedIds: string[];
  errors: string[];
  /** What the changes would take away: the user has not agreed to that yet. */
  destructiveLabels: string[];
};

export type MagicState = {
  phase: "idle" | "running" | "applying";
  held: HeldReview | null;
  isReviewOpen: boolean;
  /** Why a run came to nothing. */
  notice: string;
};

export const NO_MAGIC: MagicState = { phase: "idle", held: null, isReviewOpen: false, notice: "" };

/**
 * Asks for proposals and brings accepted ones into the form. The user goes on typing meanwhile: after every wait the
 * form is looked at anew, and a proposal for another name, product or business changes nothing.
 */
export class MagicSession {
  private state = NO_MAGIC;
  private run: AbortController | undefined;
  private isGone = false;

  constructor(
    private readonly form: () => MagicForm,
    private readonly publish: (state: MagicState) => void,
  ) {}

  /** Fails when it cannot begin or the server gives nothing, so that a voice note is kept for another try. */
  start = async (voiceUri?: string): Promise<void> => {
    const { state, context, isSaving, isUploading, complete } = this.form();
    if (this.state.phase !== "idle" || isSaving) throw new Error("ابتدا صبر کنید عملیات فعلی تمام شود");
    if (isUploading) throw new Error("ابتدا صبر کنید آپلود تصویر کامل شود");
    if (!voiceUri && !hasMagicMaterial(context, state)) return;
    const run = new AbortController();
    this.run = run;
    this.change({ phase: "running", notice: "" });
    const isCurrent = () => !run.signal.aborted && this.isCurrent(context);
    try {
      const { suggested = {}, meta } = await complete(state, voiceUri, run.signal);
      if (!isCurrent()) return;
      const lookups = await this.lookupsFor(suggested);
      if (!isCurrent()) return;
      const review = this.form().withoutLocked(buildMagicReview(suggested, state, lookups));
      this.change({
        isReviewOpen: true,
        held: {
          review,
          context,
          source: meta?.lookupSource ?? undefined,
          webSources: meta?.webSources ?? [],
          selectedIds: review.selectedIds,
          errors: [],
          destructiveLabels: [],
        },
      });
    } catch (error) {
      if (isCurrent()) throw error;
      const isSameProduct = productMagicOwnerKey(context) === productMagicOwnerKey(this.form().context);
      if (!this.isGone && isSameProduct) {
        this.change({ notice: "نام یا بارکد تغییر کرد؛ جادو را دوباره اجرا کنید." });
      }
    } finally {
      if (this.run === run) {
        this.run = undefined;
        this.change({ phase: "idle" });
      }
    }
  };

  apply = async ({ isConfirmed = false } = {}): Promise<void> => {
    const { held, phase } = this.state;
    if (!held || phase !== "idle" || !this.isCurrent(held.context)) return;
    const { review, selectedIds, context } = held;
    const before = this.form();
    const { state: next, errors, destructiveLabels } = applyMagicReview(review, selectedIds, before.state);
    const mustAsk = destructiveLabels.length > 0 && !isConfirmed;
    this.changeHeld({ errors, destructiveLabels: mustAsk ? destructiveLabels : [] });
    if (errors.length > 0 || mustAsk) return;

    this.change({ phase: "applying" });
    try {
      const loaded = await hydrateMagicInventory({
        next,
        current: before.state,
        productId: context.productId,
        loadBranch: before.loadBranch,
      });
      if (!this.isCurrent(context)) return;
      // The user may have gone on typing while the stock was read.
      const { state: current, write } = this.form();
      const result = applyMagicReview(review, selectedIds, current);
      this.changeHeld({ errors: result.errors });
      if (result.errors.length > 0) return;
      const rows = review.rows.filter(({ id }) => selectedIds.includes(id));
      write({ before: current, next: withLoadedStock(result.state, loaded, rows), rows });
      this.drop();
    } catch (error) {
      if (this.isCurrent(context))
        this.changeHeld({ errors: [getUserFacingErrorMessage(error, "خطا در ذخیره محصول")] });
    } finally {
      this.change({ phase: "idle" });
    }
  };

  select = (selectedIds: string[]) => this.changeHeld({ selectedIds, errors: [] });
  showReview = (isReviewOpen: boolean) => this.change({ isReviewOpen });
  keepAsItIs = () => this.changeHeld({ destructiveLabels: [] });
  drop = () => this.change({ held: null, isReviewOpen: false });

  /** The form is on the screen. */
  enter() {
    this.isGone = false;
  }

  leave() {
    this.isGone = true;
    this.run?.abort();
  }

  private isCurrent(context: ProductMagicContext): boolean {
    return !this.isGone && isProductMagicContextCurrent(context, this.form().context);
  }

  /** A preset that was made since the form opened is not among its lists yet. */
  private async lookupsFor({ presetId }: ProductMagicSuggestion): Promise<MagicReviewLookups> {
    const { readLookups, reloadPresets } = this.form();
    const lookups = readLookups();
    const isKnown = typeof presetId !== "number" || lookups.presets.some(({ id }) => id === presetId);
    return isKnown ? lookups : { ...lookups, presets: await reloadPresets() };
  }

  private change(change: Partial<MagicState>) {
    this.state = { ...this.state, ...change };
    if (!this.isGone) this.publish(this.state);
  }

  private changeHeld(change: Partial<HeldReview>) {
    const { held } = this.state;
    if (held) this.change({ held: { ...held, ...change } });
  }
}

/** Whether there is anything to go by without a voice note. */
export const hasMagicMaterial = ({ identityKey }: ProductMagicContext, { images }: MagicFormState) =>
  identityKey !== null || images.length > 0;
