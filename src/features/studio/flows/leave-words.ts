const LOST = "پیش‌نویس و تغییرات ناتمام";

/** How a studio screen asks before unfinished work is left. `isOrdering`: an order is on its way to the server. */
export const studioLeaveWords = (isOrdering: boolean) => ({
  title: "از ساخت تصویر خارج می‌شوید؟",
  description: isOrdering
    ? `${LOST} کنار گذاشته می‌شوند. اگر ساخت روی سرور شروع شده باشد، ادامه پیدا می‌کند و خروجی در پروژه‌های قبلی در دسترس است.`
    : `${LOST} این صفحه کنار گذاشته می‌شوند.`,
  confirmLabel: "خروج",
  cancelLabel: "ادامه ویرایش",
  dismissible: false,
});
