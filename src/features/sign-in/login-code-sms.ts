import { convertArabicNumberToEnglish } from "@/domain/text/digits";
import { findSmsUserConsent } from "./sms-user-consent";

export const CODE_LENGTH = 6;

/** Calls `onCode` with login codes that arrive by SMS, if this build can read SMS. Returns an unsubscribe function. */
export function listenForLoginCodeSms(onCode: (code: string) => void, length = CODE_LENGTH): () => void {
  const module = findSmsUserConsent();
  if (!module) return () => {};
  const subscription = module.addListener("onMessage", ({ message }) => {
    const code = extractLoginCode(message, length);
    if (code) onCode(code);
  });
  module.start().catch(() => {});
  return () => {
    subscription.remove();
    module.stop();
  };
}

/** Returns the code after "#", else the one after ":", else the first number with exactly `length` digits. */
export function extractLoginCode(message: string | undefined, length = CODE_LENGTH): string | undefined {
  const text = convertArabicNumberToEnglish(message);
  const code = `([0-9]{${length}})(?![0-9])`;
  const patterns = [`#${code}`, `:\\s*${code}`, `(?<![0-9])${code}`];
  for (const pattern of patterns) {
    const found = new RegExp(pattern).exec(text)?.[1];
    if (found) return found;
  }
}
