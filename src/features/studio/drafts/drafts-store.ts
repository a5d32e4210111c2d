import AsyncStorage from "@react-native-async-storage/async-storage";
import { create } from "zustand";
import { asRecord } from "@/core/errors";
import { logWarning } from "@/core/log";
import type { StudioImageDraft, StudioSocialDraft, StudioSocialPreferences } from "./draft-records";

const STORAGE_KEY = "studio-drafts-v1";
/** Where a text that can never be read is kept, out of the way of new work. */
const SET_ASIDE_KEY = "studio-drafts-v1-unreadable";

type Drafts = {
  drafts: Record<string, StudioSocialDraft>;
  imageDrafts: Record<string, StudioImageDraft>;
  socialPreferences: Record<string, StudioSocialPreferences>;
};

type StudioDraftStore = Drafts & {
  save: (key: string, draft: StudioSocialDraft) => void;
  discard: (key: string) => void;
  saveImageDraft: (key: string, draft: StudioImageDraft) => void;
  saveSocialPreferences: (businessId: string, preferences: StudioSocialPreferences) => void;
};

/** Unfinished work in the studio, found again after a restart. Every key names its business. */
export const useStudioDraftStore = create<StudioDraftStore>()((set) => ({
  drafts: {},
  imageDrafts: {},
  socialPreferences: {},
  save: (key, draft) => set(({ drafts }) => ({ drafts: { ...drafts, [key]: draft } })),
  discard: (key) =>
    set((state) => {
      if (!(key in state.drafts)) return state;
      const { [key]: _, ...drafts } = state.drafts;
      return { drafts };
    }),
  saveImageDraft: (key, draft) =>
    set(({ imageDrafts }) => ({ imageDrafts: { ...imageDrafts, [key]: draft } })),
  saveSocialPreferences: (businessId, preferences) =>
    set(({ socialPreferences }) => ({
      socialPreferences: { ...socialPreferences, [businessId]: preferences },
    })),
}));

export type StudioDraftHydration = "loading" | "ready" | "failed";

const useHydration = create<{ state: StudioDraftHydration }>()(() => ({ state: "loading" }));

/** Editors open once the drafts have been read. */
export const useStudioDraftHydration = () => useHydration(({ state }) => state);

const partsOf = ({ drafts, imageDrafts, socialPreferences }: Drafts): Drafts => ({
  drafts,
  imageDrafts,
  socialPreferences,
});

let reading: Promise<void> | undefined;

/** Reads the stored drafts, again after a failure. Work begun meanwhile is laid over what was stored. */
export function readStudioDrafts(): Promise<void> {
  reading ??= read().finally(() => {
    reading = undefined;
  });
  return reading;
}

let unreadableText: string | undefined;
let lastWrite: Promise<unknown> = Promise.resolve();

async function read() {
  useHydration.setState({ state: "loading" });
  try {
    await lastWrite;
    const text = await AsyncStorage.getItem(STORAGE_KEY);
    const stored = parseDrafts(text);
    if (!stored) {
      // The first time it may be a passing fault. A second look at the same text would lock the editors for good.
      if (text === null || text !== unreadableText) {
        unreadableText = text ?? undefined;
        throw new Error("stored drafts are not readable");
      }
      await AsyncStorage.setItem(SET_ASIDE_KEY, text);
    }
    const current = useStudioDraftStore.getState();
    useStudioDraftStore.setState({
      drafts: { ...stored?.drafts, ...current.drafts },
      imageDrafts: { ...stored?.imageDrafts, ...current.imageDrafts },
      socialPreferences: { ...stored?.socialPreferences, ...current.socialPreferences },
    });
    useHydration.setState({ state: "ready" });
    write();
  } catch (error) {
    logWarning("Studio drafts could not be read:", error);
    useHydration.setState({ state: "failed" });
  }
}

/** Null for a text that is no record of drafts. */
function parseDrafts(text: string | null): Partial<Drafts> | null {
  if (text === null) return {};
  try {
    return (asRecord(JSON.parse(text)) as Partial<Drafts> | undefined) ?? null;
  } catch {
    return null;
  }
}

/** One after the other, so that the latest state is what stays. Nothing is written over drafts not read yet. */
function write() {
  if (useHydration.getState().state !== "ready") return;
  const text = JSON.stringify(partsOf(useStudioDraftStore.getState()));
  lastWrite = lastWrite
    .then(() => AsyncStorage.setItem(STORAGE_KEY, text))
    .catch((error) => logWarning("Studio drafts could not be stored:", error));
}

useStudioDraftStore.subscribe(write);
void readStudioDrafts();
