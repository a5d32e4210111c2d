const LOST = "پیش‌نویس و تغییرات ناتمام";

/**
 * Texts of the dialog that asks before unfinished work is lost. `isOrdering` means that the server may already have
 * started a build.
 */
export const studioLeaveWords = (isOrdering: boolean) => ({
  title: "از ساخت تصویر خارج می‌شوید؟",
  description: isOrdering
    ? `${LOST} کنار گذاشته می‌شوند. اگر ساخت روی سرور شروع شده باشد، ادامه پیدا می‌کند و خروجی در پروژه‌های قبلی در دسترس است.`
    : `${LOST} این صفحه کنار گذاشته می‌شوند.`,
  confirmLabel: "خروج",
  cancelLabel: "ادامه ویرایش",
  dismissible: false,
});
