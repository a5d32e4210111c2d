/** A draft of the post and story editor. Its fields are defined in `saved-work.ts`. */
export type StudioSocialDraft = Record<string, unknown>;

/** A draft of the free editor. Its other fields are defined in `editor-work.ts`. */
export type StudioImageDraft = Record<string, unknown> & {
  /** JSON of the last request, until it succeeds. An unchanged retry reuses `requestKey` as its idempotency key. */
  requestIdentity?: string;
  requestKey?: string;
};

/**
 * The user's last choices in the post and story editor. For a new post, the brand kit overrides `useBusinessLogo` and
 * the `include…` fields.
 */
export type StudioSocialPreferences = {
  /** Picked by the user to replace the business's own logo; null if none was picked. */
  logo: { id: string; url: string } | null;
  additionalPromptOpen: boolean;
  useBusinessLogo: boolean;
  includeBusinessTitle: boolean;
  includeBusinessPhone: boolean;
  includeBusinessAddress: boolean;
};
