import { useCallback, useEffect, useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from "react";
import { AppState } from "react-native";
import { logWarning } from "@/core/log";
import { currentAdminId } from "@/core/session/auth-store";
import { useBusinessId } from "@/core/session/business-store";
import { Toast } from "../toast";
import { formDraftKey, formDraftStore } from "./form-draft-store";

type FormDraftOptions<Value, Restored> = {
  /** Identifies the form. If null, no draft is stored. */
  scope: string | null;
  value: Value;
  /**
   * Whether changes to `value` are stored. Must be false until the form has been filled with the restored draft, as the
   * unfilled form would otherwise overwrite that draft.
   */
  active: boolean;
  /** If it returns true, no draft is kept, and a stored one is deleted. */
  isEmpty?: (value: Value) => boolean;
  parse?: (stored: unknown) => Restored | null | undefined;
  version?: number;
  maxAgeMs?: number;
  debounceMs?: number;
};

/** Keys of the drafts of open forms. A second form opened with the same key neither restores nor stores a draft. */
const keysInUse = new Set<string>();

type Save = { key: string; value: unknown; version: number; revision: number };

const saveFailed = (error: unknown) => logWarning("[useFormDraft] Failed to save draft:", error);

/**
 * Stores the input of a form on the phone, separately for each business, until the draft is cleared. When the form is
 * opened again, the stored draft is returned as `restored`.
 */
export function useFormDraft<Value, Restored = Value>({
  scope,
  value,
  active,
  isEmpty,
  parse,
  version = 1,
  maxAgeMs,
  debounceMs = 400,
}: FormDraftOptions<Value, Restored>) {
  const businessId = useBusinessId();
  const key = scope ? formDraftKey(scope, businessId) : null;
  const [loaded, setLoaded] = useState<{ key: string; restored: Restored | null; isOwn: boolean } | null>(
    null,
  );
  const [saver] = useState(createSaver);
  const isDiscarded = useRef(false);
  const isReady = key !== null && loaded?.key === key;
  const ownKey = isReady && loaded.isOwn ? key : null;

  // `isEmpty` may depend on more than `value`, so `isBlank` can change while `value` stays the same. For example, the
  // first photo of a new product is being uploaded, or an edit turns out to be saved although the response was lost.
  const isBlank = isEmpty?.(value) ?? false;
  const snapshot = useMemo(() => (isBlank ? null : JSON.stringify(value)), [value, isBlank]);
  const latest = useRef({ parse, snapshot, value });
  useLayoutEffect(() => {
    latest.current = { parse, snapshot, value };
  });

  useEffect(() => {
    if (key === null) return;
    if (keysInUse.has(key)) return setLoaded({ key, restored: null, isOwn: false });
    keysInUse.add(key);
    let isWanted = true;
    const finish = (restored: Restored | null) => {
      if (isWanted) setLoaded({ key, restored, isOwn: true });
    };
    formDraftStore.read(key, { version, maxAgeMs }).then(
      (stored) => finish(stored === null ? null : restore(stored, latest.current.parse)),
      (error) => {
        logWarning("[useFormDraft] Failed to read draft:", error);
        finish(null);
      },
    );
    return () => {
      isWanted = false;
      keysInUse.delete(key);
    };
  }, [key, version, maxAgeMs]);

  useEffect(() => {
    if (ownKey === null || !active || isDiscarded.current || saver.isLast(ownKey, snapshot)) return;
    const revision = formDraftStore.revisionFor(ownKey);
    const kept = snapshot === null ? null : latest.current.value;
    saver.schedule({ key: ownKey, value: kept, version, revision }, snapshot, debounceMs);
  }, [saver, ownKey, active, snapshot, version, debounceMs]);

  // When the key changes, or the form unmounts, write the pending save immediately, under the key it was made for.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when the key changes
  useEffect(() => () => saver.flush(), [saver, key]);
  useEffect(() => {
    const listener = AppState.addEventListener("change", (state) => {
      if (state !== "active") saver.flush();
    });
    return () => listener.remove();
  }, [saver]);

  const clear = useCallback(async () => {
    saver.drop();
    if (ownKey === null) return;
    saver.setLast(ownKey, latest.current.snapshot);
    await formDraftStore
      .clear(ownKey)
      .catch((error) => logWarning("[useFormDraft] Failed to clear draft:", error));
  }, [saver, ownKey]);

  const writeNow = useCallback(
    async (next: Value) => {
      if (ownKey === null || isDiscarded.current) return;
      saver.drop();
      saver.setLast(ownKey, JSON.stringify(next));
      const revision = formDraftStore.revisionFor(ownKey);
      await formDraftStore.write(ownKey, next, { version, revision }).catch(saveFailed);
    },
    [saver, ownKey, version],
  );

  return {
    status: isReady ? ("ready" as const) : ("loading" as const),
    restored: isReady ? loaded.restored : null,
    clear,
    /**
     * Deletes the draft, and stores no changes from then on. For a form that is left without saving, or whose new
     * record is about to be sent.
     */
    discard: () => {
      isDiscarded.current = true;
      return clear();
    },
    writeNow,
  };
}

const HALF_A_DAY_MS = 12 * 3_600_000;

type NewRecordDraftOptions<Value> = Pick<FormDraftOptions<Value, Value>, "scope" | "value"> & {
  isEmpty: boolean;
  /** Must fill the form with the stored draft, for example after the app was killed. */
  onRestored: (value: Value) => void;
};

/** For a new record. Clear the draft before sending the record: if restored later, it could create the record twice. */
export function useNewRecordDraft<Value>(options: NewRecordDraftOptions<Value>) {
  const { scope, value, isEmpty, onRestored } = options;
  // Each user has their own draft: the next user of the phone may have other permissions.
  const [userId] = useState(currentAdminId);
  const [isFilled, setIsFilled] = useState(false);
  const draft = useFormDraft({
    scope: scope && `${scope}:${userId}`,
    value,
    active: isFilled,
    isEmpty: () => isEmpty,
    maxAgeMs: HALF_A_DAY_MS,
  });
  const { status, restored } = draft;
  const fill = useEffectEvent(onRestored);
  useEffect(() => {
    if (isFilled || status !== "ready") return;
    setIsFilled(true);
    if (restored) fill(restored);
  }, [isFilled, status, restored]);
  return draft;
}

/** Tells the user why a form that they have just opened is already filled. */
export const showDraftRestored = () =>
  Toast.show({
    type: "info",
    text1: "پیش‌نویس قبلی بازیابی شد",
    text2: "اطلاعاتی که دفعه قبل وارد کرده بودید سر جایش است.",
  });

function restore<Restored>(stored: unknown, parse?: (stored: unknown) => Restored | null | undefined) {
  if (!parse) return stored as Restored;
  try {
    return parse(stored) ?? null;
  } catch {
    return null;
  }
}

/** Debounces saves: holds only the latest one until the user pauses. */
function createSaver() {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let pending: Save | null = null;
  let last: { key: string; snapshot: string | null } | null = null;

  const drop = () => {
    clearTimeout(timer);
    const dropped = pending;
    pending = null;
    return dropped;
  };
  const flush = () => {
    const save = drop();
    if (save) formDraftStore.write(save.key, save.value, save).catch(saveFailed);
  };
  const setLast = (key: string, snapshot: string | null) => {
    last = { key, snapshot };
  };
  return {
    drop,
    flush,
    setLast,
    isLast: (key: string, snapshot: string | null) => last?.key === key && last.snapshot === snapshot,
    schedule(save: Save, snapshot: string | null, delay: number) {
      setLast(save.key, snapshot);
      clearTimeout(timer);
      pending = save;
      timer = setTimeout(flush, delay);
    },
  };
}
