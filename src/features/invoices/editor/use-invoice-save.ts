import { useFocusEffect, useRouter } from "expo-router";
import { useCallback, useState } from "react";
import { Keyboard } from "react-native";
import { isRefused } from "@/core/http/reply";
import { resolveMobileTemplate } from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { useScreenSubmit } from "@/ui/form/use-screen-submit";
import { haptic } from "@/ui/haptic";
import { Toast } from "@/ui/toast";
import { useCreateInvoice, useInvoice, useIssueInvoice, useUpdateInvoice } from "../api";
import { DraftChanges } from "./draft-changes";
import type { InvoiceForm } from "./use-invoice-form";

export type SaveMode = "draft" | "issue";

const SENDABLE = "می‌توانید آن را برای مشتری بفرستید";
const ISSUED_ALREADY = "این پیش‌نویس پیش‌تر صادر شده است.";
const NO_DISCOUNT_RIGHT = "دسترسی تخفیف دستی ندارید؛ تخفیف‌های تازه را بردارید.";

function tellSaved({ status, formattedNumber }: Partial<InvoiceRecord>, warning: string) {
  const isIssued = status !== "DRAFT";
  const number = isIssued && formattedNumber ? `شماره ${formattedNumber}` : "";
  Toast.show({
    type: warning ? "warning" : "success",
    text1: isIssued ? "فاکتور صادر شد" : "پیش‌نویس ذخیره شد",
    text2: warning ? `${number}. ${warning}` : number || (isIssued ? SENDABLE : `پس از صدور ${SENDABLE}`),
  });
}

/** Lets the user save the invoice as a draft or issue it. After that, the invoice's details screen opens. */
export function useInvoiceSave(form: InvoiceForm, invoice?: InvoiceRecord) {
  const router = useRouter();
  const create = useCreateInvoice();
  const update = useUpdateInvoice();
  const issue = useIssueInvoice();
  const known = useInvoice(invoice?.id);
  const [changes] = useState(() => new DraftChanges(invoice));
  // Set from a successful save until the screen closes, so that a second press does not save the invoice again.
  const [saved, setSaved] = useState<{ id: number; mode: SaveMode } | null>(null);
  // Navigate in an effect, not while saving: until the next render, the form still prevents leaving the screen.
  useFocusEffect(
    useCallback(() => {
      if (saved) router.dismissTo(`/invoice/${saved.id}`);
    }, [saved, router]),
  );

  const saveDraft = async ({ id }: InvoiceRecord, mode: SaveMode) => {
    const inputOf = (fetchLatest: () => Promise<InvoiceRecord>) => changes.over(fetchLatest, form.input);
    const { payload } = await update.mutateAsync({ id, inputOf });
    changes.savedAt = payload.updatedAt ?? null;
    if (mode === "draft") {
      haptic.success();
      Toast.show({ type: "success", text1: "ذخیره شد", text2: "تغییرات پیش‌نویس ثبت شد" });
      return payload.id;
    }
    await issue.mutateAsync({ id });
    haptic.success();
    return id;
  };

  const saveNew = async (mode: SaveMode) => {
    const { template } = resolveMobileTemplate(form.template);
    const input = { ...form.input, template, issue: mode === "issue" };
    const { payload, message } = await create.mutateAsync(input);
    haptic.success();
    tellSaved({ ...payload, status: payload.status ?? (input.issue ? "ISSUED" : "DRAFT") }, message);
    return payload.id;
  };

  const { submit, isSubmitting } = useScreenSubmit(async (mode: SaveMode) => {
    if (form.values.lines.length === 0 || saved) return;
    if (form.isDiscountRefused) {
      haptic.error();
      Toast.show({ type: "error", text1: "تخفیف دستی", text2: NO_DISCOUNT_RIGHT });
      return;
    }
    Keyboard.dismiss();
    haptic.impact();
    try {
      const id = await (invoice ? saveDraft(invoice, mode) : saveNew(mode));
      setSaved({ id, mode });
    } catch (error) {
      // The mutation has already shown the error. The form keeps everything that was entered.
      haptic.error();
      if (!invoice || !isRefused(error)) return;
      // The draft may already have been issued by an earlier attempt or a colleague, and can then no longer be changed.
      const { data: latest } = await known.refetch();
      if (!latest || latest.status === "DRAFT") return;
      tellSaved(latest, ISSUED_ALREADY);
      setSaved({ id: latest.id, mode: "issue" });
    }
  });

  return {
    save: submit,
    isSaving: isSubmitting || saved?.mode === "draft",
    isIssued: saved?.mode === "issue",
    isDone: saved !== null,
  };
}
