const capturePromptsShown = new Set<string>();
const settledLive = new Set<string>();
let unsureBusiness: string | null = null;
let generation = 0;
let publishFollowing = false;
const sureListeners = new Set<() => void>();

/** Kept in memory until the app restarts: decisions about setting up the shop, and business switches in progress. */
export const shopStartSession = {
  capturePromptShown: (liveBusinessId: string) => capturePromptsShown.has(liveBusinessId),
  markCapturePromptShown: (liveBusinessId: string) => {
    capturePromptsShown.add(liveBusinessId);
  },

  isLiveSettled: (businessId: string) => settledLive.has(businessId),
  settleLive: (businessId: string) => {
    settledLive.add(businessId);
  },

  /** Call when the server's session may be leaving this business, as replies may then be about another business. */
  markUnsure: (businessId: string | null | undefined) => {
    if (!businessId) return;
    unsureBusiness = businessId;
    generation += 1;
  },
  markSure: () => {
    if (unsureBusiness === null) return;
    unsureBusiness = null;
    generation += 1;
    for (const listener of sureListeners) listener();
  },
  onSure: (listener: () => void) => {
    sureListeners.add(listener);
  },
  answersFor: (businessId: string) => businessId !== unsureBusiness,
  generation: () => generation,

  /**
   * True while the publish screen waits for the shop to be published and then switches to the live business itself.
   * Other code should not react to that switch.
   */
  isPublishFollowing: () => publishFollowing,
  setPublishFollowing: (on: boolean) => {
    publishFollowing = on;
  },
};
