/*
 * Checks how notification templates are filled and validated, and how a login code SMS is
 * shortened to stay within one segment.
 */
import { isSmsEventKey, SMS_EVENTS, type SmsEventKey } from "./sms-events";
import { countSmsSegments, renderLoginCodeSms, renderNotificationSms, validateSmsTemplate } from "./sms-text";

const shop = { store_name: "نارون", order_number: 12 };

// `shop` has no customer name or tracking code, so those placeholders become empty, while the
// unknown {رنگ} stays as typed. A template with only the shop's name is not stripped, so the name
// appears twice. The last row is a superseded template, which the current default replaces.
test.each([
  ["سفارش {شماره سفارش} رسید", "نارون\nسفارش 12 رسید"],
  ["سفارش { شماره سفارش } {رنگ}", "نارون\nسفارش 12 {رنگ}"],
  ["{نام فروشگاه}\nسفارش {شماره سفارش} رسید", "نارون\nسفارش 12 رسید"],
  ["{نام فروشگاه}", "نارون\nنارون"],
  ["سلام {نام مشتری}\n{کد رهگیری}\nپایان", "نارون\nسلام\n\nپایان"],
  ["{کد رهگیری} ", "نارون"],
  ["سفارش {شماره سفارش} ارسال شد.", "نارون\nسفارش 12 ارسال شد.\nکد رهگیری:"],
])("%j is filled", (template, text) => {
  expect(renderNotificationSms("order_shipped", template, shop)).toBe(text);
});

test("the built-in templates pass their own check, and only events of the table count", () => {
  for (const key of Object.keys(SMS_EVENTS) as SmsEventKey[])
    expect(validateSmsTemplate(key, SMS_EVENTS[key].defaultTemplate).ok).toBe(true);
  expect(["order_registered", "toString"].map(isSmsEventKey)).toEqual([true, false]);
});

// Unknown names are listed once per occurrence, unavailable tokens only once.
test("a template's mistakes are named", () => {
  const template = "{رنگ} {رنگ} {کد رهگیری} {کد رهگیری}";
  expect(validateSmsTemplate("order_cancelled", template)).toEqual({
    ok: false,
    unknownTokens: ["رنگ", "رنگ"],
    unavailableTokens: ["tracking_code"],
  });
  expect(validateSmsTemplate("order_cancelled", " \n").ok).toBe(false);
});

// The first text has 62 characters. The second brand gives 75 with the warning and 51 without. The
// third still gives 88 without it; the other lines take 33 of the 70, which leaves 37 for the
// brand.
test("a login code fits one segment: first without the warning, then with a shorter brand", () => {
  const render = (brand: string) => renderLoginCodeSms({ code: 48213, brand, webOtpHost: "naroon.ir" });
  expect(render("نارون")).toBe("نارون\nکد ورود: 48213\nاین کد را به کسی ندهید.\n@naroon.ir #48213");
  expect(render("خانه و خوراک نارون")).toBe("خانه و خوراک نارون\nکد ورود: 48213\n@naroon.ir #48213");
  const long = render("فروشگاه بزرگ لوازم خانه و خوراکی‌های محلی نارون و پسران");
  expect(long).toBe("فروشگاه بزرگ لوازم خانه و…\nکد ورود: 48213\n@naroon.ir #48213");
  expect(countSmsSegments(long)).toBe(1);
});
