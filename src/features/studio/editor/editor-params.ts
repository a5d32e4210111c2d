import { useLocalSearchParams } from "expo-router";

/** Route parameters that identify the work in the editor. If one of them changes, the editor remounts. */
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

/** Returns the route parameters that the editor was opened with. Missing ones are empty strings. */
export function useEditorParams() {
  const params = useLocalSearchParams<EditorParams>();
  const texts = Object.fromEntries(
    KEY_PARAMS.map((name) => [name, decodeParam(params[name]).trim()]),
  ) as Record<(typeof KEY_PARAMS)[number], string>;
  // Do not pass `inputAssetUrl` to `decodeParam`, which would also decode the URL's own percent-escapes.
  return { ...texts, inputAssetUrl: params.inputAssetUrl ?? "" };
}

export type EditorLaunch = ReturnType<typeof useEditorParams>;
