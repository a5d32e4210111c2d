import AsyncStorage from "@react-native-async-storage/async-storage";
import { create } from "zustand";
import { asRecord } from "@/core/errors";
import { logWarning } from "@/core/log";
import type { StudioImageDraft, StudioSocialDraft, StudioSocialPreferences } from "./draft-records";

const STORAGE_KEY = "studio-drafts-v1";
/** Unreadable drafts are moved to this key, so that new ones can be stored. */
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

/** Drafts of the studio, restored after a restart. Every key contains the id of its business. */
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

/** Tells whether the stored drafts have been read. Editors open only once this is "ready". */
export const useStudioDraftHydration = () => useHydration(({ state }) => state);

const partsOf = ({ drafts, imageDrafts, socialPreferences }: Drafts): Drafts => ({
  drafts,
  imageDrafts,
  socialPreferences,
});

let reading: Promise<void> | undefined;

/** Reads the stored drafts; call it again after a failure. Drafts saved in the meantime override stored ones. */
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
      // Fail the first time, because the error may be temporary. If a retry reads the same text, set the text aside,
      // because the editors would otherwise stay locked forever.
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

/** Returns null if the text is not the JSON of an object. */
function parseDrafts(text: string | null): Partial<Drafts> | null {
  if (text === null) return {};
  try {
    return (asRecord(JSON.parse(text)) as Partial<Drafts> | undefined) ?? null;
  } catch {
    return null;
  }
}

/**
 * Stores all drafts. Writes run one after the other, so that the latest state is stored last. Before the stored drafts
 * have been read, this is a no-op, because it would overwrite them.
 */
function write() {
  if (useHydration.getState().state !== "ready") return;
  const text = JSON.stringify(partsOf(useStudioDraftStore.getState()));
  lastWrite = lastWrite
    .then(() => AsyncStorage.setItem(STORAGE_KEY, text))
    .catch((error) => logWarning("Studio drafts could not be stored:", error));
}

useStudioDraftStore.subscribe(write);
void readStudioDrafts();
