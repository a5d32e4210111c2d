import AsyncStorage from "@react-native-async-storage/async-storage";
import { asRecord } from "@/core/errors";

export type FormDraftStorage = {
  getItem: (key: string) => Promise<string | null>;
  setItem: (key: string, text: string) => Promise<void>;
  removeItem: (key: string) => Promise<void>;
};

export type FormDraftRecord = { version: number; savedAt: number; value: unknown };

export const formDraftKey = (scope: string, businessId: string | null) =>
  `form-draft:${businessId ?? "default"}:${scope}`;

/** Stores drafts of unfinished forms on the phone. Calls for the same draft run one after another, in call order. */
export function createFormDraftStore(storage: FormDraftStorage) {
  const revisions = new Map<string, number>();
  const lastTurns = new Map<string, Promise<unknown>>();
  const revisionFor = (key: string) => revisions.get(key) ?? 0;

  function inTurn<Result>(key: string, run: () => Promise<Result>): Promise<Result> {
    const turn = (lastTurns.get(key) ?? Promise.resolve()).then(run, run);
    const leave = () => {
      if (lastTurns.get(key) === turn) lastTurns.delete(key);
    };
    lastTurns.set(key, turn);
    turn.then(leave, leave);
    return turn;
  }

  return {
    revisionFor,

    read: (key: string, { version, maxAgeMs }: { version: number; maxAgeMs?: number }): Promise<unknown> =>
      inTurn(key, async () => {
        const text = await storage.getItem(key);
        if (text === null) return null;
        const record = parseRecord(text);
        const isFresh = maxAgeMs === undefined || Date.now() - Number(record?.savedAt) <= maxAgeMs;
        if (record?.version === version && isFresh) return record.value ?? null;
        await storage.removeItem(key);
        return null;
      }),

    /**
     * `revision` is what `revisionFor` returned when the save was scheduled. If the draft has been cleared since then,
     * nothing is stored.
     */
    write(
      key: string,
      value: unknown,
      { version, revision }: { version: number; revision: number },
    ): Promise<"stored" | "removed" | "stale"> {
      const record: FormDraftRecord = { version, savedAt: Date.now(), value };
      const text = value === null ? null : JSON.stringify(record);
      return inTurn(key, async () => {
        if (revisionFor(key) !== revision) return "stale";
        if (text === null) {
          await storage.removeItem(key);
          return "removed";
        }
        await storage.setItem(key, text);
        return "stored";
      });
    },

    clear(key: string): Promise<void> {
      revisions.set(key, revisionFor(key) + 1);
      return inTurn(key, () => storage.removeItem(key));
    },
  };
}

function parseRecord(text: string): Partial<FormDraftRecord> | undefined {
  try {
    return asRecord(JSON.parse(text));
  } catch {
    return undefined;
  }
}

export const formDraftStore = createFormDraftStore(AsyncStorage);
