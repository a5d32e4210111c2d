import { useNavigation, useRouter } from "expo-router";
import type { OrderDetail } from "@/domain/orders/records";
import { useCreateInvoiceFromOrder } from "@/features/invoices/api";
import { useSubmitOnce } from "@/ui/form/use-submit-once";
import { haptic } from "@/ui/haptic";
import type { OpenSheet } from "./use-open-sheet";

/** Returns a function that creates a draft invoice from the order and opens it for editing. */
export function useOrderInvoice(order: OrderDetail, sheets: OpenSheet) {
  const router = useRouter();
  const navigation = useNavigation();
  const invoice = useCreateInvoiceFromOrder();
  const { submit, isSubmitting } = useSubmitOnce(async () => {
    const goods = order.items.flatMap(({ variant, quantity }) =>
      variant ? [{ variantId: variant.id, quantity }] : [],
    );
    const { payload } = await invoice.mutateAsync({ id: order.id, items: goods });
    haptic.success();
    sheets.close("actions");
    if (navigation.isFocused()) router.push(`/invoice/${payload.id}/edit`);
  });
  return {
    isCreatingInvoice: isSubmitting,
    issueInvoiceFromOrder: () => {
      // The mutation has already shown the error.
      submit().catch(() => {});
    },
  };
}
