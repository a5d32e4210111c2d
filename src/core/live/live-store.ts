import { create } from "zustand";

type LiveState = {
  /** The server has confirmed the socket. */
  isConnected: boolean;
  /** An automatic reconnect is in progress or scheduled. */
  reconnecting: boolean;
};

/** The state of the WebSocket connection, for the screens that show it. */
export const useLiveStore = create<LiveState>()(() => ({ isConnected: false, reconnecting: false }));
