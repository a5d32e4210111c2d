/*
 * Holds the choices for a new batch and sends them. `toggle` maintains the map of ticked products,
 * `submit` turns that map into a request, and a successful answer replaces the form with the page
 * of the new batch. Ticked products also make the form count as unsaved for `useFormExit`.
 */
import { useRouter } from "expo-router";
import { useRef, useState } from "react";
import { AttemptKey } from "@/core/attempt-key";
import { getUserFacingErrorMessage } from "@/core/errors";
import { faNumber } from "@/domain/text/fa-number";
import { useFormExit } from "@/ui/form/use-form-exit";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import type { StudioCatalogProduct } from "../catalog-products";
import { studioLeaveWords } from "../flows/leave-words";
import { useCreateStudioBatch } from "./api";
import { STUDIO_BATCH_MAX_PRODUCTS, type StudioBatchMode, studioBatchBody } from "./batch-request";

const TITLE = "ساخت گروهی";

/** State of the form for a new batch, with `submit` to send it. */
export function useBatchOrder() {
  const router = useRouter();
  const create = useCreateStudioBatch();
  const [mode, setMode] = useState<StudioBatchMode>("WHITE_STAGE");
  const [attaches, setAttaches] = useState(true);
  /** The ticked products by id, in the order of ticking. They stay ticked when the search changes. */
  const [chosen, setChosen] = useState<ReadonlyMap<number, StudioCatalogProduct>>(new Map());
  // Created by a state initializer, so one instance lasts through all renders and can recognise a
  // retry.
  const [attempt] = useState(() => new AttemptKey());
  // A ref changes at once, whereas `create.isPending` is seen after the next render. A quick
  // second tap is therefore stopped here.
  const isSending = useRef(false);
  const exit = useFormExit({
    isUnsaved: chosen.size > 0,
    words: studioLeaveWords(create.isPending),
    fallback: "/studio",
  });

  const toggle = (product: StudioCatalogProduct) => {
    if (!product.primaryImage) return;
    haptic.selection();
    const next = new Map(chosen);
    // `delete` returns true if the product was ticked, which makes this the untick step. The limit
    // is checked for additions alone: with 20 ticked, a tap on one of them still leaves 19.
    if (!next.delete(product.id)) {
      if (chosen.size >= STUDIO_BATCH_MAX_PRODUCTS) {
        const limit = faNumber(STUDIO_BATCH_MAX_PRODUCTS);
        Toast.show({ type: "info", text1: TITLE, text2: `هر بار تا ${limit} محصول.` });
        return;
      }
      next.set(product.id, product);
    }
    setChosen(next);
  };

  const submit = async () => {
    if (chosen.size === 0 || isSending.current) return;
    isSending.current = true;
    const body = studioBatchBody(mode, chosen.values(), attaches);
    try {
      const { id, failures } = await create.mutateAsync({ ...body, idempotencyKey: attempt.of(body) });
      // Reached after a successful answer only. A failed attempt skips it and so keeps its key for
      // the next try.
      attempt.done();
      haptic.success();
      if (failures.length > 0) {
        // The batch can start even though some items did not; the first failure's message stands
        // for them all.
        const text2 = `${faNumber(failures.length)} مورد شروع نشد: ${failures[0].message ?? ""}`;
        Toast.show({ type: "info", text1: TITLE, text2 });
      }
      exit.finish(() =>
        router.replace({ pathname: "/studio/batch/[batchId]", params: { batchId: String(id) } }),
      );
    } catch (error) {
      // Unlocked on failure alone. After success the form stays locked while the screen is being
      // replaced.
      isSending.current = false;
      Toast.show({
        type: "error",
        text1: TITLE,
        text2: getUserFacingErrorMessage(error, "ساخت گروهی شروع نشد."),
      });
    }
  };

  return { mode, setMode, attaches, setAttaches, chosen, toggle, submit, isCreating: create.isPending, exit };
}
