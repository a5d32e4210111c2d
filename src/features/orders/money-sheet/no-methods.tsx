import { useQueryClient } from "@tanstack/react-query";
import { paymentMethodKeys, useAvailablePaymentMethods } from "@/records/payment-methods/api";
import { TextLink } from "@/ui/text-link";
import { SheetNote } from "./sheet-note";

/** Says why no payment method is offered: still loading, loading failed, or the shop has no suitable one (`text`). */
export function NoMethods({ text }: { text: string }) {
  const client = useQueryClient();
  const { isLoading, error } = useAvailablePaymentMethods();
  if (isLoading) return <SheetNote>در حال دریافت روش‌های پرداخت…</SheetNote>;
  if (!error) return <SheetNote tone="warning">{text}</SheetNote>;
  return (
    <>
      <SheetNote tone="warning">روش‌های پرداخت دریافت نشد.</SheetNote>
      <TextLink
        label="تلاش دوباره"
        onPress={() => void client.refetchQueries({ queryKey: paymentMethodKeys.all })}
      />
    </>
  );
}
