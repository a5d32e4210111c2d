import { create } from "zustand";

type LiveState = {
  /** The server has confirmed the socket. */
  isConnected: boolean;
  /** An automatic attempt is under way, or about to begin. */
  reconnecting: boolean;
};

/** How the live connection stands, for the screens that show it. */
export const useLiveStore = create<LiveState>()(() => ({ isConnected: false, reconnecting: false }));
