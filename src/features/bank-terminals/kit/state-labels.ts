/*
 * Translates the codes used around terminal payments into short texts for the screen. The table
 * holds each text in four languages, and `terminalStateLabel` picks the one for
 * `PANEL_LANGUAGE_DEFAULT`. A code without an entry is shown as it is.
 */
import { PANEL_LANGUAGE_DEFAULT, type PanelLanguageCode } from "@/domain/terminals/profiles";

/**
 * The four parameters have the same type, so the compiler does not notice swapped languages: keep
 * the order Persian, English, Spanish, Arabic. The return type requires a text for every
 * `PanelLanguageCode`, so adding a language there makes this function fail to compile until it is
 * extended.
 */
const row = (fa: string, en: string, es: string, ar: string): Record<PanelLanguageCode, string> => ({
  fa,
  en,
  es,
  ar,
});

/**
 * Codes of different kinds share this one table: bank states such as `DECLINED`, posting states
 * such as `POSTED`, checkout states such as `FINALIZED`, and sources of proof such as
 * `BANK_STATEMENT`. Two kinds that use the same code therefore get the same text. The keys are
 * plain strings, so the compiler does not report a state that has no entry; the screen then shows
 * its code.
 */
export const bankTerminalStateLabels: Record<string, Record<PanelLanguageCode, string>> = {
  PREPARED: row("آمادهٔ ارسال", "Prepared", "Preparado", "جاهز"),
  ARMED: row(
    "ارسال مجاز شده؛ نتیجه در انتظار",
    "Armed; awaiting result",
    "Enviado; esperando resultado",
    "بانتظار النتيجة",
  ),
  IN_PROGRESS: row("در حال پرداخت", "Payment in progress", "Pago en curso", "الدفع قيد التنفيذ"),
  UNKNOWN: row("نتیجه نامشخص", "Unknown outcome", "Resultado desconocido", "نتيجة غير معروفة"),
  FINALIZING_BANK: row(
    "در انتظار پایان تأیید بانک",
    "Awaiting bank finalization",
    "Esperando confirmación bancaria",
    "بانتظار تأكيد البنك",
  ),
  SUCCEEDED: row("بانک تأیید کرده است", "Bank approved", "Aprobado por el banco", "اعتمده البنك"),
  DECLINED: row("بانک رد کرده است", "Bank declined", "Rechazado por el banco", "رفضه البنك"),
  CANCELLED: row("لغو شده", "Cancelled", "Cancelado", "ملغى"),
  CANCEL_REQUESTED: row(
    "انصراف درخواست شده",
    "Cancellation requested",
    "Cancelación solicitada",
    "طُلب الإلغاء",
  ),
  NOT_READY: row("برای ثبت آماده نیست", "Not ready to post", "No listo para registrar", "غير جاهز للتسجيل"),
  PENDING: row(
    "در انتظار ثبت سفارش",
    "Awaiting order posting",
    "Pendiente de registro",
    "بانتظار تسجيل الطلب",
  ),
  POSTED: row("در سفارش ثبت شده", "Posted to order", "Registrado en el pedido", "مسجل في الطلب"),
  NEEDS_RECONCILIATION: row("نیازمند تطبیق", "Needs reconciliation", "Necesita conciliación", "يتطلب مطابقة"),
  RESOLVED_WITHOUT_ORDER: row(
    "بدون ثبت سفارش تعیین تکلیف شده",
    "Resolved without an order",
    "Resuelto sin pedido",
    "تمت تسويته دون طلب",
  ),
  PARTIAL: row("بخشی از وجه بازگشته است", "Partly refunded", "Reembolsado en parte", "أُعيد جزء من المبلغ"),
  RESOLVED: row("بازگشت وجه کامل شد", "Refund completed", "Reembolso completado", "اكتمل رد المبلغ"),
  CONFIRMED: row("بازگشت وجه انجام شد", "Refunded", "Reembolsado", "أُعيد المبلغ"),
  NOT_EXECUTED: row("وجهی بازنگشته است", "Not refunded", "No reembolsado", "لم يُعد المبلغ"),
  CREATING: row("در حال ایجاد دریافت", "Creating collection", "Creando cobro", "إنشاء التحصيل"),
  OPEN: row("دریافت باز", "Open collection", "Cobro abierto", "تحصيل مفتوح"),
  FINALIZED: row("پایان یافته", "Finalized", "Finalizado", "مكتمل"),
  ABANDONED: row("بدون دریافت بسته شده", "Closed without collection", "Cerrado sin cobro", "أُغلق دون تحصيل"),
  SHARED: row("مشترک", "Shared", "Compartido", "مشترك"),
  DEDICATED: row("اختصاصی صندوق", "Dedicated to POS", "Dedicado al punto de venta", "مخصص للصندوق"),
  ACTIVE: row("فعال", "Active", "Activo", "نشط"),
  TRANSFERRING: row("در حال واگذاری", "Transferring", "Transfiriendo", "قيد النقل"),
  QUIESCED: row(
    "تمام نصب‌ها متوقف‌اند",
    "All installations stopped",
    "Todas las instalaciones detenidas",
    "توقفت جميع التثبيتات",
  ),
  IDENTITY_OBSERVED: row(
    "هویت بانکی دریافت شده",
    "Bank identity observed",
    "Identidad bancaria observada",
    "رُصدت الهوية البنكية",
  ),
  CONNECTED_ONLY: row(
    "فقط اتصال شبکه",
    "Network connection only",
    "Solo conexión de red",
    "اتصال الشبكة فقط",
  ),
  PSP_INQUIRY: row("استعلام شرکت پرداخت", "PSP inquiry", "Consulta al proveedor", "استعلام شركة الدفع"),
  PSP_SUPPORT: row("پشتیبانی شرکت پرداخت", "PSP support", "Soporte del proveedor", "دعم شركة الدفع"),
  BANK_STATEMENT: row("صورتحساب بانک", "Bank statement", "Extracto bancario", "كشف الحساب البنكي"),
};

/**
 * For "POSTED" this returns that entry's text in the default language. For a code that is not in
 * the table, such as "NEW_STATE", the optional access gives undefined instead of throwing, and the
 * result is "NEW_STATE" itself.
 */
export const terminalStateLabel = (code: string) =>
  bankTerminalStateLabels[code]?.[PANEL_LANGUAGE_DEFAULT] ?? code;
