/*
 * Keeps the open or closed state of the app's overlays in one zustand store, so that opening one
 * needs no props or route. Some are plain flags, while the improve-actions item and the settings
 * editor hold the value itself, or null for none. The setters are independent of each other. A
 * change of business puts everything back to the initial state.
 */
import { create } from "zustand";
import type { AttentionItem } from "@/domain/home/attention-item";
import { clearOnSwitch } from "../session/belongings";

export type SettingsEditor =
  "identity" | "payment_card" | "shipping_origin" | "sms" | "currency" | "rates" | "manufacturer_inventory";

type Overlays = {
  isSettingsOpen: boolean;
  isThemeOpen: boolean;
  isSkillsOpen: boolean;
  improveActionsItem: AttentionItem | null;
  isHiddenDrawerOpen: boolean;
  hiddenItems: AttentionItem[];
  settingsEditor: SettingsEditor | null;
  isSandboxInfoOpen: boolean;
};

type OverlaySetters = {
  setSettingsOpen: (open: boolean) => void;
  setThemeOpen: (open: boolean) => void;
  setSkillsOpen: (open: boolean) => void;
  setImproveActionsItem: (item: AttentionItem | null) => void;
  setHiddenDrawerOpen: (open: boolean) => void;
  setHiddenItems: (items: AttentionItem[]) => void;
  setSettingsEditor: (editor: SettingsEditor | null) => void;
  setSandboxInfoOpen: (open: boolean) => void;
};

/** Sheets that any code can open above whatever screen is showing. */
export const useUiOverlayStore = create<Overlays & OverlaySetters>()((set) => ({
  isSettingsOpen: false,
  isThemeOpen: false,
  isSkillsOpen: false,
  improveActionsItem: null,
  isHiddenDrawerOpen: false,
  hiddenItems: [],
  settingsEditor: null,
  isSandboxInfoOpen: false,
  // `set` merges the object into the state, so this changes one field and closes no other overlay.
  setSettingsOpen: (isSettingsOpen) => set({ isSettingsOpen }),
  setThemeOpen: (isThemeOpen) => set({ isThemeOpen }),
  setSkillsOpen: (isSkillsOpen) => set({ isSkillsOpen }),
  setImproveActionsItem: (improveActionsItem) => set({ improveActionsItem }),
  setHiddenDrawerOpen: (isHiddenDrawerOpen) => set({ isHiddenDrawerOpen }),
  // Replaces the whole list but does not open the drawer, which needs its own call.
  setHiddenItems: (hiddenItems) => set({ hiddenItems }),
  setSettingsEditor: (settingsEditor) => set({ settingsEditor }),
  setSandboxInfoOpen: (isSandboxInfoOpen) => set({ isSandboxInfoOpen }),
}));

// The items held here belong to one business. The initial state covers all fields, so nothing has
// to be listed here.
clearOnSwitch("business", () => useUiOverlayStore.setState(useUiOverlayStore.getInitialState()));
