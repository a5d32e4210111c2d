/** The unfinished work of the editor of posts, which knows its fields. */
export type StudioSocialDraft = Record<string, unknown>;

/** The unfinished work of the free editor, which knows the other fields. */
export type StudioImageDraft = Record<string, unknown> & {
  /** The last request that was sent, as text: the same text is sent with the same key. */
  requestIdentity?: string;
  requestKey?: string;
};

/** What of the shop stands on posts and stories, where no brand kit says otherwise. */
export type StudioSocialPreferences = {
  /** Picked for posts and stories in place of the business's own. */
  logo: { id: string; url: string } | null;
  additionalPromptOpen: boolean;
  useBusinessLogo: boolean;
  includeBusinessTitle: boolean;
  includeBusinessPhone: boolean;
  includeBusinessAddress: boolean;
};
