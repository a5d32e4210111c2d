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
  /** Something that the command changes, as the service has it by now. */
  look: () => Promise<unknown>;
  /** The same as the user saw it when he began. Where no screen shows it, it is read before anything is sent. */
  seen?: unknown;
  doneText?: string;
}

type Sent = Pick<ChangeableCommand, "look"> & { key: string; before: unknown; at: number };

/** After that the figures on the screen have long told what became of a command, and others have changed them too. */
const DOUBT_MS = 3_600_000;

const PAID_BEFORE = "پرداخت قبلی ثبت شده است. مانده را ببینید و فقط اگر پول دیگری گرفته‌اید دوباره ثبت کنید.";

/**
 * Sends a command of an order that the user may change after a lost reply, when the earlier form of it may have been
 * carried out. Whoever has read `doneText` and sends it all the same means another one.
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
