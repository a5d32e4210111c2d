import { useNavigation } from "expo-router";
import { useRef, useState } from "react";
import { faNumber } from "@/domain/text/fa-number";
import { haptic, withSelection } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useSafeBack } from "@/ui/use-safe-back";
import { type ProductEnrichmentChange, useApplyProductEnrichment, useDismissProductEnrichment } from "./api";

/**
 * Holds the user's selection of changes. The returned `apply` and `dismiss` apply the selection or dismiss the whole
 * proposal, then leave the screen.
 */
export function useEnrichmentAnswer(id: number, changes: ProductEnrichmentChange[]) {
  const navigation = useNavigation();
  const leave = useSafeBack();
  const apply = useApplyProductEnrichment();
  const dismiss = useDismissProductEnrichment();
  const [deselected, setDeselected] = useState<ReadonlySet<ProductEnrichmentChange["id"]>>(new Set());
  // A ref, since a second tap can come before the next render. After a success it stays true while the screen closes.
  const isAnswering = useRef(false);
  const [isBusy, setBusy] = useState(false);
  const selected = changes.filter((change) => !deselected.has(change.id));

  const answer = async (send: () => Promise<unknown>) => {
    if (isAnswering.current) return;
    isAnswering.current = true;
    setBusy(true);
    try {
      await send();
      // If the user has already left the screen, going back again would close another one.
      if (navigation.isFocused()) return leave();
    } catch {
      // The mutation has already shown the error.
      haptic.error();
    }
    isAnswering.current = false;
    setBusy(false);
  };

  return {
    selected,
    isBusy,
    isApplying: apply.isPending,
    isDismissing: dismiss.isPending,
    toggle: ({ id: changeId }: ProductEnrichmentChange) => {
      haptic.selection();
      setDeselected((held) => {
        const next = new Set(held);
        if (!next.delete(changeId)) next.add(changeId);
        return next;
      });
    },
    toggleAll: withSelection(() =>
      setDeselected(new Set(selected.length === changes.length ? changes.map((change) => change.id) : [])),
    ),
    apply: () =>
      answer(async () => {
        const { applied } = await apply.mutateAsync({ id, changeIds: selected.map((change) => change.id) });
        const count = applied.length === 1 ? "یک" : faNumber(applied.length);
        haptic.success();
        Toast.show({ type: "success", text1: "کالا به‌روز شد", text2: `${count} تغییر روی کالا اعمال شد` });
      }),
    dismiss: () =>
      answer(async () => {
        await dismiss.mutateAsync(id);
        haptic.impact();
        Toast.show({ type: "success", text1: "پیشنهاد کنار گذاشته شد", text2: "کالا بدون تغییر ماند" });
      }),
  };
}
