/*
 * Picks the note about the practice copy that a user should see, and remembers on the device which
 * notes were seen. `readSeenNotes` supplies the flags that `practiceNoteOf` takes as `seen`, and
 * `markNoteSeen` stores one for later reads. `practiceNoteOf` touches neither storage nor the
 * clock, so the caller passes in both.
 */
import AsyncStorage from "@react-native-async-storage/async-storage";
import type { ShopStartState } from "@/features/shop-start/records";

export type PracticeNote = "welcome" | "published";
export type SeenNotes = Record<PracticeNote, boolean>;

export const PUBLISHED_NOTE_WITHIN_MS = 14 * 86_400_000;

/**
 * The key contains the live business's id, not the practice copy's. A rebuilt copy has a new id, under which notes that
 * the user has dismissed would be shown again.
 */
const keyOf = (note: PracticeNote, liveBusinessId: string) => `practice-note:${note}:${liveBusinessId}`;

export async function readSeenNotes(liveBusinessId: string): Promise<SeenNotes> {
  const isSeen = async (note: PracticeNote) =>
    (await AsyncStorage.getItem(keyOf(note, liveBusinessId))) !== null;
  try {
    const [welcome, published] = await Promise.all([isSeen("welcome"), isSeen("published")]);
    return { welcome, published };
  } catch {
    // If storage can't be read, both notes count as seen, so that a dismissed note doesn't come
    // back.
    return { welcome: true, published: true };
  }
}

export async function markNoteSeen(note: PracticeNote, liveBusinessId: string) {
  await AsyncStorage.setItem(keyOf(note, liveBusinessId), new Date().toISOString()).catch(() => {});
}

export function practiceNoteOf({
  isSandbox,
  hasPractice,
  state,
  seen,
  now,
}: {
  isSandbox: boolean;
  hasPractice: boolean;
  state: ShopStartState | null | undefined;
  seen: SeenNotes;
  now: number;
}): PracticeNote | null {
  if (!state) return null;
  if (isSandbox) return state.stage === "site" && state.products.own > 0 && !seen.welcome ? "welcome" : null;
  if (!hasPractice || state.stage !== "published" || seen.published) return null;
  const { status, finishedAt } = state.publish ?? {};
  // NaN fails both comparisons below, so an unfinished publish or an unreadable date gives no
  // note.
  const age = status === "done" && finishedAt ? now - Date.parse(finishedAt) : Number.NaN;
  // An age of exactly 14 days is already too old.
  return age >= 0 && age < PUBLISHED_NOTE_WITHIN_MS ? "published" : null;
}
