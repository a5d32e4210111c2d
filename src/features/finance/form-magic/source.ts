/** A page of a document, as a JPEG file on the phone. */
export interface FormMagicPage {
  /** Stays the same when the page is rotated. `uri` changes, because the rotated page is saved as a new file. */
  key: string;
  uri: string;
  width: number;
  height: number;
  mimeType: string;
  fileName: string;
}

export type FormMagicSource =
  { kind: "VOICE"; uri: string; durationMs: number } | { kind: "PHOTO"; images: FormMagicPage[] };

export const pagesOf = (source: FormMagicSource | null): FormMagicPage[] =>
  source?.kind === "PHOTO" ? source.images : [];
