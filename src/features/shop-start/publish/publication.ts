import { createStore } from "zustand/vanilla";
import { useSetupModeStore } from "@/core/access/setup-mode-store";
import { getUserFacingErrorMessage } from "@/core/errors";
import { logError } from "@/core/log";
import { replaceWithLanding } from "@/core/navigation/landing";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
import { shopStartSession } from "@/core/session/shop-start-session";
import { adoptSessionBusiness, switchToBusiness } from "@/core/session/switch-business";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { SHOP_START_POLL_MS, shopStartKeys } from "../api";
import { businessFromState } from "../landing-decision";
import { type ShopStartState, sessionBusinessIdOf } from "../records";
import { shopStartApi } from "../shop-start-api";

export const PUBLISH_FAILED = "انتشار انجام نشد. دوباره امتحان کن.";
const MOVE_FAILED = "فروشگاهت منتشر شد، ولی رفتن به آن انجام نشد. دوباره امتحان کن.";

const isPublished = ({ stage, publish }: ShopStartState) =>
  stage === "published" && (publish === null || publish.status === "done");

/** Whether publishing is in progress or done, no matter who started it. */
export const hasPublishingStarted = (shop: ShopStartState) =>
  shop.stage === "publishing" || shop.publish?.status === "running" || isPublished(shop);

type PublicationState = {
  phase: "confirm" | "publishing" | "finishing" | "failed";
  isSending: boolean;
  /** Why the request failed; the user can send it again. */
  requestError: string | null;
  /** The server's reason why publishing failed, if any, or a message that the published shop could not be opened. */
  failure: string | null;
};

/** Publishes the shop, waits until the server has done it, and takes the user into the live shop. */
export class Publication {
  readonly state = createStore<PublicationState>(() => ({
    phase: "confirm",
    isSending: false,
    requestError: null,
    failure: null,
  }));

  #isOpen = false;
  #isSending = false;
  #isFollowing = false;
  /** Set if the shop is published but the app could not switch to it, so that a retry does not publish it again. */
  #unreached: ShopStartState | null = null;

  open() {
    this.#isOpen = true;
  }

  close() {
    this.#isOpen = false;
    shopStartSession.setPublishFollowing(false);
  }

  retry = () => {
    const published = this.#unreached;
    return published ? this.#follow(() => this.#moveTo(published)) : this.publish();
  };

  publish = async () => {
    if (this.#isSending) return;
    this.#isSending = true;
    this.#set({ isSending: true, requestError: null });
    try {
      const { state } = await shopStartApi.publish();
      queryClient.setQueryData(shopStartKeys.state(useBusinessStore.getState().currentBusinessId), state);
      this.#begin(state);
    } catch (error) {
      haptic.error();
      this.#set({ requestError: getUserFacingErrorMessage(error, PUBLISH_FAILED) });
      void this.#findBegun();
    }
    this.#isSending = false;
    this.#set({ isSending: false });
  };

  #begin(state: ShopStartState) {
    if (!this.#isOpen) return;
    this.#set({ failure: null, requestError: null, phase: "publishing" });
    void this.follow(state);
  }

  /**
   * After a failed request, checks whether publishing has begun anyway, for example because only the reply was lost. If
   * so, waits for it to finish, because the server would reject a retry.
   */
  async #findBegun() {
    const state = await shopStartApi.state().catch(() => null);
    if (state && hasPublishingStarted(state) && !this.#isFollowing) this.#begin(state);
  }

  /**
   * Polls until publishing has succeeded or failed, or the screen is closed. After a success, switches to the published
   * shop. Pass `known` only if it has just been loaded, because a cached state may be old.
   */
  follow = (known?: ShopStartState) =>
    this.#follow(async () => {
      let state = known;
      while (this.#isOpen) {
        if (state?.publish?.status === "failed") return this.#fail(state.publish.error);
        if (state && isPublished(state)) return this.#moveTo(state);
        await new Promise((resolve) => setTimeout(resolve, SHOP_START_POLL_MS));
        if (this.#isOpen) state = await shopStartApi.state().catch(() => undefined);
      }
    });

  async #follow(work: () => Promise<void>) {
    if (this.#isFollowing) return;
    this.#isFollowing = true;
    shopStartSession.setPublishFollowing(true);
    try {
      await work();
    } finally {
      this.#isFollowing = false;
      shopStartSession.setPublishFollowing(false);
    }
  }

  async #moveTo(published: ShopStartState) {
    this.#set({ phase: "finishing" });
    const { id, domain } = published.live;
    const isThere = sessionBusinessIdOf(published) === id;
    const move = isThere ? adoptSessionBusiness(id, businessFromState(published, id)) : switchToBusiness(id);
    const hasMoved = await move.catch((error) => {
      logError("The published shop could not be entered:", error);
      return false;
    });
    if (!hasMoved) {
      this.#unreached = published;
      this.#fail(MOVE_FAILED);
      if (!this.#isOpen) replaceWithLanding();
      return;
    }
    // The stored status may still be "setup", which would open the setup chat instead of the shop.
    await useSetupModeStore.getState().refresh(id);
    haptic.success();
    Toast.show({ type: "success", text1: "فروشگاهت منتشر شد", text2: domain });
    void queryClient.invalidateQueries();
    replaceWithLanding();
  }

  #fail(failure: string | null) {
    haptic.error();
    this.#set({ failure, phase: "failed" });
  }

  #set(change: Partial<PublicationState>) {
    if (this.#isOpen) this.state.setState(change);
  }
}
