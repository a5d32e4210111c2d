/** A design for posts or stories: a sample from the server, or a prompt that the business has saved. */
export type StudioSocialPreset = {
  id: string;
  title: string;
  previewUrl: string | null;
  /** "BUSINESS" for a saved prompt. */
  source: string;
  tags?: string[];
  /** The preview is only for display, and is not a reference for the design. */
  thumbnailOnly?: boolean;
  /** The user may rename and delete it. */
  editable?: boolean;
};

export type StudioSocialPresets = { samples: StudioSocialPreset[]; myPrompts: StudioSocialPreset[] };
