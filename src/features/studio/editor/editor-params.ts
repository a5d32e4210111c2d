import { useLocalSearchParams } from "expo-router";

/** Another value of one of these is another piece of work. */
const KEY_PARAMS = [
  "sourceProductId",
  "inputAssetId",
  "mode",
  "format",
  "presetId",
  "exampleId",
  "modelId",
  "runId",
] as const;

type EditorParams = Partial<Record<(typeof KEY_PARAMS)[number] | "inputAssetUrl", string>>;

export function decodeParam(value: string | undefined): string {
  if (!value) return "";
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}

export function useEditorKey(businessId: string | null): string {
  const params = useLocalSearchParams<EditorParams>();
  return JSON.stringify([businessId, ...KEY_PARAMS.map((name) => params[name] ?? null)]);
}

/** What the editor was opened with; an empty text for what is missing. */
export function useEditorParams() {
  const params = useLocalSearchParams<EditorParams>();
  const texts = Object.fromEntries(
    KEY_PARAMS.map((name) => [name, decodeParam(params[name]).trim()]),
  ) as Record<(typeof KEY_PARAMS)[number], string>;
  // An address holds escapes of its own.
  return { ...texts, inputAssetUrl: params.inputAssetUrl ?? "" };
}

export type EditorLaunch = ReturnType<typeof useEditorParams>;
