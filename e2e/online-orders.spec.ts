import type { Page } from "@playwright/test";
import { moneyBalance } from "../local-service/finance/books";
import { booksOf } from "../local-service/finance/records";
import { onlineOrdersOf } from "../local-service/sample/online-orders";
import type { Service } from "../local-service/service";
import type { OnlineOrderDetail } from "../src/domain/orders/online-order-records";
import { expect, test } from "./fixtures";
import { loseReply } from "./lose-reply";

const press = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true }).last().click();
const field = (page: Page, name: string) => page.getByRole("textbox", { name, exact: true });
const persian = (number: number | string) => Number(number).toLocaleString("fa-IR", { useGrouping: false });

function orderThat(shop: Service, fits: (order: OnlineOrderDetail) => boolean): OnlineOrderDetail {
  const order = onlineOrdersOf(shop.at("naroon")).find(fits);
  if (!order) throw new Error("the sample shop has no such order");
  return order;
}
const card = (page: Page, { number }: OnlineOrderDetail) =>
  page.getByRole("button", { name: `سفارش ${persian(number ?? "")}،` });

/** Returns a list to which the bodies of all POST requests to this path are added from now on. */
function bodiesTo(page: Page, path: string) {
  const bodies: Record<string, unknown>[] = [];
  page.on("request", (request) => {
    if (request.method() === "POST" && request.url().endsWith(path)) bodies.push(request.postDataJSON());
  });
  return bodies;
}

test("an order goes from the list to its customer, and the courier brings the money", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, ({ status, cashOnDelivery }) => status === "PLACED" && cashOnDelivery);
  const other = orderThat(shop, ({ status }) => status === "CANCELLED");
  await page.goto("/orders/online?queue=accept");
  await expect(card(page, other)).toBeHidden();
  await press(page, "همه");
  await field(page, "جستجوی سفارش‌های آنلاین").fill(other.number ?? "");
  await expect(card(page, order)).toBeHidden();
  await press(page, "پاک کردن جستجو");
  await card(page, order).click();

  await press(page, "پذیرش سفارش");
  await page.getByText("کالاهای آن تا صدور فاکتور یا لغو رزرو می‌شود").waitFor();
  await press(page, "پذیرش سفارش");

  // The customer's credit limit is reached. Once the user has given a reason, the app requests the same invoice again.
  const path = `/v0/online-orders/${order.id}/ship`;
  const sent = bodiesTo(page, path);
  shop.next(path, {
    refuse: { status: 200, code: "CREDIT_LIMIT_EXCEEDED", message: "سقف اعتبار مشتری پر است" },
  });
  await press(page, "ثبت ارسال");
  await expect(page.getByText("این گام فاکتور سفارش را صادر می‌کند")).toBeVisible();
  await press(page, "ثبت ارسال");
  await field(page, "دلیل عبور از سقف اعتبار").fill("مشتری قدیمی");
  await press(page, "ثبت ارسال");

  await press(page, "ثبت تحویل");
  await field(page, "مبلغ وصول پیک").fill("900000");
  await page.getByRole("button", { name: "ثبت تحویل" }).last().dblclick();
  await press(page, "کارهای دیگر سفارش");
  // Meanwhile, a colleague has recorded a part of the rest.
  if (order.invoice) order.invoice.due = String(Number(order.invoice.due) - 10_000);
  await press(page, "ثبت وصول پیک");
  await press(page, "ثبت وصول");
  await expect(page.getByText(/^دریافت فاکتور/)).toHaveCount(2);

  expect(sent).toMatchObject([{}, { invoiceId: sent[0].invoiceId, creditOverrideReason: "مشتری قدیمی" }]);
  expect(order).toMatchObject({ status: "INVOICED", fulfilment: "DELIVERED", invoice: { due: "0" } });
});

test("a customer's payment proof is looked at and turned down with a reason", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, ({ proofs }) => proofs.length > 0);
  await page.goto(`/orders/online/${order.id}`);
  await press(page, "رد رسید");
  await press(page, "واریزی در حساب دیده نشد");
  await press(page, "رد رسید");
  await expect(page.getByText("ردشده")).toBeVisible();
  await expect(page.getByRole("button", { name: "تأیید رسید" })).toBeHidden();
  expect(order.proofs).toMatchObject([{ status: "REJECTED", reviewNote: "واریزی در حساب دیده نشد" }]);
  await page.getByLabel("بزرگ‌نمایی تصویر رسید").click();
  await expect(page.getByText("کارت بانک ملت ·")).toBeVisible();
});

test("a paid order is cancelled once all of its money has somewhere to go", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const order = orderThat(shop, ({ status, advancesHeld }) => status === "ACCEPTED" && advancesHeld !== "0");
  const held = Number(order.advancesHeld);
  await page.goto(`/orders/online/${order.id}`);
  await press(page, "کارهای دیگر سفارش");
  await press(page, "رد و لغو سفارش");
  await field(page, "دلیل لغو").fill("کالا موجود نیست");
  await press(page, "از پنل درگاه برگرداندم");
  await expect(page.getByText("شمارهٔ پیگیری استرداد زیبال را بنویسید.")).toBeVisible();
  await press(page, "خودکار از درگاه");
  await field(page, "مبلغ استرداد زیبال").fill(String(held - 50_000));
  await expect(page.getByText("هنوز تکلیفش مشخص نیست")).toBeVisible();
  await expect(page.getByRole("button", { name: "لغو سفارش", exact: true })).toBeDisabled();
  await field(page, "مبلغ ضبط").fill("50000");
  await press(page, "لغو سفارش");
  await expect(page.getByText("لغوشده")).toBeVisible();
  expect(order).toMatchObject({
    status: "CANCELLED",
    advances: [{ refunded: String(held - 50_000), forfeited: "50000" }],
  });
});

test("an installment sale is approved with the guarantees of its plan", async ({ page, shop, signIn }) => {
  await signIn();
  const order = orderThat(shop, ({ installment }) => installment !== null);
  await page.route("**/v0/installments/terms/*", async (route) => {
    const { pathname } = new URL(route.request().url());
    const reply = await (await shop.request(pathname, { headers: route.request().headers() })).json();
    reply.payload.terms.requiredGuarantees = ["GUARANTOR", "CHEQUE"];
    await route.fulfill({ json: reply });
  });
  const sent = bodiesTo(page, `/sales-orders/${order.id}/approve`);
  await page.goto(`/orders/online/${order.id}`);
  await press(page, "کارهای دیگر سفارش");
  await press(page, "تأیید خرید اقساطی");
  await field(page, "چک ضمانت").fill("۱۲۳۴۵۶۷۸۹۰۱۲۳۴۵۶");
  const pick = async (name: string) => {
    await field(page, "جستجوی طرف حساب").fill(name);
    await page.getByRole("button", { name, exact: true }).click();
  };
  await press(page, "انتخاب ضامن");
  await pick(order.party?.displayName ?? "");
  await expect(page.getByText("ضامن نمی‌تواند خود خریدار باشد.")).toBeVisible();
  await press(page, /^ضامن: /);
  await pick("بهرام توکلی");
  await press(page, "تأیید و صدور فاکتور");
  await expect(page.getByText("تأییدشده")).toBeVisible();
  expect(sent).toMatchObject([
    {
      guarantees: [
        { type: "CHEQUE", sayadId: "1234567890123456" },
        { type: "GUARANTOR", guarantorPartyId: expect.stringMatching(/^party-/) },
      ],
    },
  ]);
});

test("the courier's money is handed over once although the reply was lost", async ({
  page,
  shop,
  signIn,
}) => {
  await signIn();
  const path = "/v0/online-orders/courier-settlements";
  const sent = bodiesTo(page, path);
  await page.goto("/orders/online");
  await press(page, "تحویل پول پیک");
  await page.getByRole("radio", { name: "صندوق پیروزی" }).click();
  await field(page, "مبلغ تحویل پول پیک").fill("850000");
  await loseReply(page, `**${path}`);
  await press(page, "ثبت انتقال");
  await expect(page.getByText(/^اتصال به سرور برقرار نشد/)).toBeVisible();
  await press(page, "ثبت انتقال");
  await expect(page.getByText("تحویل پول پیک ثبت شد").first()).toBeVisible();
  expect(sent[1]).toEqual(sent[0]);
  expect(moneyBalance(booksOf(shop.at("naroon")), "courier")).toBe(1_000_000);
});
