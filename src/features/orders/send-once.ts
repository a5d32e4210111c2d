import { isRefused } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { holdBusiness } from "@/core/session/hold-business";
import { newStockDocumentId } from "@/domain/documents/stock-document-id";
import { requestFingerprint } from "@/domain/orders/command-key";
import { forgetSaleCommandKey, openCommand, rememberedCommand } from "./command-keys";
import { refreshKeys } from "./refresh";

interface ChangeableCommand {
  slot: string;
  input: unknown;
  /** Fetches a value that the command changes. A changed value means that an earlier attempt may have succeeded. */
  look: () => Promise<unknown>;
  /**
   * The same value, as the user saw it when opening the form. Omit this if no screen shows the value: it is then
   * fetched before sending.
   */
  seen?: unknown;
  doneText?: string;
}

type Sent = Pick<ChangeableCommand, "look"> & { key: string; before: unknown; at: number };

/**
 * For this long after an attempt without a reply, a changed command first checks whether that attempt was carried out.
 * After that, the screens have long shown the result, and other changes may have affected the same value.
 */
const DOUBT_MS = 3_600_000;

const PAID_BEFORE = "پرداخت قبلی ثبت شده است. مانده را ببینید و فقط اگر پول دیگری گرفته‌اید دوباره ثبت کنید.";

/**
 * Sends a command that the user may change after a lost reply. An unchanged retry carries the same idempotency key. If
 * `input` or `seen` has changed and the earlier command may have been carried out, nothing is sent and `doneText` is
 * thrown as an error. If the user then sends the command again, it counts as a new one.
 */
export async function sendOnce<T>(command: ChangeableCommand, send: (key: string) => Promise<T>): Promise<T> {
  const business = holdBusiness();
  const slot = `${command.slot}:${business.businessId}`;
  const isInDoubt = openCommand(slot) !== undefined;
  const key = await keyAfterLook({ ...command, slot });
  business.assertSame();
  const reply = await send(key).catch((error) => {
    if (isRefused(error) && !isInDoubt) forgetSaleCommandKey(slot);
    throw error;
  });
  forgetSaleCommandKey(slot);
  return reply;
}

async function keyAfterLook({ slot, input, look, seen, doneText = PAID_BEFORE }: ChangeableCommand) {
  const fingerprint = requestFingerprint({ input, seen });
  const last = openCommand<Sent>(slot);
  if (last?.fingerprint === fingerprint) return last.value.key;
  const sent = last && Date.now() - last.value.at < DOUBT_MS ? last.value : undefined;
  const found = await sent?.look();
  const before = sent || seen === undefined ? await look() : seen;
  const build = (): Sent => ({ key: newStockDocumentId(), look, before, at: Date.now() });
  const { key } = rememberedCommand(slot, fingerprint, build);
  if (!sent || found === sent.before) return key;
  void refreshKeys(queryClient);
  throw new Error(doneText);
}
