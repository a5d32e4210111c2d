/*
 * Connects the improvement sheet and the hidden-items sheet to the shared overlay store, so that
 * code elsewhere opens them by writing to it. The first is open while the store holds an item and
 * closes when that becomes null. The second has an open flag of its own, separate from the items
 * it lists.
 */
import { useUiOverlayStore } from "@/core/navigation/ui-overlay-store";
import { HiddenDrawerSheet } from "./hidden-drawer-sheet";
import { ImproveActionsSheet } from "./improve-actions-sheet";

/** The sheets of the home tab. They are mounted outside the tab and opened through `useUiOverlayStore`. */
export function HomeOverlays() {
  const improveActionsItem = useUiOverlayStore((state) => state.improveActionsItem);
  const setImproveActionsItem = useUiOverlayStore((state) => state.setImproveActionsItem);
  const isHiddenDrawerOpen = useUiOverlayStore((state) => state.isHiddenDrawerOpen);
  const setHiddenDrawerOpen = useUiOverlayStore((state) => state.setHiddenDrawerOpen);
  const hiddenItems = useUiOverlayStore((state) => state.hiddenItems);
  return (
    <>
      <ImproveActionsSheet item={improveActionsItem} onClose={() => setImproveActionsItem(null)} />
      <HiddenDrawerSheet
        isOpen={isHiddenDrawerOpen}
        onClose={() => setHiddenDrawerOpen(false)}
        items={hiddenItems}
      />
    </>
  );
}
