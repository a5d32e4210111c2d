type Titled = { title: string };

export type ChoiceBlockProps = Titled & {
  options: { value: string; label: string; description?: string }[];
  multiple?: boolean;
  submitLabel?: string;
  skipLabel?: string;
  pendingHint?: string;
};

export type FormBlockField = {
  name: string;
  /** An unknown type is shown as a single-line text field. */
  type: string;
  label: string;
  required?: boolean;
  options?: { value: unknown; label: string }[];
  value?: unknown;
  placeholder?: string;
  hint?: string;
  maxLength?: number;
  /** For a city: the name of the field that contains its province. */
  provinceField?: string;
};

export type FormBlockProps = Titled & {
  description?: string;
  fields: FormBlockField[];
  submitLabel: string;
  skipLabel?: string;
  /** The user's input is discarded whenever the sheet closes. */
  secure?: boolean;
};

/** Any other fields are only for the server; they are sent back unchanged with the row. */
export type ProductDraft = {
  id: string | number;
  name?: string | null;
  price: number | null;
  stock: number | null;
  imageUrl?: string;
  categoryName?: string;
  [field: string]: unknown;
};

export type ProductDraftsBlockProps = Titled & {
  drafts: ProductDraft[];
  /** The maximum number of rows. */
  remaining: number;
  currencyLabel: string;
  submitLabel: string;
  skipLabel?: string;
};

export type PaletteOption = {
  value: string;
  label: string;
  primary: string;
  secondary: string;
  tones?: string[];
  fromLogo?: boolean;
  suggested?: boolean;
};

export type PaletteBlockProps = Titled & {
  options: PaletteOption[];
  submitLabel: string;
  pendingHint?: string;
};

export type GalleryDesign = {
  id: string | number;
  name: string;
  description?: string;
  layoutRef: string;
  previewImage?: string;
  colors: { primary: string; secondary: string; background: string };
  sections: string[];
};

export type DesignGalleryBlockProps = Titled & { designs: GalleryDesign[]; pageId?: number };

export type SitePreviewBlockProps = Titled & {
  designName: string;
  layoutRef: string;
  pageId: number;
  previewBaseUrl: string;
  revision?: string | number;
  acceptLabel: string;
  otherLabel: string;
};

export type UploadBlockProps = Titled & {
  hint?: string;
  maxFiles: number;
  submitLabel: string;
  skipLabel?: string;
};

export type FinishBlockProps = Titled & {
  message: string;
  url: string;
  nextSteps: { value: string; label: string }[];
  nextGoals?: { code: string; label: string }[];
};
