/** A look for posts or stories: a sample of the server, or a prompt that the business has saved. */
export type StudioSocialPreset = {
  id: string;
  title: string;
  previewUrl: string | null;
  /** "BUSINESS" for a saved prompt. */
  source: string;
  tags?: string[];
  /** The preview is a picture only, and no look to follow. */
  thumbnailOnly?: boolean;
  /** The user may rename and delete it. */
  editable?: boolean;
};

export type StudioSocialPresets = { samples: StudioSocialPreset[]; myPrompts: StudioSocialPreset[] };
