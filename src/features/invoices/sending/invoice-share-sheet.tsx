/*
 * Offers the ways to pass an invoice on: by SMS, as a link or as a PDF, with further rows to
 * replace or revoke an existing link. The component decides from the invoice's status, its link
 * and the user's permission which rows are enabled or shown. The work itself is in `useSending`,
 * whose actions share one lock, so that only one runs at a time. The actions that need a link take
 * the existing one or request one first. Revoking is a separate mutation outside that lock.
 */
import { setStringAsync } from "expo-clipboard";
import Copy from "lucide-react-native/icons/copy";
import ExternalLink from "lucide-react-native/icons/external-link";
import EyeOff from "lucide-react-native/icons/eye-off";
import FileText from "lucide-react-native/icons/file-text";
import RefreshCw from "lucide-react-native/icons/refresh-cw";
import Send from "lucide-react-native/icons/send";
import Share2 from "lucide-react-native/icons/share-2";
import { useRef, useState } from "react";
import { Share } from "react-native";
import { getUserFacingErrorMessage } from "@/core/errors";
import { INVOICE_KIND_LABELS } from "@/domain/invoices/labels";
import type { InvoiceRecord } from "@/domain/invoices/records";
import { openWebLink } from "@/ui/external-link";
import { haptic, withSelection } from "@/ui/haptic";
import { ActionRows } from "@/ui/sheet/action-rows";
import { AppSheet } from "@/ui/sheet/app-sheet";
import { showFailure, Toast } from "@/ui/toast";
import { useInvoiceShareLink, useRevokeInvoiceShareLink } from "../api";
import { shareInvoiceFile } from "./share-invoice-file";
import { SheetNotice } from "./sheet-notice";

type InvoiceShareSheetProps = {
  isOpen: boolean;
  onOpenChange: (isOpen: boolean) => void;
  invoice: InvoiceRecord;
  /**
   * Called when the SMS row is pressed. This sheet does not close itself then, so that is up to
   * the caller.
   */
  onSendSms: () => void;
  /** False without the permission to send invoices: only the PDF and an existing link can then be shared. */
  canShare?: boolean;
};

const NOT_ALLOWED = "دسترسی ارسال فاکتور برای مشتری ندارید";

export function InvoiceShareSheet(props: InvoiceShareSheetProps) {
  const { isOpen, onOpenChange, invoice, onSendSms, canShare = true } = props;
  const revoke = useRevokeInvoiceShareLink();
  const { busy, ...send } = useSending(invoice);
  const isDraft = invoice.status === "DRAFT";
  // An existing link may be used without the permission, because `resolveLink` then returns it and
  // does not ask the service for one.
  const mayUseLink = canShare || Boolean(invoice.shareUrl);
  // Shared by the rows that share, copy and open the link. It is spread first in each row, so that
  // the share row can put its own hint in place of an undefined one.
  const linkRow = {
    disabled: isDraft || !mayUseLink,
    hint: mayUseLink ? undefined : NOT_ALLOWED,
  };
  const smsHint = isDraft ? "ابتدا فاکتور را صادر کنید" : "لینک فاکتور با پیامک فرستاده می‌شود";

  // Each id except "sms" must equal the key given to `guarded`, since the `map` below compares it
  // with `busy` to show the spinner. The PDF row sets no `disabled`: it needs no link, so it works
  // for drafts and without the permission too.
  const rows = [
    {
      id: "sms",
      icon: Send,
      label: "ارسال پیامک به مشتری",
      hint: canShare ? smsHint : NOT_ALLOWED,
      disabled: isDraft || !canShare,
      onPress: withSelection(onSendSms),
    },
    {
      ...linkRow,
      id: "share",
      icon: Share2,
      label: "اشتراک‌گذاری لینک",
      hint: linkRow.hint ?? "واتساپ، تلگرام، پیام‌رسان‌های دیگر",
      onPress: send.shareLink,
    },
    {
      id: "pdf",
      icon: FileText,
      label: "ارسال فایل PDF",
      hint: "فایل روی گوشی ساخته و به اشتراک گذاشته می‌شود",
      onPress: send.sharePdf,
    },
    { ...linkRow, id: "copy", icon: Copy, label: "کپی لینک", onPress: send.copyLink },
    { ...linkRow, id: "open", icon: ExternalLink, label: "باز کردن صفحه فاکتور", onPress: send.openLink },
  ].map((row) => ({ ...row, loading: busy === row.id }));

  // Added only when the invoice has a share token and the user may share. The revoke row takes its
  // loading state from its own mutation, because `busy` covers only the actions of `useSending`.
  const linkRows = [
    {
      id: "regenerate",
      icon: RefreshCw,
      label: "ساخت لینک تازه",
      hint: "لینک قبلی از کار می‌افتد",
      loading: busy === "regenerate",
      onPress: send.renewLink,
    },
    {
      id: "revoke",
      icon: EyeOff,
      label: "غیرفعال کردن لینک",
      destructive: true,
      loading: revoke.isPending,
      onPress: () => {
        haptic.destructiveArm();
        revoke.mutate(invoice.id);
      },
    },
  ];

  return (
    <AppSheet isOpen={isOpen} onClose={() => onOpenChange(false)} title="ارسال فاکتور">
      {isDraft ? (
        <SheetNotice text="این فاکتور هنوز پیش‌نویس است. پس از صدور، شماره می‌گیرد و می‌توانید آن را برای مشتری بفرستید." />
      ) : null}
      <ActionRows rows={invoice.shareToken && canShare ? [...rows, ...linkRows] : rows} />
    </AppSheet>
  );
}

/**
 * These keys double as row ids, so a new action needs the same string in both places.
 */
type Sending = "share" | "pdf" | "copy" | "open" | "regenerate";

/**
 * Returns the functions that share the invoice's link or PDF, copy or open the link, or replace it with a new one.
 * While one of them is running, calls to any of them are ignored. `busy` tells which one is running.
 */
function useSending(invoice: InvoiceRecord) {
  const { id, kind, formattedNumber, shareUrl } = invoice;
  const link = useInvoiceShareLink();
  const [busy, setBusy] = useState<Sending | null>(null);
  // The ref is the lock, and the state only drives the spinner. A state change shows up in the
  // next render, so two quick taps could both still read null from `busy`.
  const isBusy = useRef(false);

  // Wraps an action into a press handler. A failure of `work` ends as a toast and not as a
  // rejected promise, and `finally` releases the lock after success and failure alike.
  const guarded = (key: Sending, work: () => Promise<unknown>) => async () => {
    if (isBusy.current) return;
    isBusy.current = true;
    setBusy(key);
    try {
      await work();
    } catch (error) {
      haptic.error();
      const text2 = getUserFacingErrorMessage(error, "عملیات ناموفق بود");
      Toast.show({ type: "error", text1: "خطا", text2 });
    } finally {
      isBusy.current = false;
      setBusy(null);
    }
  };
  // Creates a link only if the invoice has none: a null or empty `shareUrl` leads to the mutation,
  // and a failure there is caught by `guarded`.
  const resolveLink = async () => shareUrl || (await link.mutateAsync({ id })).payload.shareUrl;

  return {
    busy,
    shareLink: guarded("share", async () => {
      const url = await resolveLink();
      // Without a number, the title is the kind's label alone, with no trailing space.
      const title = [INVOICE_KIND_LABELS[kind], formattedNumber].filter(Boolean).join(" ");
      // Do not await the share sheet: on iOS, its promise never settles if the user picks an app and cancels there.
      void Share.share({ title, message: `${title}\n${url}` }).then(haptic.selection, showFailure);
    }),
    sharePdf: guarded("pdf", async () => {
      await shareInvoiceFile({ invoiceId: id, formattedNumber });
      haptic.success();
    }),
    copyLink: guarded("copy", async () => {
      // The link is resolved first, so if that fails, the clipboard keeps its content.
      await setStringAsync(await resolveLink());
      haptic.success();
      Toast.show({ type: "success", text1: "کپی شد", text2: "لینک فاکتور در حافظه است" });
    }),
    openLink: guarded("open", async () => openWebLink(await resolveLink())),
    renewLink: guarded("regenerate", async () => {
      // Goes to the service even if the invoice has a link, unlike `resolveLink`, which would
      // return the old one.
      await link.mutateAsync({ id, regenerate: true });
      haptic.success();
      Toast.show({ type: "success", text1: "لینک تازه ساخته شد", text2: "لینک قبلی دیگر کار نمی‌کند" });
    }),
  };
}
