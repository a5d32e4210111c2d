export const STUDIO_OPERATION_LABELS = {
  REMOVE_BG: "حذف پس‌زمینه",
  PRODUCT_STAGING: "استیج محصول",
  BANNER_SLIDER: "بنر / اسلایدر",
  SOCIAL_CONTENT: "پست و استوری",
  VIRTUAL_MODEL: "مدل مجازی",
  GHOST_MANNEQUIN: "مانکن",
} as const;

export type StudioOperationType = keyof typeof STUDIO_OPERATION_LABELS;

export type StudioSocialFormat = "POST" | "STORY";

/** The operations that this app can start. */
export const MOBILE_STUDIO_OPERATION_TYPES = [
  "REMOVE_BG",
  "PRODUCT_STAGING",
  "BANNER_SLIDER",
  "SOCIAL_CONTENT",
  "VIRTUAL_MODEL",
] as const satisfies readonly StudioOperationType[];

export type MobileStudioOperationType = (typeof MOBILE_STUDIO_OPERATION_TYPES)[number];

/**
 * Width to height. In the step-by-step flow, a banner gets the ratio closest to its sample's own, unless the user
 * chooses another. Of two equally close ones, it gets the earlier in this list.
 */
export const STUDIO_ASPECT_RATIO_OPTIONS = ["1:1", "2:3", "3:2", "3:1", "4:5", "9:16", "16:9"] as const;

/** A sample that the user can choose as a template for the picture. */
export type StudioExampleCard = {
  /** Sent as the run's `referenceAssetId`, except for built-in samples (see `source`). */
  id: string;
  name: string;
  previewUrl: string | null;
  width: number;
  height: number;
  aspectRatio: string | null;
  tags: string[];
  /** A "SEEDED" sample is built in and never sent as a reference. */
  source: string;
  prompt: string | null;
};

export type StudioOperation = {
  operationType: StudioOperationType;
  /** Whether the server allows the operation for this business. */
  enabled: boolean;
  availability: "AVAILABLE" | "COMING_SOON";
  /** How long a run usually takes. */
  estimatedSeconds: number | null;
  exampleCards: StudioExampleCard[];
};

export const isStudioOperationUsable = ({ enabled, availability }: StudioOperation): boolean =>
  enabled && availability === "AVAILABLE";

export const STUDIO_RAIL_ORDER: readonly StudioOperationType[] = [
  "SOCIAL_CONTENT",
  "BANNER_SLIDER",
  "PRODUCT_STAGING",
  "REMOVE_BG",
  "GHOST_MANNEQUIN",
  "VIRTUAL_MODEL",
];

/** The id of the choice "no sample", with which the user describes the picture instead. */
export const STUDIO_NO_SAMPLE_ID = "__no_sample__";

export const PRODUCT_STAGING_COLOR_OPTIONS = [
  { value: "NONE", label: "بدون رنگ" },
  { value: "#ffffff", label: "سفید" },
  { value: "#f5f5f5", label: "خاکستری روشن" },
  { value: "#fef3c7", label: "کرم" },
  { value: "#dbeafe", label: "آبی روشن" },
  { value: "#111827", label: "مشکی" },
] as const;

/** The choices from which a run is built. The free editor and some step-by-step flows set them. */
export type StudioEditorOptions = {
  removeBgMode: "transparent" | "white";
  /** Whether the user describes the scene or follows a sample. */
  productBackgroundMode: "prompt" | "example";
  selectedProductExampleId: string;
  productBackgroundPrompt: string;
  productBackgroundColor: (typeof PRODUCT_STAGING_COLOR_OPTIONS)[number]["value"];
  selectedBannerExampleId: string;
  bannerPrompt: string;
  selectedVirtualModelId: string;
  selectedVirtualBackgroundId: string;
  selectedVirtualPoseId: string;
  virtualPrompt: string;
};

export const DEFAULT_STUDIO_OPTIONS: StudioEditorOptions = {
  removeBgMode: "transparent",
  productBackgroundMode: "prompt",
  selectedProductExampleId: STUDIO_NO_SAMPLE_ID,
  productBackgroundPrompt: "",
  productBackgroundColor: "NONE",
  selectedBannerExampleId: STUDIO_NO_SAMPLE_ID,
  bannerPrompt: "",
  selectedVirtualModelId: "",
  selectedVirtualBackgroundId: "",
  selectedVirtualPoseId: "",
  virtualPrompt: "",
};
