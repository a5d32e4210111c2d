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

/** A snapshot of the form that the proposals are for. The session takes a new one whenever it needs current values. */
export type MagicForm = {
  state: MagicFormState;
  context: ProductMagicContext;
  readLookups: () => MagicReviewLookups;
  isSaving: boolean;
  isUploading: boolean;
  complete: (state: MagicFormState, voiceUri: string | undefined, signal: AbortSignal) => Promise<MagicReply>;
  reloadPresets: () => Promise<MagicReviewLookups["presets"]>;
  /** Removes the proposals that the user may not apply. */
  withoutLocked: (review: MagicReview) => MagicReview;
  /** Fetches the product's stock in one branch. */
  loadBranch: (branchId: number) => Promise<BranchStock>;
  write: (change: { before: MagicFormState; next: MagicFormState; rows: MagicReviewRow[] }) => void;
};

/** Proposals that the user has not accepted or discarded yet. */
export type HeldReview = {
  review: MagicReview;
  context: ProductMagicContext;
  source?: ProductMagicLookupSource;
  webSources: ProductMagicWebSource[];
  selectedIds: string[];
  errors: string[];
  /** What the selected changes would remove, if the user still has to confirm that; otherwise empty. */
  destructiveLabels: string[];
};

export type MagicState = {
  phase: "idle" | "running" | "applying";
  held: HeldReview | null;
  isReviewOpen: boolean;
  /** Tells the user why the last run had no result; empty for no message. */
  notice: string;
};

export const NO_MAGIC: MagicState = { phase: "idle", held: null, isReviewOpen: false, notice: "" };
const CHANGED = "نام یا بارکد تغییر کرد؛ جادو را دوباره اجرا کنید.";

/**
 * Requests proposals and applies the accepted ones to the form. The user can keep typing meanwhile, so the form is read
 * again after every `await`, and proposals for another name, barcode, product or business are not applied.
 */
export class MagicSession {
  private state = NO_MAGIC;
  private run: AbortController | undefined;
  private isGone = false;

  constructor(
    private readonly form: () => MagicForm,
    private readonly publish: (state: MagicState) => void,
  ) {}

  /**
   * Rejects if another operation is in progress, the request fails, or the name or barcode has changed meanwhile, so
   * that the voice note is kept for a retry.
   */
  start = async (voiceUri?: string): Promise<void> => {
    const { state, context, isSaving, isUploading, complete } = this.form();
    if (this.state.phase !== "idle" || isSaving) throw new Error("ابتدا صبر کنید عملیات فعلی تمام شود");
    if (isUploading) throw new Error("ابتدا صبر کنید آپلود تصویر کامل شود");
    if (!voiceUri && !hasMagicMaterial(context, state)) return;
    const run = new AbortController();
    this.run = run;
    this.change({ phase: "running", notice: "" });
    const isCurrent = () => !run.signal.aborted && this.isCurrent(context);
    const checkIsCurrent = () => {
      if (!isCurrent()) throw new Error(CHANGED);
    };
    try {
      const { suggested = {}, meta } = await complete(state, voiceUri, run.signal);
      checkIsCurrent();
      const lookups = await this.lookupsFor(suggested);
      checkIsCurrent();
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
      const isSameProduct = productMagicOwnerKey(context) === productMagicOwnerKey(this.form().context);
      if (isSameProduct && !isCurrent()) this.change({ notice: CHANGED });
      throw error;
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
      // Read the form again, because the user may have kept typing while the stock was loading.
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

  /** Call on mount, and `leave` on unmount. */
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

  /** Reloads the presets if the proposed one is unknown, as it may have been created after the form was opened. */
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

/** Whether proposals can be made without a voice note, from a name, a barcode or an image. */
export const hasMagicMaterial = ({ identityKey }: ProductMagicContext, { images }: MagicFormState) =>
  identityKey !== null || images.length > 0;
