import { isRefused } from "@/core/http/reply";
import { queryClient } from "@/core/query-client";
import { useBusinessStore } from "@/core/session/business-store";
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

/**
 * The key of a command that the user may change after a lost reply, when the earlier form of it may have been carried
 * out. Whoever has read `doneText` and sends it all the same means another one.
 */
export async function keyAfterLook({
  slot,
  input,
  look,
  seen,
  doneText,
}: ChangeableCommand): Promise<string> {
  const fingerprint = requestFingerprint({ input, seen });
  const sent = openCommand<{ key: string; before: unknown }>(slot);
  if (sent?.fingerprint === fingerprint) return sent.value.key;
  const before = sent || seen === undefined ? await look() : seen;
  const { key } = rememberedCommand(slot, fingerprint, () => ({ key: newStockDocumentId(), before }));
  if (!sent || before === sent.value.before) return key;
  void refreshKeys(queryClient);
  throw new Error(doneText ?? PAID_BEFORE);
}

const PAID_BEFORE = "پرداخت قبلی ثبت شده است. مانده را ببینید و فقط اگر پول دیگری گرفته‌اید دوباره ثبت کنید.";

/** Sends a command under such a key, which is forgotten once there is an answer. */
export async function sendOnce<T>(command: ChangeableCommand, send: (key: string) => Promise<T>): Promise<T> {
  const slot = `${command.slot}:${useBusinessStore.getState().currentBusinessId}`;
  const isInDoubt = openCommand(slot) !== undefined;
  const key = await keyAfterLook({ ...command, slot });
  const reply = await send(key).catch((error) => {
    if (isRefused(error) && !isInDoubt) forgetSaleCommandKey(slot);
    throw error;
  });
  forgetSaleCommandKey(slot);
  return reply;
}
