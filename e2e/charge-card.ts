/*
 * Carries a card payment through the service's own HTTP interface, from registering a phone to
 * confirming a refund. The order is fixed, because the later steps need ids from earlier replies:
 * the executor and the checkout go into the attempt, the evidence of the charge yields a receipt,
 * and the receipt yields the resolution that the refund is reported to. The ids and idempotency
 * keys are constants, so a second call for the same shop would send the same ones again.
 */
import { catalogOf } from "../local-service/catalog/records";
import { MAIN_BRANCH } from "../local-service/sample/branches";
import { MAIN_SHOP } from "../local-service/sample/people";
import type { Service } from "../local-service/service";
import { terminalsOf } from "../local-service/terminals/records";

/**
 * Ten times the `amount` of 480000 in the prepared attempt. The attempt and the evidence of its
 * charge both state this value.
 */
const RIAL = "4800000";

/**
 * Simulates another phone, because browsers cannot use card terminals. The phone charges a card for a sale that
 * does not become an order, and records that `refundedRial` of the amount was refunded.
 */
export async function chargeCard(shop: Service, { refundedRial }: { refundedRial: string }) {
  const { headers } = shop.session("owner");
  const phone = { installationId: "other-phone", enrollmentSecret: "other-secret" };
  // Empty for the registration, which has no executor yet. `post` reads it at each call, so what
  // is added afterwards goes with the later requests.
  const executorHeaders: Record<string, string> = {};
  const post = async (path: string, body: object) => {
    const reply = await shop.request(`/v0/${path}`, {
      method: "POST",
      headers: { ...headers, ...executorHeaders, "Content-Type": "application/json" },
      body: JSON.stringify(body),
    });
    const { success, message, payload } = await reply.json();
    // A refusal is recognised by the body, and the error names the step that failed.
    if (!success) throw new Error(`${path}: ${message}`);
    return payload;
  };

  const executor = await post("terminal-executors", { ...phone, platform: "android", branchId: MAIN_BRANCH });
  executorHeaders["x-terminal-executor-id"] = executor.id;
  executorHeaders["x-terminal-executor-token"] = phone.enrollmentSecret;
  const variantId = catalogOf(shop.at(MAIN_SHOP)).products[0].variants[0].id;
  const checkout = await post("terminal-checkouts", {
    idempotencyKey: "sale",
    localSaleId: "sale",
    kind: "NEW_SALE",
    channel: "mobile",
    branchId: MAIN_BRANCH,
    saleIntent: {
      branchId: MAIN_BRANCH,
      sourceChannel: "MOBILE",
      items: [{ variantId, quantity: 1 }],
      payments: [],
    },
  });
  const [{ id: bankTerminalId, currentRevision }] = terminalsOf(shop.at(MAIN_SHOP)).terminals;
  const attempt = "terminal-payment-attempts";
  await post(`${attempt}/prepare`, {
    attemptId: "charge",
    idempotencyKey: "charge",
    checkoutId: checkout.id,
    paymentPartId: "part",
    bankTerminalId,
    executorId: executor.id,
    expectedRevision: currentRevision.revision,
    amount: "480000",
    currencyId: checkout.currencyId,
    rialAmount: RIAL,
  });
  // The attempt is armed before the outcome of the charge is reported.
  await post(`${attempt}/charge/arm`, { eventId: "arm", expectedVersion: 1, journalPersisted: true });
  const charged = await post(`${attempt}/charge/evidence`, {
    eventId: "evidence",
    outcome: "SUCCEEDED",
    responseCode: "00",
    requestReference: "charge",
    rialAmount: RIAL,
    happenedAt: new Date().toISOString(),
    terminalId: currentRevision.terminalId,
    merchantId: currentRevision.merchantId,
    rrn: "100000123",
    traceNo: "4512",
    lastFour: "1234",
  });
  const resolution = await post(`terminal-bank-receipts/${charged.receipt.id}/refund-resolution`, {});
  await post(`terminal-receipt-resolutions/${resolution.id}/evidence`, {
    eventId: "refund",
    amountRial: refundedRial,
    outcome: "CONFIRMED",
    reference: "حواله ۱۲",
    happenedAt: new Date().toISOString(),
  });
}
